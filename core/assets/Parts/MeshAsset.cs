/*
 * Turns a stored mesh message into an engine Mesh. FromProtobuf reads the header, lets one of two
 * private methods build the vertex channels, blend shapes and submeshes, then adds the bones and
 * bounds, which are stored alike in both forms. Both methods give the same Mesh type, so callers
 * need not know which form was read.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types;
using KelvoCore.Common.Types.Serializable;
using KelvoCore.Unsafe;

namespace KelvoCore.Common.AssetTypes;

/// <summary>
/// The geometry of a part. The header's version alone decides which stored form is read; counts are not compared.
/// </summary>
public sealed class MeshAsset : IProtobufConvertibleAsset<Pb.Mesh>
{
    /// <summary>The first schema version that stores its arrays packed.</summary>
    public const int PackedVersion = 3;

    public string ResourceName { get; private set; } = "";
    public Mesh Mesh { get; set; } = new();

    public void FromProtobuf(Pb.Mesh serialized)
    {
        var header = Required(serialized.AssetHeader, "Mesh.asset_header");
        ResourceName = header.ResourceName;
        // Versions 1 and 2 take the first method, 3 and above the second. This must come before
        // the lines below, because they fill in the new Mesh.
        Mesh = header.SchemaVersion < PackedVersion ? DeserializeVersion1(serialized) : DeserializeVersion3(serialized);
        // Names and bind poses come from the same list in the same order, so index n in both
        // arrays means the same bone. Filtering or sorting one alone would break that.
        Mesh.BoneNames = [.. serialized.SkinningBones.Select(bone => bone.BoneName)];
        Mesh.Bindposes =
            [.. serialized.SkinningBones.Select(bone => Required(bone.Bindpose, "SkinningBone.bindpose").ToEngine())];
        Mesh.Bounds = Required(serialized.Bounds, "Mesh.bounds").ToEngine();
    }

    private static Mesh DeserializeVersion1(Pb.Mesh serialized)
    {
        // Only the container is checked here; the single channels go straight to their
        // conversions.
        var channels = Required(serialized.VertexAttributes, "Mesh.vertex_attributes");
        return new Mesh
        {
            Vertices = channels.Vertices.ToEngine(),
            Normals = channels.Normals.ToEngine(),
            Tangents = channels.Tangents.ToEngine(),
            Colors = channels.Colors.ToEngine(),
            UV = channels.Uv.ToEngine(),
            UV2 = channels.Uv2.ToEngine(),
            UV3 = channels.Uv3.ToEngine(),
            UV4 = channels.Uv4.ToEngine(),
            UV5 = channels.Uv5.ToEngine(),
            UV6 = channels.Uv6.ToEngine(),
            UV7 = channels.Uv7.ToEngine(),
            UV8 = channels.Uv8.ToEngine(),
            BoneWeights = channels.BoneWeights.ToEngine(),
            BlendShapes = ReadAll<BlendShape, Pb.BlendShape>(serialized.BlendShapes),
            Submeshes = ReadAll<Submesh, Pb.Submesh>(serialized.Submeshes),
        };
    }

    /// <summary>
    /// Reads fields separate from those of the older form: the raw attributes, raw blend shapes and
    /// raw submeshes. The type argument of Unpack fixes the element of each channel, such as four
    /// components for a tangent and two for a UV, so it has to agree with what was packed.
    /// </summary>
    private static Mesh DeserializeVersion3(Pb.Mesh serialized)
    {
        var channels = Required(serialized.RawVertexAttributes, "Mesh.raw_vertex_attributes");
        return new Mesh
        {
            Vertices = channels.Vertices.Unpack<Vector3>(),
            Normals = channels.Normals.Unpack<Vector3>(),
            Tangents = channels.Tangents.Unpack<Vector4>(),
            Colors = channels.Colors.Unpack<Color>(),
            UV = channels.Uv.Unpack<Vector2>(),
            UV2 = channels.Uv2.Unpack<Vector2>(),
            UV3 = channels.Uv3.Unpack<Vector2>(),
            UV4 = channels.Uv4.Unpack<Vector2>(),
            UV5 = channels.Uv5.Unpack<Vector2>(),
            UV6 = channels.Uv6.Unpack<Vector2>(),
            UV7 = channels.Uv7.Unpack<Vector2>(),
            UV8 = channels.Uv8.Unpack<Vector2>(),
            BoneWeights = channels.BoneWeights.Unpack<BoneWeight>(),
            BlendShapes = ReadAll<BlendShape, Pb.RawBlendShape>(serialized.RawBlendShape),
            Submeshes = ReadAll<Submesh, Pb.RawSubmesh>(serialized.RawSubmesh),
        };
    }
}
