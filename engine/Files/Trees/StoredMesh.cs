/*
 * Stores a mesh with its vertex data, submeshes and blend shapes as raw bytes, and rebuilds it
 * from them. Of packs each array and Make unpacks it with the same element type. The bytes are the
 * structures' memory, so changing the field layout of one, such as BoneWeight, changes what
 * existing files mean.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Files;

/// <summary>A mesh in a <see cref="TreeFile"/>, its arrays packed. The mesh itself checks that they fit together.</summary>
internal sealed record StoredMesh(
    string Name, byte[] Vertices, byte[] Normals, byte[] Tangents, byte[] Colors, byte[][] Uvs,
    byte[] BoneWeights, byte[] BindPoses, byte[] Bounds, StoredMesh.Part[] Submeshes, StoredMesh.Frame[] BlendShapeFrames)
    : StoredResource
{
    /// <summary>
    /// Each UV channel gets an entry, whose position is its channel number. Blend shapes are
    /// flattened to one entry per frame with the shape's name repeated: shapes A with two frames
    /// and B with one give A, A, B.
    /// </summary>
    public static StoredMesh Of(GpuMesh mesh) => new(
        mesh.Name, Pack<Vector3>(mesh.Vertices), Pack<Vector3>(mesh.Normals),
        Pack<Vector4>(mesh.Tangents), Pack<Color>(mesh.Colors),
        [.. Enumerable.Range(0, GpuMesh.UvChannelCount).Select(channel => Pack<Vector2>(mesh.GetUv(channel)))],
        Pack<BoneWeight>(mesh.BoneWeights), Pack<Matrix4x4>(mesh.BindPoses), Pack(mesh.Bounds),
        [.. mesh.Submeshes.Select(submesh => new Part(Pack<int>(submesh.Indices), submesh.Topology))],
        [
            .. mesh.BlendShapes.SelectMany(shape => shape.Frames, (shape, frame) => new Frame(
                shape.Name, frame.Weight, Pack<Vector3>(frame.DeltaVertices), Pack<Vector3>(frame.DeltaNormals),
                Pack<Vector3>(frame.DeltaTangents))),
        ]);

    public override object Make(TreeReader reader)
    {
        var mesh = new GpuMesh(Name)
        {
            Vertices = Unpack<Vector3>(Vertices),
            Normals = Unpack<Vector3>(Normals),
            Tangents = Unpack<Vector4>(Tangents),
            Colors = Unpack<Color>(Colors),
            BoneWeights = Unpack<BoneWeight>(BoneWeights),
            BindPoses = Unpack<Matrix4x4>(BindPoses),
            Bounds = Unpack<Bounds>(Bounds).Single(),
        };
        foreach (var (channel, uv) in Uvs.Index())
            mesh.SetUv(channel, Unpack<Vector2>(uv));

        foreach (var (index, submesh) in Submeshes.Index())
            mesh.SetSubmesh(index, Unpack<int>(submesh.Indices), submesh.Topology);

        // Frames are added in stored order, and the repeated name tells which shape each belongs
        // to.
        foreach (var (shape, weight, vertices, normals, tangents) in BlendShapeFrames)
            mesh.AddBlendShapeFrame(
                shape, weight, Unpack<Vector3>(vertices), Unpack<Vector3>(normals), Unpack<Vector3>(tangents));

        return mesh;
    }

    public sealed record Part(byte[] Indices, MeshTopology Topology);

    public sealed record Frame(string Shape, float Weight, byte[] Vertices, byte[] Normals, byte[] Tangents);
}
