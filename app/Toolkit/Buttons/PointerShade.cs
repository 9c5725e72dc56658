namespace Kelvo.View;

/// <summary>
/// Shows that a control is pointed at, pressed or focused, by a faint shade over its element. It also makes all of the element
/// a place to press, so it goes last among the children, or first where some of them are controls of their own.
/// </summary>
public sealed class PointerShade : Element
{
    private static readonly StateColors Strengths = new()
    {
        Normal = Color.White with { A = 0 },
        Highlighted = Color.White with { A = 0.06f },
        Selected = Color.White with { A = 0.12f },
        Pressed = Color.White with { A = 0.14f },
        Disabled = Color.White with { A = 0 },
        FadeSeconds = 0.12f,
    };

    private readonly CornerRadius shade = new() { Color = new Color32(11, 37, 64) };

    private PointerShade(float radius)
    {
        X = Fill();
        Y = Fill();
        shade.Radius = radius;
        Build(new LayoutElement { IgnoreLayout = true }, shade);
    }

    /// <summary>The control and its shade, to be listed among an element's children.</summary>
    /// <param name="color">Takes the place of the deep blue, which would not show on a dark ground.</param>
    public static MarkupNode[] Over<TControl>(ControlNode<TControl> control, float radius, Color? color = null)
        where TControl : Control, new()
    {
        var element = new PointerShade(radius);
        element.shade.Color = color ?? element.shade.Color;
        control.Colors = Strengths;
        element.shade[CornerRadius.BodyProperty] = Bind(control, node => node.TargetGraphic);
        return [control, element];
    }
}
