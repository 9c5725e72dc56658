/*
 * Converts a slot's key, topology and vertex indices to and from two message forms, with the
 * indices either as a repeated field or as packed bytes. Both forms send the topology through the
 * same converters, which throw InvalidCastException for anything but triangles, when writing as
 * well as when reading.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;
using KelvoCore.Unsafe;

namespace KelvoCore.Common.Types;

/// <summary>The triangles of one material slot of a mesh.</summary>
public sealed class Submesh : IProtobufConvertibleObject<Pb.Submesh>, IProtobufConvertibleObject<Pb.RawSubmesh>
{
    public string SubmeshKey { get; set; } = "";

    /// <summary>Only triangles can be stored.</summary>
    public MeshTopology MeshTopology { get; set; }

    /// <summary>
    /// Three in a row make one triangle, each pointing into the mesh's vertices: 0, 1, 2, 2, 1, 3
    /// is two triangles.
    /// </summary>
    public int[] Indices { get; set; } = [];

    public Pb.Submesh ToProtobuf() =>
        new() { SubmeshKey = SubmeshKey, MeshTopology = MeshTopology.ToKelvo(), Indices = { Indices } };

    public void FromProtobuf(Pb.Submesh serialized)
    {
        SubmeshKey = serialized.SubmeshKey;
        MeshTopology = serialized.MeshTopology.ToEngine();
        Indices = [.. serialized.Indices];
    }

    public Pb.RawSubmesh ToRawProtobuf() =>
        new() { SubmeshKey = SubmeshKey, MeshTopology = MeshTopology.ToKelvo(), Indices = Indices.Pack() };

    public void FromProtobuf(Pb.RawSubmesh serialized)
    {
        SubmeshKey = serialized.SubmeshKey;
        MeshTopology = serialized.MeshTopology.ToEngine();
        Indices = serialized.Indices.Unpack<int>();
    }

    Pb.RawSubmesh IProtobufConvertibleObject<Pb.RawSubmesh>.ToProtobuf() => ToRawProtobuf();
}
