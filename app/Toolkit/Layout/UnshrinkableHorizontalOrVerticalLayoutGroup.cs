namespace Kelvo.UI;

/// <summary>A row or column whose minimum is its preferred size: it overflows rather than being squeezed.</summary>
public sealed class UnshrinkableHorizontalOrVerticalLayoutGroup : StackLayout
{
    public override LayoutSizes Measure(Axis axis)
    {
        var sizes = base.Measure(axis);
        return sizes with { Min = sizes.Preferred };
    }
}
