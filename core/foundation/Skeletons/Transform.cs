using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.Types;

/// <summary>A bone's placement relative to its parent. The default value is all zero; see <see cref="Identity"/>.</summary>
public struct Transform(Vector3 position, Quaternion rotation, Vector3 scale)
    : IProtobufConvertibleObject<Pb.Transform>, IEquatable<Transform>
{
    private const float RotationTolerance = 0.0001f;

    public static Transform Identity => new(Vector3.Zero, Quaternion.Identity, Vector3.One);

    public Vector3 Position { get; set; } = position;
    public Quaternion Rotation { get; set; } = rotation;
    public Vector3 Scale { get; set; } = scale;

    public readonly Matrix4x4 GetLocalToWorld() => MathUtil.Trs(Position, Rotation, Scale);

    public readonly Pb.Transform ToProtobuf() =>
        new() { Position = Position.ToKelvo(), Rotation = Rotation.ToKelvo(), Scale = Scale.ToKelvo() };

    public void FromProtobuf(Pb.Transform serialized)
    {
        Position = Required(serialized.Position, "Transform.position").ToEngine();
        Rotation = Required(serialized.Rotation, "Transform.rotation").ToEngine();
        Scale = Required(serialized.Scale, "Transform.scale").ToEngine();
    }

    /// <summary>The same position and scale, and unit rotations of one sign that lie within about 1.6 degrees.</summary>
    public readonly bool Equals(Transform other) =>
        (Position - other.Position).LengthSquared() < float.Epsilon
        && MathF.Abs(Quaternion.Dot(Rotation, other.Rotation) - 1) < RotationTolerance
        && (Scale - other.Scale).LengthSquared() < float.Epsilon;

    /// <summary>Exact, unlike the typed comparison.</summary>
    public readonly override bool Equals(object? obj) =>
        obj is Transform other && (Position, Rotation, Scale).Equals((other.Position, other.Rotation, other.Scale));

    /// <summary>No other hash agrees with a tolerant comparison.</summary>
    public readonly override int GetHashCode() => 0;
}
