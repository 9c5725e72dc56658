using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.Types;

/// <summary>A 2D profile through control points, such as the width of a hair strand, with the settings for sampling it.</summary>
public sealed class Curve : IProtobufConvertibleObject<Pb.Curve>, IEquatable<Curve>
{
    public Vector2[] RawControlPoints { get; set; } = [];

    /// <summary>Sampling steps for each segment.</summary>
    public int MaxDivision { get; set; }

    /// <summary>How far apart two kept samples lie at least.</summary>
    public float MinDistance { get; set; }

    public Curve CloneDeep() =>
        new() { RawControlPoints = [.. RawControlPoints], MaxDivision = MaxDivision, MinDistance = MinDistance };

    public Pb.Curve ToProtobuf() =>
        new() { RawControlPoints = { RawControlPoints.ToKelvo() }, MaxDivision = MaxDivision, MinDistance = MinDistance };

    public void FromProtobuf(Pb.Curve serialized)
    {
        RawControlPoints = serialized.RawControlPoints.ToEngine();
        MaxDivision = serialized.MaxDivision;
        MinDistance = serialized.MinDistance;
    }

    /// <summary>Tolerant in <see cref="MinDistance"/>; a point that is not a number differs from none.</summary>
    public bool Equals(Curve? other) =>
        other is not null
        && RawControlPoints.Length == other.RawControlPoints.Length
        && MaxDivision == other.MaxDivision
        && MathUtil.Approximately(MinDistance, other.MinDistance)
        && !RawControlPoints.Zip(other.RawControlPoints, Vector2.DistanceSquared).Any(gap => gap >= float.Epsilon);

    public override bool Equals(object? obj) => Equals(obj as Curve);

    /// <summary>No other hash agrees with a tolerant comparison.</summary>
    public override int GetHashCode() => 0;
}
