using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.Types;

/// <summary>A change to a <see cref="Transform"/> that can be weighted and summed component by component.</summary>
public struct TransformDifference(Vector3 position, Vector4 logRotation, Vector3 scale)
    : IProtobufConvertibleObject<Pb.TransformDifference>
{
    public Vector3 Position { get; set; } = position;

    /// <summary>The axis times half the angle in radians; W is the logarithm of the quaternion's length.</summary>
    public Vector4 LogRotation { get; set; } = logRotation;

    /// <summary>Added to the scale, not multiplied with it.</summary>
    public Vector3 Scale { get; set; } = scale;

    public readonly Pb.TransformDifference ToProtobuf() =>
        new() { Position = Position.ToKelvo(), LogRotation = LogRotation.ToKelvo(), Scale = Scale.ToKelvo() };

    public void FromProtobuf(Pb.TransformDifference serialized)
    {
        Position = Required(serialized.Position, "TransformDifference.position").ToEngine();
        LogRotation = Required(serialized.LogRotation, "TransformDifference.log_rotation").ToEngine();
        Scale = Required(serialized.Scale, "TransformDifference.scale").ToEngine();
    }
}
