/*
 * Carries the outline's width and fill from a page to the component that draws them, while the
 * corner radii come from the base node.
 */
namespace Kelvo.UI.View;

/// <summary>The outline of a rounded rectangle.</summary>
public sealed class Border : RoundedNode<UI.Border>
{
    /// <summary>
    /// At 0 the inner and outer edges coincide, so no outline shows.
    /// </summary>
    public static readonly BindableProperty<float> WidthProperty = Mirror(nameof(Width), 0f, (body, value) => body.Width = value);
    public static readonly BindableProperty<bool> FillEnabledProperty =
        Mirror(nameof(FillEnabled), false, (body, value) => body.FillEnabled = value);
    /// <summary>
    /// Used only while FillEnabled is true.
    /// </summary>
    public static readonly BindableProperty<Color> FillColorProperty =
        Mirror(nameof(FillColor), Color.Clear, (body, value) => body.FillColor = value);

    public float Width { get => GetValue(WidthProperty); set => SetValue(WidthProperty, value); }
    public bool FillEnabled { get => GetValue(FillEnabledProperty); set => SetValue(FillEnabledProperty, value); }
    public Color FillColor { get => GetValue(FillColorProperty); set => SetValue(FillColorProperty, value); }
}
