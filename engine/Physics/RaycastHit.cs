namespace Kelvo.Engine.Physics;

/// <summary>Where a cast or a moving body has met a collider.</summary>
/// <param name="Distance">How far the ray, or the shape's middle, had come.</param>
public readonly record struct RaycastHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public RigidBody? Body => Collider?.Body;

    /// <summary>The corners, in the world, of the convex piece of the collider that was met; none of a round one.</summary>
    public ReadOnlySpan<Vector3> Corners => Piece?.Shape.Corners;

    internal Solid? Piece { get; init; }
}
