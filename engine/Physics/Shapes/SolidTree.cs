using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Kelvo.Engine.Physics;

/// <summary>
/// Finds the solids near a place, at a cost that does not grow with the world. Colliders that have changed are placed anew
/// before each search.
/// </summary>
internal static class SolidTree
{
    // The tree's own list of pairs is not used.
    private static readonly DynamicTree Tree = new(static (_, _) => false);
    private static readonly List<IDynamicTreeProxy> Proxies = [];
    private static readonly Queue<Collider> Changed = new();

    public static void Add(Solid solid) => Tree.AddProxy(solid, active: false);

    public static void Move(Solid solid) => Tree.Update(solid);

    public static void Remove(Solid solid) => Tree.RemoveProxy(solid);

    public static void PlaceLater(Collider collider) => Changed.Enqueue(collider);

    public static void PlaceChanged()
    {
        while (Changed.TryDequeue(out var collider))
            collider.Place();
    }

    /// <summary>Fills <paramref name="found"/> with the solids whose bounds meet the box.</summary>
    public static List<Solid> Find(Bounds box, uint layers, bool withTriggers, List<Solid> found)
    {
        PlaceChanged();
        Tree.Query(Proxies, new JBoundingBox(box.Min, box.Max));
        found.Clear();
        foreach (var proxy in Proxies)
        {
            var solid = (Solid)proxy;
            if ((layers >> solid.Collider.Owner.Layer & 1) == 1 && (withTriggers || !solid.Collider.IsTrigger))
                found.Add(solid);
        }

        Proxies.Clear();
        return found;
    }

    /// <summary>The box around a shape on its whole way.</summary>
    public static Bounds Swept(Bounds start, Vector3 way, float margin = 0) =>
        new(start.Center + way / 2, start.Extents + Vector3.Abs(way) / 2 + new Vector3(margin));
}
