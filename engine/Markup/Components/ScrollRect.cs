/*
 * Exposes a scroll view to markup: the rectangles it works with, the axes it may move along, its
 * wheel speed and its scrollbars. ScrollNode carries what any view type derived from ScrollView
 * can use, and ScrollRect closes it over ScrollView itself and adds the movement style. Parts that
 * live elsewhere on the page are handed over as references to engine objects, not as markup nodes.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>Content that is dragged within a viewport.</summary>
public abstract class ScrollNode<TView> : ComponentNode<TView> where TView : ScrollView, new()
{
    /// <summary>
    /// Takes the engine rectangle, such as an Element's Body. That is null until the page is
    /// placed, so reading it in a page's constructor yields null, whereas a binding to the
    /// element's BodyProperty can deliver the rectangle once it exists.
    /// </summary>
    public static readonly BindableProperty<UIRect?> ContentProperty =
        Mirror<UIRect?>(nameof(Content), null, (body, value) => body.Content = value);
    public static readonly BindableProperty<UIRect?> ViewportProperty =
        Mirror<UIRect?>(nameof(Viewport), null, (body, value) => body.Viewport = value);
    /// <summary>
    /// Both axes start enabled, so a list that should move one way has to switch the other off.
    /// </summary>
    public static readonly BindableProperty<bool> HorizontalProperty =
        Mirror(nameof(Horizontal), true, (body, value) => body.Horizontal = value);
    public static readonly BindableProperty<bool> VerticalProperty =
        Mirror(nameof(Vertical), true, (body, value) => body.Vertical = value);
    public static readonly BindableProperty<float> WheelSensitivityProperty =
        Mirror(nameof(WheelSensitivity), 1f, (body, value) => body.WheelSensitivity = value);
    /// <summary>
    /// Expects the ScrollbarControl, which is the body of a Scrollbar node, and not the node
    /// itself. Null, the default, means that no bar is connected.
    /// </summary>
    public static readonly BindableProperty<ScrollbarControl?> HorizontalScrollbarProperty =
        Mirror<ScrollbarControl?>(nameof(HorizontalScrollbar), null, (body, value) => body.HorizontalScrollbar = value);
    public static readonly BindableProperty<ScrollbarControl?> VerticalScrollbarProperty =
        Mirror<ScrollbarControl?>(nameof(VerticalScrollbar), null, (body, value) => body.VerticalScrollbar = value);
    /// <summary>
    /// Set separately for each axis, and kept even while no scrollbar is assigned, so the order of
    /// the two assignments does not matter to this node.
    /// </summary>
    public static readonly BindableProperty<ScrollbarVisibility> HorizontalVisibilityProperty =
        Mirror(nameof(HorizontalVisibility), ScrollbarVisibility.AutoHideAndExpand,
            (body, value) => body.HorizontalVisibility = value);
    public static readonly BindableProperty<ScrollbarVisibility> VerticalVisibilityProperty =
        Mirror(nameof(VerticalVisibility), ScrollbarVisibility.AutoHideAndExpand,
            (body, value) => body.VerticalVisibility = value);

    public UIRect? Content { get => GetValue(ContentProperty); set => SetValue(ContentProperty, value); }
    public UIRect? Viewport { get => GetValue(ViewportProperty); set => SetValue(ViewportProperty, value); }
    public bool Horizontal { get => GetValue(HorizontalProperty); set => SetValue(HorizontalProperty, value); }
    public bool Vertical { get => GetValue(VerticalProperty); set => SetValue(VerticalProperty, value); }
    public float WheelSensitivity { get => GetValue(WheelSensitivityProperty); set => SetValue(WheelSensitivityProperty, value); }
    public ScrollbarControl? HorizontalScrollbar
    {
        get => GetValue(HorizontalScrollbarProperty);
        set => SetValue(HorizontalScrollbarProperty, value);
    }
    public ScrollbarControl? VerticalScrollbar
    {
        get => GetValue(VerticalScrollbarProperty);
        set => SetValue(VerticalScrollbarProperty, value);
    }
    public ScrollbarVisibility HorizontalVisibility
    {
        get => GetValue(HorizontalVisibilityProperty);
        set => SetValue(HorizontalVisibilityProperty, value);
    }
    public ScrollbarVisibility VerticalVisibility
    {
        get => GetValue(VerticalVisibilityProperty);
        set => SetValue(VerticalVisibilityProperty, value);
    }
}

/// <inheritdoc/>
public class ScrollRect : ScrollNode<ScrollView>
{
    /// <summary>
    /// Declared here and not in ScrollNode, so other nodes derived from that base do not offer a
    /// choice of movement.
    /// </summary>
    public static readonly BindableProperty<ScrollMovement> MovementProperty =
        Mirror(nameof(Movement), ScrollMovement.Elastic, (body, value) => body.Movement = value);

    public ScrollMovement Movement { get => GetValue(MovementProperty); set => SetValue(MovementProperty, value); }
}
