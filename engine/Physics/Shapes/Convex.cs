using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Kelvo.Engine.Physics;

/// <summary>How two shapes lie to each other.</summary>
/// <param name="Distance">The width of the gap; negative where they penetrate.</param>
/// <param name="Normal">The direction in which the first shape leaves the second.</param>
/// <param name="Point">The nearest point on the second shape.</param>
internal readonly record struct Separation(float Distance, Vector3 Normal, Vector3 Point);

/// <summary>
/// A convex shape in the world: a core, which is a segment or the hull of some corners, grown by a radius. Distances are taken
/// between the cores, so normals stay exact where round shapes touch.
/// </summary>
internal readonly record struct Convex(Vector3 Start, Vector3 End, float Radius, Vector3[]? Corners = null)
{
    /// <summary>A gap of less than this counts as touching.</summary>
    public const float Tolerance = 2e-5f;

    private const int MostAdvances = 32;

    public Bounds Bounds
    {
        get
        {
            var core = Corners is null ? Bounds.Around([Start, End]) : Bounds.Around(Corners);
            return core with { Extents = core.Extents + new Vector3(Radius) };
        }
    }

    public static Convex Sphere(Vector3 center, float radius) => new(center, center, radius);

    public static Convex Hull(Vector3[] corners) => new(default, default, 0, corners);

    /// <summary>How this shape, moved by <paramref name="offset"/>, lies to another.</summary>
    public Separation SeparationFrom(in Convex other, Vector3 offset = default)
    {
        // Far from the world's origin a float has too few digits for the search, so it works around this shape.
        var origin = Corners?[0] ?? Start;
        var own = new Support(this, -origin, 0);
        var others = new Support(other, -origin - offset, 0);
        var isApart = NarrowPhase.Distance(
            own, others, JQuaternion.Identity, JVector.Zero, out var from, out var near, out var to, out var gap);
        if (isApart && gap > 1e-4f)
        {
            // The search starts at the two centres, and reports no points where those are the nearest already.
            if (from.Equals(near))
                others.GetCenter(out near);

            return new(gap - Radius - other.Radius, -(Vector3)to, origin + offset + (Vector3)near - (Vector3)to * other.Radius);
        }

        own = own with { Radius = Radius };
        others = others with { Radius = other.Radius };
        return NarrowPhase.Collision(own, others, JQuaternion.Identity, JVector.Zero, out _, out near, out to, out var depth)
            ? new(-depth, -(Vector3)to, origin + offset + (Vector3)near)
            : new(-Radius - other.Radius, Vector3.UnitY, origin + offset);
    }

    public bool Overlaps(in Convex other)
    {
        var origin = Corners?[0] ?? Start;
        var own = new Support(this, -origin, 0);
        var others = new Support(other, -origin, 0);
        return !NarrowPhase.Distance(own, others, JQuaternion.Identity, JVector.Zero, out _, out _, out _, out var gap)
            || gap < Radius + other.Radius;
    }

    /// <summary>
    /// Finds how far this shape gets along a direction before its gap to another is <paramref name="gap"/>. Where it is nearer
    /// already it is stopped at once, unless it moves along the other or away from it.
    /// </summary>
    public bool Sweep(in Convex other, Vector3 direction, float length, float gap, out float distance, out Separation contact)
    {
        // The gap is a convex function of the distance, so Newton's steps never overshoot.
        distance = 0;
        contact = default;
        for (var i = 0; i < MostAdvances; i++)
        {
            contact = SeparationFrom(other, direction * distance);
            var closing = -Vector3.Dot(direction, contact.Normal);
            var room = contact.Distance - gap;
            if (closing <= 0 || room > closing * (length - distance))
                return false;

            if (room < Tolerance)
                return true;

            distance += room / closing;
        }

        return true;
    }

    private readonly record struct Support(Convex Shape, Vector3 Offset, float Radius) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result)
        {
            Vector3 towards = direction;
            var farthest = Vector3.Dot(Shape.End - Shape.Start, towards) > 0 ? Shape.End : Shape.Start;
            var reach = float.NegativeInfinity;
            foreach (var corner in Shape.Corners.AsSpan())
            {
                var along = Vector3.Dot(corner + Offset, towards);
                if (along > reach)
                {
                    reach = along;
                    farthest = corner;
                }
            }

            var rounding = Radius > 0 && towards != Vector3.Zero ? Vector3.Normalize(towards) * Radius : Vector3.Zero;
            result = farthest + Offset + rounding;
        }

        public void GetCenter(out JVector point)
        {
            var sum = Vector3.Zero;
            foreach (var corner in Shape.Corners.AsSpan())
                sum += corner;

            point = Offset + (Shape.Corners is null ? (Shape.Start + Shape.End) / 2 : sum / Shape.Corners.Length);
        }
    }
}
