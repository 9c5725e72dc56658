using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>
/// Asks the colliders of all scenes, as they are at this moment. A cast does not hit what it starts inside, and finds triggers
/// unless it is told not to.
/// </summary>
public static class PhysicsWorld
{
    /// <summary>The layer that casts pass through unless their mask names it.</summary>
    public const string IgnoreRaycastLayer = "Ignore Raycast";

    private const float LongestCast = 10_000;

    private static readonly List<Solid> Near = [];

    /// <summary>The mask of all layers but <see cref="IgnoreRaycastLayer"/>.</summary>
    public static uint DefaultLayers { get; } = ~Layers.Mask(IgnoreRaycastLayer);

    /// <summary>Finds the nearest hit; the ray's direction may have any length.</summary>
    public static bool Raycast(
        Ray ray, out RaycastHit hit, float length = LongestCast, uint? layers = null, bool withTriggers = true) =>
        SphereCast(ray, 0, out hit, length, layers, withTriggers);

    /// <inheritdoc cref="Raycast"/>
    public static bool SphereCast(
        Ray ray, float radius, out RaycastHit hit, float length = LongestCast, uint? layers = null, bool withTriggers = true) =>
        Cast(ray, radius, length, layers ?? DefaultLayers, withTriggers, ignored: null, all: null, out hit);

    /// <summary>Finds the first hit on each collider, nearest first. A list that is handed in is filled anew.</summary>
    public static List<RaycastHit> RaycastAll(
        Ray ray, float length = LongestCast, uint? layers = null, List<RaycastHit>? hits = null) =>
        SphereCastAll(ray, 0, length, layers, hits);

    /// <inheritdoc cref="RaycastAll"/>
    public static List<RaycastHit> SphereCastAll(
        Ray ray, float radius, float length = LongestCast, uint? layers = null, List<RaycastHit>? hits = null)
    {
        hits ??= [];
        hits.Clear();
        Cast(ray, radius, length, layers ?? DefaultLayers, withTriggers: true, ignored: null, hits, out _);
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        return hits;
    }

    /// <summary>Finds the colliders in a sphere, triggers too. A list that is handed in is filled anew.</summary>
    public static List<Collider> OverlapSphere(
        Vector3 center, float radius, uint layers = Layers.Everything, List<Collider>? found = null)
    {
        found ??= [];
        found.Clear();
        if (!MathUtil.IsFinite(center) || !float.IsFinite(radius) || radius < 0)
        {
            Log.Error($"There is no sphere of radius {radius} around {center} to search.");
            return found;
        }

        var sphere = Convex.Sphere(center, radius);
        foreach (var solid in SolidTree.Find(sphere.Bounds, layers, withTriggers: true, Near))
        {
            if (!found.Contains(solid.Collider) && sphere.Overlaps(solid.Shape))
                found.Add(solid.Collider);
        }

        return found;
    }

    /// <summary>Finds the shortest move that takes one collider out of the piece of another that it is deepest in.</summary>
    public static bool ComputePenetration(Collider collider, Collider other, out Vector3 direction, out float distance)
    {
        var deepest = default(Separation);
        foreach (var solid in collider.Solids)
        {
            foreach (var obstacle in other.Solids)
            {
                if (solid.Shape.SeparationFrom(obstacle.Shape) is var found && found.Distance < deepest.Distance)
                    deepest = found;
            }
        }

        direction = deepest.Normal;
        distance = -deepest.Distance;
        return distance > 0;
    }

    /// <param name="ignored">The object whose colliders, and those below it, are passed through.</param>
    internal static bool Cast(
        Ray ray, float radius, float length, uint layers, bool withTriggers, SceneObject? ignored, List<RaycastHit>? all,
        out RaycastHit nearest)
    {
        nearest = default;
        var unit = ray with { Direction = MathUtil.Normalize(ray.Direction) };
        if (unit.Direction == Vector3.Zero || !MathUtil.IsFinite(ray.Origin + ray.Direction * radius) || radius < 0
            || float.IsNaN(length))
        {
            Log.Error($"A cast of radius {radius} from {ray.Origin} along {ray.Direction} has no direction, or no sound size.");
            return false;
        }

        length = Math.Clamp(length, 0, LongestCast);
        var way = SolidTree.Swept(new Bounds(ray.Origin, Vector3.Zero), unit.Direction * length, radius + Convex.Tolerance);
        foreach (var solid in SolidTree.Find(way, layers, withTriggers, Near))
        {
            if ((ignored is not null && solid.Collider.Owner.IsWithin(ignored)) || !solid.Cast(unit, radius, length, out var hit))
                continue;

            if (nearest.Collider is null || hit.Distance < nearest.Distance)
                nearest = hit;
            if (all is not null)
                KeepNearest(all, hit);
        }

        return nearest.Collider is not null;
    }

    private static void KeepNearest(List<RaycastHit> hits, RaycastHit hit)
    {
        for (var i = 0; i < hits.Count; i++)
        {
            if (hits[i].Collider != hit.Collider)
                continue;

            if (hit.Distance < hits[i].Distance)
                hits[i] = hit;

            return;
        }

        hits.Add(hit);
    }
}
