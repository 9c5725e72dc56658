/*
 * Lays out active children in one line, treating the axis it runs along differently from the axis
 * across. SizesOf gives each member's minimum, preferred and flexible size, and Total sums these
 * along the line or takes their maximum across it. Measure reports that total plus padding, and
 * ArrangeChildren uses the same figures to divide the actual room. Each member gets a cell first,
 * and PlaceInCell then fits or aligns the member inside it.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// A row or a column. Each member gets its minimum, then all grow alike towards what they prefer, and the flexible ones
/// share what is left.
/// </summary>
public class StackLayout : LayoutGroup
{
    [Setting] public bool IsVertical { get; set => SetLayout(ref field, value); }
    [Setting] public float Spacing { get; set => SetLayout(ref field, value); }

    /// <summary>Whether the group sets its members' widths; otherwise they keep their own.</summary>
    [Setting] public bool ControlsWidth { get; set => SetLayout(ref field, value); } = true;
    [Setting] public bool ControlsHeight { get; set => SetLayout(ref field, value); } = true;

    /// <summary>Whether every member counts as flexible in width.</summary>
    [Setting] public bool ExpandsWidth { get; set => SetLayout(ref field, value); } = true;
    [Setting] public bool ExpandsHeight { get; set => SetLayout(ref field, value); } = true;

    public override LayoutSizes Measure(Axis axis)
    {
        var content = Total(GatherMembers(), axis);
        return new LayoutSizes(content.Min + Padding.Total(axis), content.Preferred + Padding.Total(axis), content.Flexible);
    }

    protected internal override void ArrangeChildren(Axis axis)
    {
        if (RunsAlong(axis))
            ArrangeAlong(GatherMembers(), axis);
        else
            ArrangeAcross(GatherMembers(), axis);
    }

    private bool RunsAlong(Axis axis) => IsVertical == (axis == Axis.Y);

    internal bool Controls(Axis axis) => axis == Axis.X ? ControlsWidth : ControlsHeight;

    /// <summary>
    /// A member whose size is not controlled reports its own size as both minimum and preferred, so
    /// it neither shrinks nor grows. Expansion still makes its cell flexible, which leaves space
    /// around it.
    /// </summary>
    private LayoutSizes SizesOf(UIRect member, Axis axis)
    {
        var own = member.SizeDelta.Along(axis);
        var sizes = Controls(axis) ? member.Measure(axis) : new LayoutSizes(own, own, 0);
        return (axis == Axis.X ? ExpandsWidth : ExpandsHeight) ? sizes with { Flexible = MathF.Max(sizes.Flexible, 1) } : sizes;
    }

    private LayoutSizes Total(ReadOnlySpan<UIRect> members, Axis axis)
    {
        var gaps = RunsAlong(axis) ? Spacing * Math.Max(members.Length - 1, 0) : 0;
        // Gaps count towards minimum and preferred alike, so they cancel out when growth is
        // computed from the difference.
        var total = new Vector3(gaps, gaps, 0);
        foreach (var member in members)
        {
            var (min, preferred, flexible) = SizesOf(member, axis);
            var sizes = new Vector3(min, preferred, flexible);
            total = RunsAlong(axis) ? total + sizes : Vector3.Max(total, sizes);
        }

        return new LayoutSizes(total.X, total.Y, total.Z);
    }

    private void ArrangeAlong(ReadOnlySpan<UIRect> members, Axis axis)
    {
        var total = Total(members, axis);
        var room = Room(axis);
        var surplus = MathF.Max(room - total.Preferred, 0);
        // With a room of 250, a minimum of 200 and a preferred 300, growth is 0.5 and each member
        // goes halfway. Below the minimum it stays 0 and the members overflow; equal totals take
        // 1, which avoids dividing by zero.
        var growth = total.Preferred > total.Min ? MathUtil.Clamp01((room - total.Min) / (total.Preferred - total.Min)) : 1;
        var perFlexible = total.Flexible > 0 ? surplus / total.Flexible : 0;
        // Alignment shifts the line only when space is left that no flexible member takes up.
        var start = surplus > 0 && total.Flexible == 0 ? AlignedStart(axis, total.Preferred) : Padding.Before(axis);
        foreach (var member in members)
        {
            var sizes = SizesOf(member, axis);
            var cell = float.Lerp(sizes.Min, sizes.Preferred, growth) + sizes.Flexible * perFlexible;
            PlaceInCell(member, axis, start, cell);
            start += cell + Spacing;
        }
    }

    private void ArrangeAcross(ReadOnlySpan<UIRect> members, Axis axis)
    {
        foreach (var member in members)
        {
            var sizes = SizesOf(member, axis);
            // A flexible member fills the room, others stop at their preferred size or the room,
            // but the minimum wins even if it overflows: a room of 80 cuts a preferred 120 to 80,
            // unless the minimum is 90.
            var cell = MathF.Max(sizes.Min, sizes.Flexible > 0 ? Room(axis) : MathF.Min(Room(axis), sizes.Preferred));
            PlaceInCell(member, axis, AlignedStart(axis, cell), cell);
        }
    }

    private void PlaceInCell(UIRect member, Axis axis, float start, float cell)
    {
        var size = Controls(axis) ? cell : member.SizeDelta.Along(axis);
        member.Place(axis, start + (cell - size) * ChildAlignment.Share(axis), size);
    }
}
