namespace Kelvo.View;

/// <summary>
/// Shows that a control is pointed at, pressed or focused, by a faint shade over its element. It also makes all of the element
/// a place to press, so it goes last among the children, or first where some of them are controls of their own.
/// </summary>
public sealed class PointerShade : Element
{
    private readonly CornerRadius shade = new() { Color = new Color32(11, 37, 64) };

    private PointerShade(float radius, float outset)
    {
        X = Fill(-outset, outset);
        Y = Fill(-outset, outset);
        shade.Radius = radius;
        Build(new LayoutElement { IgnoreLayout = true }, shade);
    }

    /// <summary>The control and its shade, to be listed among an element's children.</summary>
    /// <param name="color">Takes the place of the deep blue, which would not show on a dark ground.</param>
    /// <param name="strength">How many times as opaque as on a page it is.</param>
    /// <param name="outset">How far it reaches beyond an element that has no margin of its own.</param>
    public static MarkupNode[] Over<TControl>(
        ControlNode<TControl> control, float radius, Color? color = null, float strength = 1, float outset = 0)
        where TControl : Control, new()
    {
        var element = new PointerShade(radius, outset);
        element.shade.Color = color ?? element.shade.Color;
        control.Colors = Tints(strength);
        element.shade[CornerRadius.BodyProperty] = Bind(control, node => node.TargetGraphic);
        return [control, element];
    }

    private static StateColors Tints(float strength) => new()
    {
        Normal = Color.White with { A = 0 },
        Highlighted = Color.White with { A = 0.06f * strength },
        Selected = Color.White with { A = 0.12f * strength },
        Pressed = Color.White with { A = 0.14f * strength },
        Disabled = Color.White with { A = 0 },
        FadeSeconds = 0.12f,
    };
}
