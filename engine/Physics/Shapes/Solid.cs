/*
 * Holds one convex piece in world space and answers ray and sphere casts against it. Both
 * placements end by storing the shape and its bounds; the one that takes a matrix first moves the
 * hull's corners and rebuilds the planes. A ray against a hull is clipped by those planes, while
 * round pieces and cast spheres go through the convex sweep. Casts read what the last placement
 * stored, so a piece must be placed first, and placing alone does not update the tree.
 */
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Kelvo.Engine.Physics;

/// <summary>One convex piece of a collider where it lies in the world, as the tree of all pieces holds it.</summary>
/// <param name="hull">Null for a sphere or a capsule.</param>
internal sealed class Solid(Collider collider, Hull? hull = null) : IDynamicTreeProxy, IUpdatableBoundingBox
{
    /// <summary>
    /// The placed shape refers to this same array, so the next placement overwrites its corners in
    /// place.
    /// </summary>
    private readonly Vector3[] corners = new Vector3[hull?.Corners.Length ?? 0];

    // A triangle is bounded by its two sides and its three edges.
    private readonly Plane[] planes = new Plane[hull?.Corners.Length == 3 ? 5 : (hull?.Faces.Length ?? 0) / 3];

    public Collider Collider => collider;

    public Convex Shape { get; private set; }

    public Bounds Bounds { get; private set; }

    public int SetIndex { get; set; } = -1;

    public int NodePtr { get; set; }

    public JVector Velocity => JVector.Zero;

    public JBoundingBox WorldBoundingBox => new(Bounds.Min, Bounds.Max);

    public void Place(Convex shape)
    {
        Shape = shape;
        Bounds = shape.Bounds;
    }

    public void Place(in Matrix4x4 localToWorld)
    {
        // The mean of the corners lies within the hull, which lets it tell the outer side of each
        // face, whose corners may come in any order.
        var middle = Vector3.Zero;
        for (var i = 0; i < corners.Length; i++)
        {
            corners[i] = Vector3.Transform(hull!.Corners[i], localToWorld);
            middle += corners[i] / corners.Length;
        }

        if (corners.Length == 3)
            PlaceTriangle(middle);
        else
        {
            for (var i = 0; i < planes.Length; i++)
                planes[i] = Outward(Hull.NormalOf(corners, hull!.Faces.AsSpan(3 * i, 3)), corners[hull.Faces[3 * i]], middle);
        }

        Place(Convex.Hull(corners));
    }

    /// <summary>Casts a sphere, or with no radius a ray. One that starts inside hits nothing.</summary>
    public bool Cast(Ray ray, float radius, float length, out RaycastHit hit)
    {
        if (radius == 0 && hull is not null)
            return Clip(ray, length, out hit);

        hit = default;
        var sphere = Convex.Sphere(ray.Origin, radius);
        if (!sphere.Sweep(Shape, ray.Direction, length, gap: 0, out var distance, out var contact)
            || (distance == 0 && contact.Distance < 0))
            return false;

        hit = new RaycastHit(collider, contact.Point, contact.Normal, distance) { Piece = this };
        return true;
    }

    // The bounds follow every placement at once.
    void IUpdatableBoundingBox.UpdateWorldBoundingBox(float dt)
    {
    }

    private static Plane Outward(Vector3 normal, Vector3 point, Vector3 inside)
    {
        var outward = Vector3.Dot(normal, point - inside) < 0 ? -normal : normal;
        return new Plane(outward, -Vector3.Dot(outward, point));
    }

    private void PlaceTriangle(Vector3 middle)
    {
        var normal = Hull.NormalOf(corners, hull!.Faces);
        planes[0] = new Plane(normal, -Vector3.Dot(normal, middle));
        // Exact negation gives a crossing ray the same entry and exit distance, so the flat
        // triangle is still hit from either side.
        planes[1] = new Plane(-normal, -planes[0].D);
        for (var i = 0; i < 3; i++)
        {
            // Neighbours overlap by a hair, so that no ray slips between them.
            var edge = Outward(MathUtil.Normalize(Vector3.Cross(corners[(i + 1) % 3] - corners[i], normal)), corners[i], middle);
            planes[2 + i] = edge with { D = edge.D - Convex.Tolerance };
        }
    }

    /// <summary>
    /// The ray is inside from the last plane it enters to the first it leaves. For a unit cube
    /// around the origin and a ray from x = -2 along +x, entry is 1.5 and exit 2.5, or the length
    /// if shorter.
    /// </summary>
    private bool Clip(Ray ray, float length, out RaycastHit hit)
    {
        hit = default;
        var entry = float.NegativeInfinity;
        var exit = length;
        var normal = Vector3.Zero;
        foreach (var plane in planes)
        {
            var height = Plane.DotCoordinate(plane, ray.Origin);
            var closing = -Vector3.Dot(plane.Normal, ray.Direction);
            if (closing < 0)
                exit = MathF.Min(exit, height / closing);
            else if (closing == 0 && height > 0)
                return false;
            else if (closing > 0 && height / closing > entry)
            {
                entry = height / closing;
                normal = plane.Normal;
            }
        }

        // A negative entry means the ray starts inside or has the piece behind it; starting
        // exactly on a face still hits.
        if (entry < 0 || entry > exit)
            return false;

        hit = new RaycastHit(collider, ray.PointAt(entry), normal, entry) { Piece = this };
        return true;
    }
}
