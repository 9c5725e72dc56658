/*
 * Builds a small GLB in memory with SharpGLTF and checks what GltfReader makes of it. File writes
 * one mesh of three primitives, skinned to a single bone, and its parameters can spoil one index
 * or one joint. The tests cover the change of axes, the sharing of vertices and the refusal of
 * damaged data.
 */
using System.Text.Json.Nodes;
using Kelvo.Engine.Gltf;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Kelvo.Engine.Tests.Gltf;

public class GltfReaderTests
{
    private static readonly Vector3[] Corners = [new(1, 0, 2), new(2, 0, 2), new(1, 1, 2)];

    [Theory]
    [InlineData(-1, 1)]
    [InlineData(1, -1)]
    public void Mirroring_keeps_fronts_and_skinning(int x, int z)
    {
        var model = GltfReader.Read(File(), x < 0 ? GltfSpace.FacingPlusZ : GltfSpace.FacingMinusZ);
        var mesh = model.Meshes[0];
        var corner = Array.ConvertAll(mesh.Submeshes[0].Indices, index => mesh.Positions[index]);
        var bone = model.Nodes[model.Skins[0].Joints[0]];
        // The bone is a root, so its local placing is also its world placing. Bind pose times rest
        // pose must then give the identity, which holds only if both were mirrored alike.
        var skinning = model.Skins[0].Bindposes[0] * MathUtil.Trs(bone.Position, bone.Rotation, bone.Scale);

        Assert.Equal(new Vector3(x, 0, 2 * z), corner[0]);
        // Mirroring one axis turns a triangle over, so the reader has to reverse its winding. With
        // x negated, the file's order would give a cross product of (0, 0, -1) against a normal of
        // (0, 0, 1); swapping the last two corners gives (0, 0, 1) again.
        Assert.Equal(mesh.Normals[0], Vector3.Cross(corner[1] - corner[0], corner[2] - corner[0]));
        AssertNear(corner[0], Vector3.Transform(corner[0], skinning), 1e-4f);
        // The file holds 0.25 for v, which is flipped to 1 - 0.25.
        Assert.Equal(new Vector2(0.5f, 0.75f), mesh.UV[0]);
        Assert.Equal(("Smile", corner[0]), (mesh.MorphTargets[0].Name, mesh.MorphTargets[0].Positions[0]));
    }

    [Fact]
    public void Primitives_share_vertices_only_where_the_file_does()
    {
        var mesh = GltfReader.Read(File(), GltfSpace.FacingPlusZ).Meshes[0];

        // The first two primitives use the same accessors and so the same vertices 0 to 2; the
        // third has its own and starts at 3. It has neither normals nor morph targets, yet those
        // channels must still cover all six vertices.
        Assert.Equal([0, 0, 3], mesh.Submeshes.Select(submesh => submesh.Indices.Min()));
        Assert.All([mesh.Positions, mesh.Normals, mesh.MorphTargets[0].Positions], channel => Assert.Equal(6, channel.Length));
    }

    [Fact]
    public void Damaged_files_are_refused_by_name()
    {
        static string Refusal(byte[] glb) =>
            Assert.Throws<InvalidDataException>(() => GltfReader.Read(glb, GltfSpace.FacingPlusZ)).Message;

        Assert.Contains("GLB", Refusal(File()[..100]));
        // Three vertices allow indices 0 to 2, and the skin's single joint allows only joint 0.
        Assert.Contains("\"Face\" has an index", Refusal(File(lastIndex: 3)));
        Assert.Contains("\"Face\" follows a joint", Refusal(File(joint: 1)));
    }

    private static byte[] File(int lastIndex = 2, byte joint = 0)
    {
        var root = ModelRoot.CreateModel();
        Accessor Data<T>(T[] values, DimensionType dimensions, EncodingType encoding = EncodingType.FLOAT) where T : struct
        {
            var accessor = root.CreateAccessor();
            var view = root.UseBufferView(System.Runtime.InteropServices.MemoryMarshal.AsBytes(values.AsSpan()).ToArray());
            accessor.SetData(view, 0, values.Length, new SharpGLTF.Memory.AttributeFormat(dimensions, encoding));
            return accessor;
        }

        Accessor Same<T>(T value, DimensionType dimensions, EncodingType encoding = EncodingType.FLOAT) where T : struct =>
            Data([value, value, value], dimensions, encoding);

        var mesh = root.CreateMesh("Face");
        mesh.Extras = new JsonObject { ["targetNames"] = new JsonArray("Smile") };
        var first = mesh.CreatePrimitive();
        first.SetVertexAccessor("POSITION", Data(Corners, DimensionType.VEC3));
        first.SetVertexAccessor("NORMAL", Same(Vector3.UnitZ, DimensionType.VEC3));
        first.SetVertexAccessor("TEXCOORD_0", Same(new Vector2(0.5f, 0.25f), DimensionType.VEC2));
        // The little-endian bytes of the int become the four joint numbers: the joint itself, then
        // three zeros.
        first.SetVertexAccessor("JOINTS_0", Same((int)joint, DimensionType.VEC4, EncodingType.UNSIGNED_BYTE));
        first.SetVertexAccessor("WEIGHTS_0", Same(Vector4.UnitX, DimensionType.VEC4));
        first.SetMorphTargetAccessors(0, new Dictionary<string, Accessor> { ["POSITION"] = Data(Corners, DimensionType.VEC3) });
        first.SetIndexAccessor(Data([0, 1, lastIndex], DimensionType.SCALAR, EncodingType.UNSIGNED_INT));
        var second = mesh.CreatePrimitive();
        // The second primitive has no index accessor, so the reader must supply its indices.
        foreach (var (name, accessor) in first.VertexAccessors)
            second.SetVertexAccessor(name, accessor);
        mesh.CreatePrimitive().SetVertexAccessor("POSITION", Data(Corners, DimensionType.VEC3));

        var scene = root.UseScene(0);
        var bone = scene.CreateNode("Head");
        bone.LocalTransform = new(Vector3.One, Quaternion.CreateFromYawPitchRoll(0.3f, 0.5f, 0.7f), new Vector3(1, 2, 3));
        var face = scene.CreateNode("Face");
        face.Mesh = mesh;
        face.Skin = root.CreateSkin();
        // Reads the bone's world matrix, so the bone must be placed before. M44 is set to exactly
        // 1 because the inversion may round it.
        face.Skin.BindJoints([(bone, MathUtil.Inverse(bone.WorldMatrix) with { M44 = 1 })]);
        // Validation is skipped so that the deliberately damaged files can be written at all.
        return [.. root.WriteGLB(new WriteSettings { Validation = ValidationMode.Skip })];
    }
}
