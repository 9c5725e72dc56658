/*
 * Gives the nodes of both rounded graphics four bindable corner radii, each mirrored into the
 * component. Radius writes all four, so a single corner must be set after it to differ. The values
 * are kept as given here, and the graphic limits them only when it draws.
 */
namespace Kelvo.UI.View;

/// <summary>What both rounded graphics have on a page.</summary>
public abstract class RoundedNode<TGraphic> : GraphicNode<TGraphic> where TGraphic : RoundedGraphic, new()
{
    /// <summary>
    /// A radius of 30 on a rectangle of 40 by 20 is drawn as 10, yet the property still reads 30.
    /// </summary>
    public static readonly BindableProperty<float> TopLeftProperty =
        Mirror(nameof(TopLeft), 0f, (body, value) => body.TopLeft = value);
    public static readonly BindableProperty<float> TopRightProperty =
        Mirror(nameof(TopRight), 0f, (body, value) => body.TopRight = value);
    public static readonly BindableProperty<float> BottomRightProperty =
        Mirror(nameof(BottomRight), 0f, (body, value) => body.BottomRight = value);
    public static readonly BindableProperty<float> BottomLeftProperty =
        Mirror(nameof(BottomLeft), 0f, (body, value) => body.BottomLeft = value);

    public float TopLeft { get => GetValue(TopLeftProperty); set => SetValue(TopLeftProperty, value); }
    public float TopRight { get => GetValue(TopRightProperty); set => SetValue(TopRightProperty, value); }
    public float BottomRight { get => GetValue(BottomRightProperty); set => SetValue(BottomRightProperty, value); }
    public float BottomLeft { get => GetValue(BottomLeftProperty); set => SetValue(BottomLeftProperty, value); }

    /// <summary>All four radii at once.</summary>
    public float Radius { set => TopLeft = TopRight = BottomRight = BottomLeft = value; }
}
