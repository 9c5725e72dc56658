/*
 * Offers masks, a group and a shadow as nodes whose settings run one way, from property to
 * component. The base class does the work: it adds the component, copies the values when the page
 * is placed and passes on later changes. Nothing here reports back, so a change made directly on a
 * component leaves the node's property as it was.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>Clips the children to the shape of the element's graphic.</summary>
public class Mask : ComponentNode<ShapeMask>
{
    /// <summary>
    /// The default is written as well, so it replaces whatever the component starts with.
    /// </summary>
    public static readonly BindableProperty<bool> ShowsGraphicProperty =
        Mirror(nameof(ShowsGraphic), true, (body, value) => body.ShowsGraphic = value);

    public bool ShowsGraphic { get => GetValue(ShowsGraphicProperty); set => SetValue(ShowsGraphicProperty, value); }
}

/// <summary>Clips the children to the element's rectangle.</summary>
public class RectMask : ComponentNode<RectClip>;

/// <summary>Fades or disables everything at and below its element.</summary>
public class CanvasGroup : ComponentNode<GraphicGroup>
{
    /// <summary>
    /// The f matters: T is inferred from the default, and a plain 1 would declare an int property.
    /// A bound int still works, as ValueConversion turns 1 into 1f.
    /// </summary>
    public static readonly BindableProperty<float> AlphaProperty = Mirror(nameof(Alpha), 1f, (body, value) => body.Alpha = value);
    public static readonly BindableProperty<bool> InteractableProperty =
        Mirror(nameof(Interactable), true, (body, value) => body.Interactable = value);
    /// <summary>
    /// The component's member has another name, TakesHits; paths and bindings know only
    /// BlocksRaycasts.
    /// </summary>
    public static readonly BindableProperty<bool> BlocksRaycastsProperty =
        Mirror(nameof(BlocksRaycasts), true, (body, value) => body.TakesHits = value);

    public float Alpha { get => GetValue(AlphaProperty); set => SetValue(AlphaProperty, value); }
    public bool Interactable { get => GetValue(InteractableProperty); set => SetValue(InteractableProperty, value); }
    public bool BlocksRaycasts { get => GetValue(BlocksRaycastsProperty); set => SetValue(BlocksRaycastsProperty, value); }
}

/// <summary>Lays a shadow under the element's graphic.</summary>
public class Shadow : ComponentNode<DropShadow>
{
    /// <summary>
    /// Color is both a type and a property in this class; after new it means the type. The default
    /// is black at half opacity.
    /// </summary>
    public static readonly BindableProperty<Color> ColorProperty =
        Mirror(nameof(Color), new Color(0, 0, 0, 0.5f), (body, value) => body.Color = value);
    public static readonly BindableProperty<Vector2> OffsetProperty =
        Mirror(nameof(Offset), new Vector2(0.5f, -0.5f), (body, value) => body.Offset = value);
    /// <summary>
    /// Copied last of the three, as the first copy follows the order of the fields, after Enabled
    /// from the base class.
    /// </summary>
    public static readonly BindableProperty<float> BlurProperty = Mirror(nameof(Blur), 0f, (body, value) => body.Blur = value);

    public Color Color { get => GetValue(ColorProperty); set => SetValue(ColorProperty, value); }
    public Vector2 Offset { get => GetValue(OffsetProperty); set => SetValue(OffsetProperty, value); }
    public float Blur { get => GetValue(BlurProperty); set => SetValue(BlurProperty, value); }
}
