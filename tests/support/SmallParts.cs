using Kelvo.Engine;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;

namespace Kelvo.Testing;

/// <summary>Parts to merge, skinned to the bones "Root", "B" and "A"; the app's tests use them too.</summary>
internal static class SmallParts
{
    /// <summary>Four vertices along X from (10, 1, 1), and for each material a triangle of the first three.</summary>
    public static DefaultPartState Part(string id, params string[] materials)
    {
        materials = materials is [] ? [id] : materials;
        var mesh = new Mesh
        {
            Vertices = [.. Enumerable.Range(10, 4).Select(x => new Vector3(x, 1, 1))],
            Normals = [.. Enumerable.Repeat(Vector3.UnitZ, 4)],
            Tangents = [.. Enumerable.Repeat(new Vector4(1, 0, 0, 1), 4)],
            BoneWeights = [.. Enumerable.Repeat(BoneWeight.Rigid(0), 4)],
            BoneNames = ["Root", "B", "A"],
            Bindposes = [Matrix4x4.Identity, Matrix4x4.Identity, Matrix4x4.Identity],
            Submeshes = Array.ConvertAll(materials, _ => new Submesh { Indices = [0, 1, 2] }),
        };
        return new DefaultPartState
        {
            Id = id,
            CacheId = id,
            MeshState = new DefaultMeshState { Mesh = mesh, CacheId = id },
            MaterialStates = [.. materials.Select(name => new DefaultMaterialState { Id = name, CacheId = name, ShaderId = "" })],
        };
    }

    public static DefaultPartState Dummy() =>
        new() { Id = "Dummy", CacheId = "Dummy", IsDummyPart = true, MeshState = new DummyMeshState() };

    /// <summary>Adds a blend shape that moves all vertices alike.</summary>
    public static DefaultPartState Shaped(this DefaultPartState part, string compatKey, Vector3 delta)
    {
        var frame = new BlendShapeFrame { Weight = 100, DeltaVertices = [delta, delta, delta, delta] };
        MeshOf(part).BlendShapes =
        [
            .. MeshOf(part).BlendShapes,
            new() { CompatKey = compatKey, PhysicalKey = $"Physical.{compatKey}", Frames = [frame] },
        ];
        return part;
    }

    public static Mesh MeshOf(IPartState part) => part.GetMeshState().GetMesh();
}
