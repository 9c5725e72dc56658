using System.Linq.Expressions;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Makes the buttons that lie on the camera's picture, which may be of any colour.</summary>
internal static class StageButtons
{
    public const float Size = 21;

    /// <summary>A white icon in a larger place to press.</summary>
    public static Element IconButton(string name, Expression<Func<Resources, object?>> sprite, Action onClick) =>
        IconButton(name, Square(11, ImageOf(sprite)), onClick);

    public static Element IconButton(string name, Element icon, Action onClick, float size = Size) =>
        Square(size, [.. Shaded(new Button { OnClick = { onClick } }, size / 2), icon]).Named(name);

    /// <summary>The control and its shade: a middle grey, since a dark one is lost at night and a light one on a wall.</summary>
    public static MarkupNode[] Shaded<TControl>(ControlNode<TControl> control, float radius) where TControl : Control, new() =>
        PointerShade.Over(control, radius, new Color32(104, 120, 138), strength: 6);
}
