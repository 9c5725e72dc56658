using System.Linq.Expressions;
using Kelvo.Main.Studio.Stage;
using Kelvo.UI;
using StageTexts = Kelvo.Messages.Main.View.Studio.Stage.Stage;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Short ways to say what most of the stage screen's elements have in common.</summary>
internal static class StageParts
{
    /// <summary>A path from the stage's view model.</summary>
    public static Binding OfStage(Expression<Func<StageViewModel, object?>> path) =>
        Bind<MainViewModel>(main => main.Studio.Stage).Then(path);

    /// <summary>A path from the stage screen's texts.</summary>
    public static Binding Words(Expression<Func<StageTexts, object?>> path) =>
        Bind<ViewModel>(model => model.Messages.Main.View.Studio.Stage).Then(path);

    /// <summary>Shows the element only while a flag of the stage is set.</summary>
    public static Element While(Expression<Func<StageViewModel, object?>> flag, Element element)
    {
        element[Element.IsActiveProperty] = OfStage(flag);
        return element;
    }

    /// <summary>For a layer over the whole stage: the avatar does not walk on behind it.</summary>
    public static Element Covering(Element layer)
    {
        layer.Children.Add(new ComponentNode<KeyBlocker>());
        return layer;
    }

    public static Element InSafeArea(string name, params MarkupNode[] nodes) =>
        new() { Name = name, [Element.FrameProperty] = Bind<MainViewModel>(main => main.SafeArea), Children = { nodes } };

    public static Element Named(this Element element, string name)
    {
        element.Name = name;
        return element;
    }

    public static Image ImageOf(Expression<Func<Resources, object?>> sprite) =>
        new() { PreserveAspect = true, [Image.SpriteProperty] = Bind<ViewModel>(model => model.Resources).Then(sprite) };
}
