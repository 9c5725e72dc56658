/*
 * Offers markup three components that influence an element's size: LayoutElement states wishes to
 * a layout group, ContentSizeFitter follows the content, and AspectRatioFitter ties width to
 * height. They do no calculation here; each copies its properties to an engine component, which
 * does the sizing. Their defaults are neutral, so adding one without setting anything asks for no
 * particular size.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>Tells a group what size the element wants; -1 leaves a value to its other components.</summary>
public class LayoutElement : ComponentNode<LayoutOverride>
{
    public static readonly BindableProperty<bool> IgnoreLayoutProperty =
        Mirror(nameof(IgnoreLayout), false, (body, value) => body.IgnoreLayout = value);
    /// <summary>
    /// Zero is not the same as unset: 0 is a minimum the element states, while -1 states none. That
    /// is why the six size properties start at -1 and not at the float default.
    /// </summary>
    public static readonly BindableProperty<float> MinWidthProperty =
        Mirror(nameof(MinWidth), -1f, (body, value) => body.MinWidth = value);
    public static readonly BindableProperty<float> MinHeightProperty =
        Mirror(nameof(MinHeight), -1f, (body, value) => body.MinHeight = value);
    /// <summary>
    /// Each size is overridden by itself. With PreferredWidth at 200 and the rest untouched, the
    /// preferred width is stated here, and the height and the minimum and flexible sizes are left
    /// to other components.
    /// </summary>
    public static readonly BindableProperty<float> PreferredWidthProperty =
        Mirror(nameof(PreferredWidth), -1f, (body, value) => body.PreferredWidth = value);
    public static readonly BindableProperty<float> PreferredHeightProperty =
        Mirror(nameof(PreferredHeight), -1f, (body, value) => body.PreferredHeight = value);
    public static readonly BindableProperty<float> FlexibleWidthProperty =
        Mirror(nameof(FlexibleWidth), -1f, (body, value) => body.FlexibleWidth = value);
    public static readonly BindableProperty<float> FlexibleHeightProperty =
        Mirror(nameof(FlexibleHeight), -1f, (body, value) => body.FlexibleHeight = value);
    /// <summary>
    /// A rank and not a size, so the -1 convention of the properties above does not apply to it.
    /// </summary>
    public static readonly BindableProperty<int> LayoutPriorityProperty =
        Mirror(nameof(LayoutPriority), 1, (body, value) => body.LayoutPriority = value);

    public bool IgnoreLayout { get => GetValue(IgnoreLayoutProperty); set => SetValue(IgnoreLayoutProperty, value); }
    public float MinWidth { get => GetValue(MinWidthProperty); set => SetValue(MinWidthProperty, value); }
    public float MinHeight { get => GetValue(MinHeightProperty); set => SetValue(MinHeightProperty, value); }
    public float PreferredWidth { get => GetValue(PreferredWidthProperty); set => SetValue(PreferredWidthProperty, value); }
    public float PreferredHeight { get => GetValue(PreferredHeightProperty); set => SetValue(PreferredHeightProperty, value); }
    public float FlexibleWidth { get => GetValue(FlexibleWidthProperty); set => SetValue(FlexibleWidthProperty, value); }
    public float FlexibleHeight { get => GetValue(FlexibleHeightProperty); set => SetValue(FlexibleHeightProperty, value); }
    public int LayoutPriority { get => GetValue(LayoutPriorityProperty); set => SetValue(LayoutPriorityProperty, value); }
}

/// <summary>Sizes the element to its content.</summary>
public class ContentSizeFitter : ComponentNode<ContentFitter>
{
    /// <summary>
    /// The axes are independent. A label with a fixed width that grows with its lines sets Vertical
    /// and leaves Horizontal unconstrained.
    /// </summary>
    public static readonly BindableProperty<ContentFit> HorizontalProperty =
        Mirror(nameof(Horizontal), ContentFit.Unconstrained, (body, value) => body.Horizontal = value);
    public static readonly BindableProperty<ContentFit> VerticalProperty =
        Mirror(nameof(Vertical), ContentFit.Unconstrained, (body, value) => body.Vertical = value);

    public ContentFit Horizontal { get => GetValue(HorizontalProperty); set => SetValue(HorizontalProperty, value); }
    public ContentFit Vertical { get => GetValue(VerticalProperty); set => SetValue(VerticalProperty, value); }
}

/// <summary>Keeps the element at a ratio of width to height.</summary>
public class AspectRatioFitter : ComponentNode<AspectFitter>
{
    /// <summary>
    /// With None as the default, setting Ratio alone is not enough; a page has to choose a mode as
    /// well.
    /// </summary>
    public static readonly BindableProperty<AspectFit> ModeProperty =
        Mirror(nameof(Mode), AspectFit.None, (body, value) => body.Mode = value);
    /// <summary>
    /// Width divided by height, so 1 is a square. For 16:9 it is about 1.778, and a width of 320
    /// then goes with a height of 180.
    /// </summary>
    public static readonly BindableProperty<float> RatioProperty = Mirror(nameof(Ratio), 1f, (body, value) => body.Ratio = value);

    public AspectFit Mode { get => GetValue(ModeProperty); set => SetValue(ModeProperty, value); }
    public float Ratio { get => GetValue(RatioProperty); set => SetValue(RatioProperty, value); }
}
