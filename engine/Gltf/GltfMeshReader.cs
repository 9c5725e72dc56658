/*
 * Merges the primitives of one mesh into a single run of vertices, with one index list for each
 * primitive. Read visits the primitives first: each registers its set of vertices, or finds it
 * known, and moves its indices to where that set begins. Only then are the sets and the total
 * count complete, and Channel can join each attribute over all sets. Morph targets go through the
 * same joining, and vectors are mirrored into the engine's space at the end.
 */
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;

namespace Kelvo.Engine.Gltf;

/// <summary>Joins the primitives of a mesh. Those that share their accessors share their vertices.</summary>
internal sealed class GltfMeshReader(Mesh mesh, GltfSpace space, AccessorReader data)
{
    /// <summary>
    /// The distinct sets of vertices in the order in which they are joined, by the accessors that they are made of.
    /// </summary>
    private readonly OrderedDictionary<string, VertexSet> sets = [];

    /// <summary>
    /// The total of the sets met so far, and so the place where the next new set begins. It is
    /// final only when all primitives have been visited.
    /// </summary>
    private int vertexCount;

    public GltfMesh Read()
    {
        // This must run first and to its end, since it fills the sets. With no sets, each Channel
        // call below would return an empty array.
        GltfSubmesh[] submeshes = [.. mesh.Primitives.Select(ReadSubmesh)];
        // A set without joints or weights gets zeros, so its vertices follow no bone. If either
        // channel is missing from the whole mesh, its array is empty and the Zip below yields no
        // bone weights at all.
        var joints = Channel(Attribute("JOINTS_0"), static accessor => accessor.AsVector4Array());
        var weights = Channel(Attribute("WEIGHTS_0"), static accessor => accessor.AsVector4Array());
        var colors = Channel(Attribute("COLOR_0"), static accessor => accessor.AsColorArray(), absent: Vector4.One);
        return new GltfMesh(
            mesh.Name ?? "",
            Vectors(Attribute("POSITION")),
            Vectors(Attribute("NORMAL")),
            Change(Channel(Attribute("TANGENT"), static accessor => accessor.AsVector4Array()), space.MirrorTangent),
            Change(Channel(Attribute("TEXCOORD_0"), static accessor => accessor.AsVector2Array()), GltfSpace.FlipUV),
            [.. joints.Zip(weights, (j, w) => new BoneWeight(w.X, w.Y, w.Z, w.W, (int)j.X, (int)j.Y, (int)j.Z, (int)j.W))],
            submeshes,
            ReadTargets())
        {
            Colors = Array.ConvertAll(colors, GltfColor.FromLinear),
        };
    }

    private GltfSubmesh ReadSubmesh(MeshPrimitive primitive)
    {
        var set = VerticesOf(primitive);
        var corners = primitive.IndexAccessor?.Count ?? set.Count;
        if (primitive.IndexAccessor is { } accessor)
            AccessorReader.CheckLength(accessor, accessor.AsIndicesArray().Count);

        // Room for whole triangles only: 7 corners give 6 indices as a list, and 5 corners give 9
        // as a strip or fan. The product is a long so that a huge count cannot wrap round. Points
        // and lines get no indices.
        var indices = data.Allocate<int>(primitive.DrawPrimitiveType switch
        {
            PrimitiveType.TRIANGLES => corners - corners % 3,
            PrimitiveType.TRIANGLE_STRIP or PrimitiveType.TRIANGLE_FAN => 3L * Math.Max(corners - 2, 0),
            _ => 0,
        });
        var filled = 0;
        foreach (var (a, b, c) in indices.Length > 0 ? primitive.GetTriangleIndices() : [])
        {
            // As uint a negative index turns huge, −1 into 4294967295, so one comparison catches
            // both ends. The check is against the primitive's own set: with 50 vertices from 100
            // on, index 60 would otherwise land on vertex 160, which belongs to another set.
            if (Math.Max((uint)a, Math.Max((uint)b, (uint)c)) >= set.Count)
                throw new InvalidDataException($"Mesh \"{mesh.Name}\" has an index beyond its {set.Count} vertices.");

            (indices[filled++], indices[filled++], indices[filled++]) = (set.First + a, set.First + b, set.First + c);
        }

        Array.Resize(ref indices, filled);
        return new GltfSubmesh(primitive.Material?.LogicalIndex ?? -1, primitive.Material?.Name ?? "", GltfSpace.Turn(indices));
    }

    private VertexSet VerticesOf(MeshPrimitive primitive)
    {
        // The attributes are sorted, so their order in the file does not matter; a key looks like
        // "NORMAL=2 POSITION=1". The first primitive with a key stays the set's owner, through
        // which channels and morph targets are looked up.
        var key = string.Join(' ', primitive.VertexAccessors.Select(pair => $"{pair.Key}={pair.Value.LogicalIndex}").Order());
        if (sets.TryGetValue(key, out var known))
            return known;

        var count = primitive.GetVertexAccessor("POSITION")?.Count
            ?? throw new InvalidDataException($"Mesh \"{mesh.Name}\" has no positions.");
        Allowance.Check(sets.Count, 1024, "sets of vertices in one mesh");
        var set = sets[key] = new VertexSet(primitive, vertexCount, count);
        // Sets of 100 and 50 vertices begin at 0 and 100 and make 150. An overflow throws, which
        // GltfReader reports as a damaged file.
        vertexCount = checked(vertexCount + count);
        return set;
    }

    private GltfMorphTarget[] ReadTargets()
    {
        // The set with the most targets decides; those with fewer get zero offsets for the rest. A
        // mesh without primitives has none.
        var count = sets.Values.Select(set => set.Owner.MorphTargetsCount).DefaultIfEmpty().Max();
        Allowance.Check(count, 1024, "morph targets in one mesh");

        // The standard has no place for these names; by custom they are extras of the mesh or of its primitives.
        static JsonArray? Names(ExtraProperties? owner) => (owner?.Extras as JsonObject)?["targetNames"] as JsonArray;
        var names = Names(mesh) ?? Names(mesh.Primitives is [var first, ..] ? first : null);
        var weights = mesh.MorphWeights;
        // A target without a name is called by its index, and one without a weight starts at 0.
        // Missing positions become zeros for each vertex, while missing normals stay empty.
        return [.. Enumerable.Range(0, count).Select(index => new GltfMorphTarget(
            names?.ElementAtOrDefault(index)?.ToString() ?? $"{index}",
            Vectors(Target(index, "POSITION")) is [_, ..] positions ? positions : data.Allocate<Vector3>(vertexCount),
            Vectors(Target(index, "NORMAL")),
            weights.ElementAtOrDefault(index)))];
    }

    private Vector3[] Vectors(Func<MeshPrimitive, Accessor?> find) =>
        Change(Channel(find, static accessor => accessor.AsVector3Array()), space.Mirror);

    /// <summary>Empty when no set has the channel; otherwise the sets that lack it get <paramref name="absent"/>.</summary>
    private T[] Channel<T>(Func<MeshPrimitive, Accessor?> find, Func<Accessor, IList<T>> view, T absent = default)
        where T : unmanaged
    {
        if (sets.Values.All(set => find(set.Owner) is null))
            return [];

        var joined = data.Allocate<T>(vertexCount);
        foreach (var (owner, first, count) in sets.Values)
        {
            // The count must match that of the positions: a longer channel would run into the next
            // set's part, and a shorter one would leave vertices unfilled.
            if (find(owner) is not { } accessor)
                Array.Fill(joined, absent, first, count);
            else if (accessor.Count == count)
                AccessorReader.ReadInto(joined, first, accessor, view);
            else
                throw new InvalidDataException($"Mesh \"{mesh.Name}\" has channels of different lengths.");
        }

        return joined;
    }

    private static Func<MeshPrimitive, Accessor?> Attribute(string name) => primitive => primitive.GetVertexAccessor(name);

    private static Func<MeshPrimitive, Accessor?> Target(int index, string name) => primitive =>
        index < primitive.MorphTargetsCount ? primitive.GetMorphTargetAccessors(index).GetValueOrDefault(name) : null;

    private static T[] Change<T>(T[] values, Func<T, T> change)
    {
        // Works in place, which is fine for arrays that Channel has just made.
        foreach (ref var value in values.AsSpan())
            value = change(value);

        return values;
    }

    private sealed record VertexSet(MeshPrimitive Owner, int First, int Count);
}
