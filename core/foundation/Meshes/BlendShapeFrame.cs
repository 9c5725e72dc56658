/*
 * Holds three parallel delta channels for one weight and converts them to and from a message of
 * single vectors or one of packed bytes. The plain form goes through the array converters, the raw
 * one through Pack and Unpack. Neither compares the channel lengths with each other or with a
 * mesh.
 */
using KelvoCore.Common.Types.Serializable;
using KelvoCore.Unsafe;

namespace KelvoCore.Common.Types;

/// <summary>The offset of every vertex at one weight of a blend shape.</summary>
public sealed class BlendShapeFrame
    : IProtobufConvertibleObject<Pb.BlendShapeFrame>, IProtobufConvertibleObject<Pb.RawBlendShapeFrame>
{
    /// <summary>The weight at which the deltas apply in full.</summary>
    public float Weight { get; set; }

    /// <summary>
    /// Empty means that the frame leaves this channel alone; otherwise bakers index it by vertex,
    /// so it needs an entry for each.
    /// </summary>
    public Vector3[] DeltaVertices { get; set; } = [];
    public Vector3[] DeltaNormals { get; set; } = [];
    public Vector3[] DeltaTangents { get; set; } = [];

    public Pb.BlendShapeFrame ToProtobuf() => new()
    {
        Weight = Weight,
        DeltaVertices = { DeltaVertices.ToKelvo() },
        DeltaNormals = { DeltaNormals.ToKelvo() },
        DeltaTangents = { DeltaTangents.ToKelvo() },
    };

    public void FromProtobuf(Pb.BlendShapeFrame serialized)
    {
        Weight = serialized.Weight;
        DeltaVertices = serialized.DeltaVertices.ToEngine();
        DeltaNormals = serialized.DeltaNormals.ToEngine();
        DeltaTangents = serialized.DeltaTangents.ToEngine();
    }

    public Pb.RawBlendShapeFrame ToRawProtobuf() => new()
    {
        Weight = Weight,
        DeltaVertices = DeltaVertices.Pack(),
        DeltaNormals = DeltaNormals.Pack(),
        DeltaTangents = DeltaTangents.Pack(),
    };

    public void FromProtobuf(Pb.RawBlendShapeFrame serialized)
    {
        Weight = serialized.Weight;
        // Throws InvalidOperationException unless the bytes divide evenly into vectors: 24 bytes
        // give two of 12 bytes, 30 bytes fail.
        DeltaVertices = serialized.DeltaVertices.Unpack<Vector3>();
        DeltaNormals = serialized.DeltaNormals.Unpack<Vector3>();
        DeltaTangents = serialized.DeltaTangents.Unpack<Vector3>();
    }

    Pb.RawBlendShapeFrame IProtobufConvertibleObject<Pb.RawBlendShapeFrame>.ToProtobuf() => ToRawProtobuf();
}
