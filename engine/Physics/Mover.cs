using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>
/// Moves a body's shape through the solids by sweeps, so that no speed takes it through a wall. The scene stays as it is:
/// a copy can try a way out and be dropped.
/// </summary>
internal struct Mover(RoundCollider collider, SceneTransform body)
{
    /// <summary>The gap that a body keeps to everything.</summary>
    public const float Skin = 0.001f;

    private const float LeastGap = 0.7f * Skin;
    private const int MostSlides = 5;
    private const int MostPushes = 6;

    private static readonly List<Solid> Near = [];

    private readonly Convex shapeAtStart = collider.Solids[0].Shape;
    private readonly Vector3 start = body.Position;

    public Vector3 Position { get; set; } = body.Position;

    /// <summary>What a trial runs into hears nothing of it.</summary>
    public bool IsTrial { get; set; }

    private readonly Convex Shape =>
        shapeAtStart with { Start = shapeAtStart.Start + (Position - start), End = shapeAtStart.End + (Position - start) };

    /// <summary>Leaves whatever the shape was put into or has moved into it, and restores the skin.</summary>
    /// <returns>False when there is no room.</returns>
    public bool Depenetrate()
    {
        for (var i = 0; i < MostPushes; i++)
        {
            var shape = Shape;
            var deepest = new Separation(LeastGap, Vector3.Zero, Vector3.Zero);
            foreach (var solid in Obstacles(SolidTree.Swept(shape.Bounds, Vector3.Zero, Skin)))
            {
                if (shape.SeparationFrom(solid.Shape) is var found && found.Distance < deepest.Distance)
                    deepest = found;
            }

            if (deepest.Distance == LeastGap)
                return true;

            Position += deepest.Normal * (Skin - deepest.Distance);
        }

        return false;
    }

    /// <summary>Moves in a straight line, and says whether something stopped it.</summary>
    public bool Advance(Vector3 way, out RaycastHit hit)
    {
        hit = default;
        var length = way.Length();
        if (length < Convex.Tolerance)
            return false;

        var shape = Shape;
        var direction = way / length;
        foreach (var solid in Obstacles(SolidTree.Swept(shape.Bounds, way, Skin)))
        {
            // What is only grazed, or glided along, may have half of the skin; else rounding would stop the move.
            if (!shape.Sweep(solid.Shape, direction, length, Skin / 2, out _, out _)
                || !shape.Sweep(solid.Shape, direction, length, Skin, out var distance, out var contact))
                continue;

            length = distance;
            hit = new RaycastHit(solid.Collider, contact.Point, contact.Normal, distance) { Piece = solid };
        }

        Position += direction * length;
        if (hit.Collider is not null && !IsTrial)
            Contacts.Touch(collider, hit.Collider);

        return hit.Collider is not null;
    }

    /// <summary>Moves for some seconds along what is in the way, and returns what is left of the velocity.</summary>
    /// <param name="leastFloorNormal">Sliding along a surface whose normal has less height than this gains no height.</param>
    public Vector3 Slide(Vector3 velocity, float seconds, float leastFloorNormal = 0)
    {
        var wanted = velocity;
        var lastNormal = Vector3.Zero;
        for (var i = 0; i < MostSlides && Advance(velocity * seconds, out var hit); i++)
        {
            seconds -= hit.Distance / velocity.Length();
            var normal = hit.Normal;
            var along = Along(velocity, normal);
            if (normal.Y < leastFloorNormal && along.Y > MathF.Max(velocity.Y, 0))
            {
                normal = MathUtil.Normalize(normal with { Y = 0 });
                along = Along(velocity, normal);
            }

            // Between two surfaces only their crease leads on.
            if (Vector3.Dot(along, lastNormal) < -1e-4f)
            {
                var crease = MathUtil.Normalize(Vector3.Cross(lastNormal, normal));
                along = crease * Vector3.Dot(velocity, crease);
            }

            velocity = Vector3.Dot(along, wanted) > 0 ? along : Vector3.Zero;
            lastNormal = normal;
        }

        return velocity;
    }

    private static Vector3 Along(Vector3 velocity, Vector3 normal) =>
        velocity - normal * MathF.Min(Vector3.Dot(velocity, normal), 0);

    private readonly List<Solid> Obstacles(Bounds box)
    {
        SolidTree.Find(box, Layers.Everything, withTriggers: false, Near);
        for (var i = Near.Count - 1; i >= 0; i--)
        {
            if (Near[i].Collider.Owner.IsWithin(body.Owner))
                Near.RemoveAt(i);
        }

        return Near;
    }
}
