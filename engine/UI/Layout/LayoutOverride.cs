/*
 * Supplies its set sizes as a layout source without measuring anything, so its answer for an axis
 * does not depend on the element's content or current size.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>Sizes that beat what an element's group or graphic asks for; -1 sets none.</summary>
public class LayoutOverride : UIComponent, ILayoutSource
{
    [Setting] public bool IgnoreLayout { get; set => SetLayout(ref field, value); }
    [Setting] public float MinWidth { get; set => SetLayout(ref field, value); } = -1;
    [Setting] public float MinHeight { get; set => SetLayout(ref field, value); } = -1;
    [Setting] public float PreferredWidth { get; set => SetLayout(ref field, value); } = -1;
    [Setting] public float PreferredHeight { get; set => SetLayout(ref field, value); } = -1;
    [Setting] public float FlexibleWidth { get; set => SetLayout(ref field, value); } = -1;
    [Setting] public float FlexibleHeight { get; set => SetLayout(ref field, value); } = -1;
    /// <summary>
    /// Sources that do not define a priority, such as the layout groups, have the interface's 0, so
    /// the default of 1 ranks above them.
    /// </summary>
    [Setting] public int LayoutPriority { get; set => SetLayout(ref field, value); } = 1;

    public LayoutSizes Measure(Axis axis) =>
        axis == Axis.X ? new(MinWidth, PreferredWidth, FlexibleWidth) : new(MinHeight, PreferredHeight, FlexibleHeight);
}
