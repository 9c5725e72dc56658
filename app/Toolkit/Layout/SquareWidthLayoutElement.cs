namespace Kelvo.UI;

/// <summary>Asks for a width equal to the height that its element has, for square tiles in a row.</summary>
public sealed class SquareWidthLayoutElement : UIComponent, ILayoutSource
{
    public int LayoutPriority => 1;

    public LayoutSizes Measure(Axis axis) => axis == Axis.X ? new(Preferred: Rect.Size.Y) : LayoutSizes.None;

    protected override void OnResized() => InvalidateLayout();
}
