/*
 * Links a scroll view with up to two scrollbars in both directions. A bar's Changed signal scrolls
 * the content through ScrollTo, while UpdateScrollbars, run on layout and late in each frame with
 * content, writes handle size and position back to the bars. That second path sets the value
 * silently, so the two do not answer each other.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>When a scroll view shows a scrollbar.</summary>
public enum ScrollbarVisibility
{
    Permanent,
    AutoHide,

    /// <summary>Hidden while all content is in view, and the viewport then takes its room.</summary>
    AutoHideAndExpand,
}

// Keeps the scrollbars and the content in step.
public partial class ScrollView
{
    [Setting]
    public ScrollbarControl? HorizontalScrollbar { get => field.OrNull(); set => Connect(ref field, value, OnHorizontalBar); }
    [Setting]
    public ScrollbarControl? VerticalScrollbar { get => field.OrNull(); set => Connect(ref field, value, OnVerticalBar); }
    [Setting] public ScrollbarVisibility HorizontalVisibility { get; set; } = ScrollbarVisibility.AutoHideAndExpand;
    [Setting] public ScrollbarVisibility VerticalVisibility { get; set; } = ScrollbarVisibility.AutoHideAndExpand;

    /// <summary>The gap between the viewport and a scrollbar that it makes room for.</summary>
    [Setting] public float HorizontalSpacing { get; set; } = -3;
    [Setting] public float VerticalSpacing { get; set; } = -3;

    /// <summary>
    /// The listener has to follow the bar: a replaced one that kept it would go on moving this
    /// content. Null just disconnects.
    /// </summary>
    private void Connect(ref ScrollbarControl? scrollbar, ScrollbarControl? value, Action<float> listener)
    {
        scrollbar?.Changed.RemoveListener(listener);
        SetLayout(ref scrollbar, value);
        scrollbar?.Changed.AddListener(listener);
    }

    private void OnHorizontalBar(float share) => ScrollTo(Axis.X, share);

    private void OnVerticalBar(float share) => ScrollTo(Axis.Y, share);

    private void UpdateScrollbars()
    {
        UpdateScrollbar(Axis.X, HorizontalScrollbar, HorizontalVisibility, HorizontalSpacing);
        UpdateScrollbar(Axis.Y, VerticalScrollbar, VerticalVisibility, VerticalSpacing);
    }

    private void UpdateScrollbar(Axis axis, ScrollbarControl? scrollbar, ScrollbarVisibility visibility, float spacing)
    {
        if (scrollbar is null)
            return;

        var length = Reach.Size.Along(axis);
        var inView = View.Size.Along(axis);
        // Content pulled past an end shrinks the handle: with 100 of 400 in view and a pull of 20,
        // it covers 80 / 400 = 0.2 instead of 0.25.
        scrollbar.HandleSize = length > 0 ? (inView - MathF.Abs(WayBack(Vector2.Zero).Along(axis))) / length : 1;
        scrollbar.SetSilently(ShareOf(axis));
        if (visibility == ScrollbarVisibility.Permanent)
            return;

        var isNeeded = length > inView + 0.01f;
        scrollbar.Owner.IsActive = isNeeded;
        // Room is made only if viewport and bar are both direct children of the scroll view.
        // Without a viewport, View is the scroll view itself, which must not be resized here.
        if (visibility != ScrollbarVisibility.AutoHideAndExpand || View.ParentRect != Rect || scrollbar.Rect.ParentRect != Rect)
            return;

        // A bar 20 thick with a spacing of -3 takes 17, off the bottom for the horizontal bar and
        // off the right for the vertical one. A hidden bar gives the room back.
        var taken = isNeeded ? scrollbar.Rect.Size.Along(axis.Other()) + spacing : 0;
        View.Span(axis.Other(), axis == Axis.X ? taken : 0, axis == Axis.Y ? -taken : 0, pivot: View.Pivot.Along(axis.Other()));
    }
}
