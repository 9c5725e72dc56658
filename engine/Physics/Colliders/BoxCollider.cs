/*
 * Turns one cube hull into the box with a single matrix, which scales it by Size, shifts it to
 * Center and then applies the object's transform.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>A box along the axes of its object.</summary>
public sealed class BoxCollider : Collider
{
    [Setting]
    public Vector3 Center { get; set => Reshape(ref field, value); }

    [Setting]
    public Vector3 Size { get; set => Reshape(ref field, value); } = Vector3.One;

    private protected override Solid[] MakeSolids() => [new Solid(this, Hull.Cube)];

    private protected override bool TryPlace(Solid[] pieces)
    {
        var placement = MathUtil.Trs(Center, Quaternion.Identity, Size) * Transform.LocalToWorld;
        pieces[0].Place(placement);
        // A zero in Size gives determinant 0, and NaN fails both comparisons.
        return MathF.Abs(placement.GetDeterminant()) is > 0 and < float.PositiveInfinity && MathUtil.IsFinite(Center);
    }
}
