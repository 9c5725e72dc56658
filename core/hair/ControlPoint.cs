using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>A point of a strand's centre line, with the direction that orients the cross section there.</summary>
public struct ControlPoint(Vector3 point, Vector3 normal, Vector2 uv)
    : IProtobufConvertibleObject<Pb.Specifics.ControlPoint>, IEquatable<ControlPoint>
{
    public Vector3 Point = point;
    public Vector3 Normal = normal;
    public Vector2 Uv = uv;

    /// <summary>True when every squared difference is too small for a float.</summary>
    public readonly bool Equals(ControlPoint other) =>
        (Point - other.Point).LengthSquared() < float.Epsilon
        && (Normal - other.Normal).LengthSquared() < float.Epsilon
        && (Uv - other.Uv).LengthSquared() < float.Epsilon;

    public override readonly bool Equals(object? obj) => obj is ControlPoint other && Equals(other);

    /// <summary>Equal points may differ in their bits, so no hash can tell points apart.</summary>
    public override readonly int GetHashCode() => 0;

    public readonly Pb.Specifics.ControlPoint ToProtobuf() =>
        new() { Point = Point.ToKelvo(), Normal = Normal.ToKelvo(), Uv = Uv.ToKelvo() };

    public void FromProtobuf(Pb.Specifics.ControlPoint serialized)
    {
        Point = Required(serialized.Point, "ControlPoint.point").ToEngine();
        Normal = Required(serialized.Normal, "ControlPoint.normal").ToEngine();
        Uv = Required(serialized.Uv, "ControlPoint.uv").ToEngine();
    }
}
