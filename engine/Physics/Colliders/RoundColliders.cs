using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>A sphere or a capsule: the shapes with which a body can move. Uneven scale leaves them round.</summary>
public abstract class RoundCollider : Collider
{
    [Setting]
    public Vector3 Center { get; set => Reshape(ref field, value); }

    [Setting]
    public float Radius { get; set => Reshape(ref field, value); } = 0.5f;

    internal abstract Convex ShapeAt(Vector3 position, Quaternion rotation);

    private protected sealed override bool TryPlace(Solid[] pieces)
    {
        var shape = ShapeAt(Transform.Position, Transform.Rotation);
        pieces[0].Place(shape);
        return shape.Radius is > 0 and < float.PositiveInfinity && MathUtil.IsFinite(shape.Start + shape.End);
    }
}

/// <summary>A ball.</summary>
public sealed class SphereCollider : RoundCollider
{
    internal override Convex ShapeAt(Vector3 position, Quaternion rotation)
    {
        var scale = Transform.WorldScale;
        var size = Vector3.Abs(scale);
        return Convex.Sphere(
            position + Vector3.Transform(Center * scale, rotation), Radius * MathF.Max(size.X, MathF.Max(size.Y, size.Z)));
    }
}

/// <summary>The axis of its object along which a capsule lies.</summary>
public enum CapsuleDirection
{
    X,
    Y,
    Z,
}

/// <summary>A cylinder with round ends, the shape of a character.</summary>
public sealed class CapsuleCollider : RoundCollider
{
    /// <summary>The length from tip to tip; with less than two radii it is a sphere.</summary>
    [Setting]
    public float Height { get; set => Reshape(ref field, value); } = 2;

    [Setting]
    public CapsuleDirection Direction { get; set => Reshape(ref field, value); } = CapsuleDirection.Y;

    internal override Convex ShapeAt(Vector3 position, Quaternion rotation)
    {
        var scale = Transform.WorldScale;
        var size = Vector3.Abs(scale);
        var axis = Math.Clamp((int)Direction, 0, 2);
        var radius = Radius * MathF.Max(size[(axis + 1) % 3], size[(axis + 2) % 3]);
        var half = Vector3.Zero.WithElement(axis, MathF.Max(0, Height * size[axis] / 2 - radius));
        return new Convex(
            position + Vector3.Transform(Center * scale - half, rotation),
            position + Vector3.Transform(Center * scale + half, rotation),
            radius);
    }
}
