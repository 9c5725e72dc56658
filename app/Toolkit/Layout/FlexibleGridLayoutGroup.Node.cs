/*
 * Exposes the grid's settings to markup as bindable properties, each of which mirrors its value
 * onto the body. The body then works out the cell size from them, so no size is computed or
 * checked here.
 */
namespace Kelvo.View;

/// <summary>A grid with a given number of cells across, however wide it is.</summary>
public sealed class FlexibleGridLayoutGroup : LayoutGroupNode<Kelvo.FlexibleGridLayoutGroup>
{
    public static readonly BindableProperty<Vector2> SpacingProperty =
        Mirror(nameof(Spacing), Vector2.Zero, (body, value) => body.Spacing = value);
    public static readonly BindableProperty<GridCorner> StartCornerProperty =
        Mirror(nameof(StartCorner), GridCorner.UpperLeft, (body, value) => body.StartCorner = value);
    /// <summary>
    /// The axis that the count divides; the cell's other side follows from the aspect ratio and the
    /// insets.
    /// </summary>
    public static readonly BindableProperty<Axis> StartAxisProperty =
        Mirror(nameof(StartAxis), Axis.X, (body, value) => body.StartAxis = value);
    public static readonly BindableProperty<float> ContentAspectRatioProperty =
        Mirror(nameof(ContentAspectRatio), 1f, (body, value) => body.ContentAspectRatio = value);
    /// <summary>
    /// Along X, a room of 320 with spacing 10 and 3 cells gives a width of (320 - 20) / 3 = 100.
    /// Insets of 20 across and 30 down with a ratio of 0.5 then give a height of 30 + 0.5 * (100 -
    /// 20) = 70.
    /// </summary>
    public static readonly BindableProperty<float> HorizontalInsetProperty =
        Mirror(nameof(HorizontalInset), 0f, (body, value) => body.HorizontalInset = value);
    public static readonly BindableProperty<float> VerticalInsetProperty =
        Mirror(nameof(VerticalInset), 0f, (body, value) => body.VerticalInset = value);
    /// <summary>
    /// Below 1 the body makes its cells zero in size, so a page has to set this to see any.
    /// </summary>
    public static readonly BindableProperty<int> NumFittingElementsProperty =
        Mirror(nameof(NumFittingElements), 0, (body, value) => body.NumFittingElements = value);

    public Vector2 Spacing { get => GetValue(SpacingProperty); set => SetValue(SpacingProperty, value); }
    public GridCorner StartCorner { get => GetValue(StartCornerProperty); set => SetValue(StartCornerProperty, value); }
    public Axis StartAxis { get => GetValue(StartAxisProperty); set => SetValue(StartAxisProperty, value); }
    public float ContentAspectRatio
    {
        get => GetValue(ContentAspectRatioProperty);
        set => SetValue(ContentAspectRatioProperty, value);
    }
    public float HorizontalInset { get => GetValue(HorizontalInsetProperty); set => SetValue(HorizontalInsetProperty, value); }
    public float VerticalInset { get => GetValue(VerticalInsetProperty); set => SetValue(VerticalInsetProperty, value); }

    public int NumFittingElements
    {
        get => GetValue(NumFittingElementsProperty);
        set => SetValue(NumFittingElementsProperty, value);
    }
}
