using System.Linq.Expressions;
using Kelvo.Main.Studio.Stage;
using PickerTexts = Kelvo.Messages.Main.View.Studio.Stage.ModelsDrawerTransform.ModelsDrawerTransform;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>What the model picker's tab bar and its two layouts are all made of.</summary>
internal static class PickerParts
{
    public const int TextSize = 5;

    private static readonly Color HeartRed = new Color32(255, 64, 96);

    public static Binding FromPicker(Expression<Func<ModelsViewModel, object?>> path) =>
        Bind<MainViewModel>(main => main.Studio.Stage.Models).Then(path);

    public static Binding PickerText(Expression<Func<PickerTexts, object?>> path) =>
        Bind<MainViewModel>(main => main.Messages.Main.View.Studio.Stage.ModelsDrawerTransform).Then(path);

    /// <summary>A text that breaks only where its language has put the breaks.</summary>
    public static Element Words(Binding text, Color color) => new()
    {
        Children = { new Label(text, TextSize, color) { Alignment = Alignment.MiddleCenter, Wraps = false } },
    };

    /// <param name="slot">A text that holds the heart in some languages; without one the heart always shows.</param>
    public static Element Heart(Binding? slot = null)
    {
        var glyph = new Icon(Glyphs.Heart, TextSize, HeartRed);
        if (slot is not null)
            glyph[Text.ContentProperty] = slot;

        return new Element { Children = { glyph } };
    }

    public static Element CenteredRow(float spacing, params MarkupNode[] cells) =>
        Centered(new HorizontalLayoutGroup { Spacing = spacing }, cells);

    public static Element CenteredColumn(float spacing, params MarkupNode[] cells) =>
        Centered(new VerticalLayoutGroup { Spacing = spacing }, cells);

    private static Element Centered(StackLayoutNode<StackLayout> group, MarkupNode[] cells)
    {
        group.ChildAlignment = Alignment.MiddleCenter;
        group.ExpandsWidth = false;
        group.ExpandsHeight = false;
        return new Element { Children = { group, cells } };
    }
}
