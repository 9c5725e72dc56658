/*
 * Gives drawn components a bindable colour, material and hit-testing switch, each passed to the
 * graphic by the callback given to Mirror. Derived nodes such as Image and TextNode pick the
 * graphic type through TGraphic and add their own properties in the same way.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>What every drawn component of a page has.</summary>
public abstract class GraphicNode<TGraphic> : ComponentNode<TGraphic> where TGraphic : Graphic, new()
{
    /// <summary>
    /// White is the default of the declaration; TextNode replaces it through DefaultOf, so a change
    /// here does not reach labels.
    /// </summary>
    public static readonly BindableProperty<Color> ColorProperty =
        Mirror(nameof(Color), Color.White, (body, value) => body.Color = value);
    public static readonly BindableProperty<RenderMaterial?> MaterialProperty =
        Mirror<RenderMaterial?>(nameof(Material), null, (body, value) => body.Material = value);
    public static readonly BindableProperty<bool> RaycastTargetProperty =
        Mirror(nameof(RaycastTarget), true, (body, value) => body.TakesHits = value);

    public Color Color { get => GetValue(ColorProperty); set => SetValue(ColorProperty, value); }
    public RenderMaterial? Material { get => GetValue(MaterialProperty); set => SetValue(MaterialProperty, value); }
    public bool RaycastTarget { get => GetValue(RaycastTargetProperty); set => SetValue(RaycastTargetProperty, value); }
}
