/*
 * Measures and places active children in equal cells, filled line by line along StartAxis. Both
 * passes go through Capacity, which gives the cell count along an axis from the constraint or from
 * the current room, and Lines, which rounds the remaining count up. A flexible grid's height
 * depends on the width already set, so widths must be settled before heights are measured.
 * ArrangeChildren runs once per axis and sets only that axis of each member.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>Where a grid's first cell lies.</summary>
public enum GridCorner
{
    UpperLeft,
    UpperRight,
    LowerLeft,
    LowerRight,
}

/// <summary>What settles how many columns and rows a grid has.</summary>
public enum GridConstraint
{
    Flexible,
    FixedColumns,
    FixedRows,
}

/// <summary>Puts its members into cells of one size.</summary>
public class GridLayout : LayoutGroup
{
    /// <summary>Cells that were computed to fill the room exactly must not lose a column to rounding.</summary>
    private const float Slack = 0.001f;

    [Setting] public Vector2 CellSize { get; set => SetLayout(ref field, value); } = new(100);
    [Setting] public Vector2 Spacing { get; set => SetLayout(ref field, value); }
    [Setting] public GridCorner StartCorner { get; set => SetLayout(ref field, value); }

    /// <summary>The direction that is filled first.</summary>
    [Setting] public Axis StartAxis { get; set => SetLayout(ref field, value); }
    [Setting] public GridConstraint Constraint { get; set => SetLayout(ref field, value); }
    [Setting] public int ConstraintCount { get; set => SetLayout(ref field, Math.Max(value, 1)); } = 2;

    /// <summary>
    /// A flexible grid can shrink to one column but prefers a roughly square shape: 10 members give
    /// a preferred 4 columns, as the root of 10 rounds up. Its height has no such range, because
    /// the settled width already fixes the rows.
    /// </summary>
    public override LayoutSizes Measure(Axis axis)
    {
        var count = GatherMembers().Length;
        var (least, preferred) = (Constraint, axis) switch
        {
            (GridConstraint.Flexible, Axis.X) => (1, (int)MathF.Ceiling(MathF.Sqrt(count))),
            (GridConstraint.Flexible, Axis.Y) => Both(Lines(count, Capacity(Axis.X, count))),
            _ => Both(Capacity(axis, count)),
        };
        return new LayoutSizes(Extent(axis, least) + Padding.Total(axis), Extent(axis, preferred) + Padding.Total(axis));

        static (int, int) Both(int cells) => (cells, cells);
    }

    protected internal override void ArrangeChildren(Axis axis)
    {
        var members = GatherMembers();
        // Capped at the member count, so that alignment works on cells in use: 2 members under a
        // fixed 5 columns are centred as 2. The floor of 1 keeps the divisions below valid.
        var perLine = Math.Clamp(Capacity(StartAxis, members.Length), 1, Math.Max(members.Length, 1));
        var cells = axis == StartAxis ? perLine : Lines(members.Length, perLine);
        var start = AlignedStart(axis, Extent(axis, cells));
        // The vertical test compares enum values, so both lower corners must stay declared after
        // both upper ones.
        var isReversed = axis == Axis.X
            ? StartCorner is GridCorner.UpperRight or GridCorner.LowerRight
            : StartCorner >= GridCorner.LowerLeft;
        for (var i = 0; i < members.Length; i++)
        {
            var cell = axis == StartAxis ? i % perLine : i / perLine;
            members[i].Place(
                axis, start + (isReversed ? cells - 1 - cell : cell) * (CellSize + Spacing).Along(axis), CellSize.Along(axis));
        }
    }

    protected override void OnResized()
    {
        // Filled downwards, a member's column depends on the height, which is settled after the widths.
        if (StartAxis == Axis.Y)
            InvalidateLayout();
    }

    private static int Lines(int count, int perLine) => (count + perLine - 1) / perLine;

    private float Extent(Axis axis, int cells) => cells * CellSize.Along(axis) + Math.Max(cells - 1, 0) * Spacing.Along(axis);

    private int Capacity(Axis axis, int count)
    {
        if (Constraint != GridConstraint.Flexible)
            return (Constraint == GridConstraint.FixedColumns) == (axis == Axis.X)
                ? ConstraintCount
                : Lines(count, ConstraintCount);

        var step = (CellSize + Spacing).Along(axis);
        // One spacing is added because n cells have only n - 1 gaps: a room of 320 with cells of
        // 100 and spacing 10 gives 330 / 110 = 3.
        var fitting = step > 0 ? (Room(axis) + Spacing.Along(axis) + Slack) / step : count;
        return (int)Math.Clamp(fitting, 1, Math.Max(count, 1));
    }
}
