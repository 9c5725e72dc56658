using System.Linq.Expressions;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Makes the buttons that lie on the camera's picture, which may be of any colour.</summary>
internal static class StageButtons
{
    public const float Size = 21;

    /// <summary>That of the stick's base and of the jump button.</summary>
    public static readonly Color Glass = new Color32(16, 24, 42, 77);

    /// <summary>A white icon on a disc of dark glass, without which it is lost among the things of a busy stage.</summary>
    public static Element IconButton(string name, Expression<Func<Resources, object?>> sprite, Action onClick) =>
        IconButton(name, new Square(11, ImageOf(sprite)), onClick);

    public static Element IconButton(string name, Element icon, Action onClick, float size = Size) =>
        RoundButton(name, new Square(size - 3, new CornerRadius { Radius = (size - 3) / 2, Color = Glass }, icon), onClick, size);

    /// <summary>For a face that brings its own disc.</summary>
    public static Element RoundButton(string name, Element face, Action onClick, float size = Size) =>
        new Square(size, [.. Shaded(new Button { OnClick = { onClick } }, size / 2), face]).Named(name);

    /// <summary>The control and its shade: a middle grey, since a dark one is lost at night and a light one on a wall.</summary>
    public static MarkupNode[] Shaded<TControl>(ControlNode<TControl> control, float radius) where TControl : Control, new() =>
        PointerShade.Over(control, radius, new Color32(104, 120, 138), strength: 6);
}
