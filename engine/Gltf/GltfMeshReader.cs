using SharpGLTF.Schema2;

namespace Kelvo.Engine.Gltf;

/// <summary>Joins the primitives of a mesh. Those that share their accessors share their vertices.</summary>
internal sealed class GltfMeshReader(Mesh mesh, GltfSpace space)
{
    /// <summary>The first primitive of each distinct set of vertices, in the order in which the sets are joined.</summary>
    private readonly List<MeshPrimitive> owners = [];

    public GltfMesh Read()
    {
        GltfSubmesh[] submeshes = [.. mesh.Primitives.Select(ReadSubmesh)];
        var joints = Channel("JOINTS_0", accessor => accessor.AsVector4Array());
        var weights = Channel("WEIGHTS_0", accessor => accessor.AsVector4Array());
        var targetCount = owners.Select(owner => owner.MorphTargetsCount).DefaultIfEmpty().Max();
        return new GltfMesh(
            mesh.Name ?? "",
            Channel("POSITION", Vectors),
            Channel("NORMAL", Vectors),
            Channel("TANGENT", accessor => accessor.AsVector4Array().Select(space.MirrorTangent)),
            Channel("TEXCOORD_0", accessor => accessor.AsVector2Array().Select(GltfSpace.FlipUV)),
            [.. joints.Zip(weights, (j, w) => new BoneWeight(w.X, w.Y, w.Z, w.W, (int)j.X, (int)j.Y, (int)j.Z, (int)j.W))],
            submeshes,
            [.. Enumerable.Range(0, targetCount).Select(ReadTarget)]);
    }

    private GltfSubmesh ReadSubmesh(MeshPrimitive primitive)
    {
        if (!owners.Exists(owner => SharesVertices(owner, primitive)))
            owners.Add(primitive);

        var first = owners.TakeWhile(owner => !SharesVertices(owner, primitive)).Sum(VertexCount);
        var count = VertexCount(primitive);
        int[] indices = [.. primitive.GetTriangleIndices().SelectMany(GltfSpace.Turn)];
        if (indices.Any(index => index < 0 || index >= count))
            throw new InvalidDataException($"Mesh \"{mesh.Name}\" has an index beyond its {count} vertices.");

        return new GltfSubmesh(
            primitive.Material?.LogicalIndex ?? -1, primitive.Material?.Name ?? "", Array.ConvertAll(indices, index => first + index));
    }

    private GltfMorphTarget ReadTarget(int index)
    {
        Vector3[] Deltas(string name) => Join(
            owner => index < owner.MorphTargetsCount ? owner.GetMorphTargetAccessors(index).GetValueOrDefault(name) : null, Vectors);

        // The standard has no place for these names; by custom they are extras of the mesh or of its primitives.
        var names = (mesh.Extras?["targetNames"] ?? owners[0].Extras?["targetNames"])?.AsArray();
        var name = names?.ElementAtOrDefault(index)?.GetValue<string>() ?? $"{index}";
        return new GltfMorphTarget(name, Deltas("POSITION"), Deltas("NORMAL"));
    }

    private T[] Channel<T>(string name, Func<Accessor, IEnumerable<T>> read) where T : struct =>
        owners.Exists(owner => owner.GetVertexAccessor(name) != null) ? Join(owner => owner.GetVertexAccessor(name), read) : [];

    private T[] Join<T>(Func<MeshPrimitive, Accessor?> find, Func<Accessor, IEnumerable<T>> read) where T : struct
    {
        var joined = new List<T>();
        foreach (var owner in owners)
        {
            var accessor = find(owner);
            if (accessor != null && accessor.Count != VertexCount(owner))
                throw new InvalidDataException($"Mesh \"{mesh.Name}\" has channels of different lengths.");

            joined.AddRange(accessor == null ? new T[VertexCount(owner)] : read(accessor));
        }

        return [.. joined];
    }

    private IEnumerable<Vector3> Vectors(Accessor accessor) => accessor.AsVector3Array().Select(space.Mirror);

    private int VertexCount(MeshPrimitive primitive) =>
        primitive.GetVertexAccessor("POSITION")?.Count ?? throw new InvalidDataException($"Mesh \"{mesh.Name}\" has no positions.");

    private static bool SharesVertices(MeshPrimitive a, MeshPrimitive b) =>
        a.VertexAccessors.Count == b.VertexAccessors.Count
        && a.VertexAccessors.All(pair => b.GetVertexAccessor(pair.Key) == pair.Value);
}
