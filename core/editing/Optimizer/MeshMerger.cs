/*
 * Builds a single mesh out of several by renumbering indices first and copying vertex data second.
 * Merge sends the indices of each referenced source through Renumber, which fills the shared
 * vertex list; Gather, Shape, FindBones and ConvertWeight then read through that list, so their
 * results are right only once renumbering is complete. Every per-vertex array therefore has the
 * same order, and is either as long as the list or empty. The code writes only to arrays it has
 * made itself, which matters because the caller merges several destinations from the same sources.
 */
using Kelvo.Engine;
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.Types;
using static KelvoCore.ModelIR.Optimizer.Utils.PartOptimizationUtil;

namespace KelvoCore.ModelIR.Optimizer.Utils;

/// <summary>
/// Makes one destination's mesh of the vertices that its sources' submeshes use, in the order of their first use.
/// </summary>
internal sealed class MeshMerger(Mesh[] sources, DestinationPartInfo destination)
{
    /// <summary>
    /// A vertex's place in this list is its index in the merged mesh, so entries are only ever
    /// appended.
    /// </summary>
    private readonly List<GlobalVertexIndex> vertices = [];
    /// <summary>
    /// By source, then by old index; null marks a vertex not met yet. A table outlives one submesh,
    /// so submeshes that share a vertex go on sharing it.
    /// </summary>
    private readonly int?[]?[] newIndices = new int?[sources.Length][];

    /// <summary>
    /// CreatePart collects the materials by the same references, so the order here must stay theirs
    /// for submeshes and materials to correspond.
    /// </summary>
    private IEnumerable<int> Referenced => destination.SubmeshReferenceInfos.Select(reference => reference.SourcePartIndex);

    public Mesh Merge(Dictionary<string, string> boneMap, Skeleton prunedSkeleton)
    {
        // The spread runs the query to its end here; left lazy, it would leave the vertex list
        // empty for the steps below.
        Submesh[] submeshes =
            [.. Referenced.SelectMany(source => sources[source].Submeshes.Select(submesh => Renumber(source, submesh)))];
        var basis = Shape(destination.DefaultBlendShapeKeys);
        var (boneNames, boneIndices) = FindBones(boneMap);
        return new Mesh
        {
            Vertices = basis.Positions,
            Normals = basis.Normals,
            Tangents = basis.Tangents,
            Colors = Gather(mesh => mesh.Colors),
            UV = Gather(mesh => mesh.UV),
            UV2 = Gather(mesh => mesh.UV2),
            UV3 = Gather(mesh => mesh.UV3),
            UV4 = Gather(mesh => mesh.UV4),
            UV5 = Gather(mesh => mesh.UV5),
            UV6 = Gather(mesh => mesh.UV6),
            UV7 = Gather(mesh => mesh.UV7),
            UV8 = Gather(mesh => mesh.UV8),
            BoneWeights = [.. vertices.Select(vertex => ConvertWeight(vertex, boneIndices))],
            BlendShapes = [.. destination.BlendShapeKeys.Select(entry => CreateBlendShape(entry.Key, Shape(entry.Value), basis))],
            Submeshes = submeshes,
            BoneNames = boneNames,
            Bindposes = SkinningUtil.GetWorldToLocalMatrices(boneNames, prunedSkeleton),
            Bounds = Referenced.Aggregate(default(Bounds), (bounds, source) => bounds.Including(sources[source].Bounds)),
        };
    }

    /// <summary>
    /// With five vertices already in the list, the indices 7, 3, 7 of a source not yet used become
    /// 5, 6, 5.
    /// </summary>
    private Submesh Renumber(int source, Submesh submesh)
    {
        var known = newIndices[source] ??= new int?[sources[source].Vertices.Length];
        return new Submesh
        {
            SubmeshKey = submesh.SubmeshKey,
            MeshTopology = submesh.MeshTopology,
            Indices = Array.ConvertAll(submesh.Indices, index => known[index] ??= Add(index)),
        };

        int Add(int index)
        {
            vertices.Add(new GlobalVertexIndex(source, index));
            return vertices.Count - 1;
        }
    }

    /// <summary>
    /// A channel that any source has, referenced or not, is there for all vertices; it is zero where theirs lacks it.
    /// </summary>
    private T[] Gather<T>(Func<Mesh, T[]> channel, Func<int, T[]>? valuesOfSource = null) where T : struct
    {
        if (Array.TrueForAll(sources, mesh => channel(mesh).Length == 0))
            return [];

        // Holds each source's channel after its first vertex, so that baking runs once per source
        // and not once per vertex.
        var values = new T[]?[sources.Length];
        var gathered = new T[vertices.Count];
        for (var i = 0; i < gathered.Length; i++)
        {
            var (source, index) = vertices[i];
            var own = values[source] ??= valuesOfSource?.Invoke(source) ?? channel(sources[source]);
            gathered[i] = index < own.Length ? own[index] : default;
        }

        return gathered;
    }

    /// <summary>
    /// A source that no key names is baked with an empty sequence. Non-empty results are new arrays
    /// on each call, which Subtract relies on.
    /// </summary>
    private Geometry Shape(BlendShapeKey[] keys)
    {
        IEnumerable<KeyValuePair<string, float>> KeysOf(int source) => keys
            .Where(key => key.SourceMeshIndex == source)
            .Select(key => KeyValuePair.Create(key.BlendShapeCompatKey, key.BlendShapeWeight));

        return new Geometry(
            Gather(mesh => mesh.Vertices, source => BlendShapeUtil.BakeVertices(sources[source], KeysOf(source))),
            Gather(mesh => mesh.Normals, source => BlendShapeUtil.BakeNormals(sources[source], KeysOf(source))),
            Gather(mesh => mesh.Tangents, source => BlendShapeUtil.BakeTangents(sources[source], KeysOf(source))));
    }

    private BlendShape CreateBlendShape(string compatKey, Geometry shaped, Geometry basis) => new()
    {
        CompatKey = compatKey,
        PhysicalKey = FindPhysicalKey(compatKey),
        Frames =
        [
            new BlendShapeFrame
            {
                // The deltas run from the default shape, not from the unshaped mesh: a coordinate
                // at 2 in the basis and 5 in the shape gives 3.
                Weight = 100,
                DeltaVertices = Subtract(shaped.Positions, basis.Positions),
                DeltaNormals = Subtract(shaped.Normals, basis.Normals),
                DeltaTangents = [.. shaped.Tangents.Zip(basis.Tangents, (to, from) => (to - from).AsVector3())],
            },
        ],
    };

    /// <summary>
    /// Overwrites its first argument, so the basis must never be passed there: it is shared by all
    /// blend shapes and becomes the mesh's own vertices.
    /// </summary>
    private static Vector3[] Subtract(Vector3[] values, Vector3[] basis)
    {
        for (var i = 0; i < values.Length; i++)
            values[i] -= basis[i];

        return values;
    }

    private string FindPhysicalKey(string compatKey)
    {
        // Sources that are not referenced count too, and equal names count once. With several
        // names the first in source order wins; with none the compatibility key stands in.
        var candidates = sources.SelectMany(mesh => mesh.BlendShapes)
            .Where(shape => shape.CompatKey == compatKey).Select(shape => shape.PhysicalKey).Distinct().ToList();
        if (candidates.Count != 1)
            Log.Warning($"{(candidates.Count == 0 ? "No" : "More than one")} PhysicalKey candidates for blendShape");

        return candidates.FirstOrDefault(compatKey);
    }

    /// <returns>The destination's bones, and for each source bone that moves any vertex its place among them.</returns>
    private (string[] Names, Dictionary<string, int> Indices) FindBones(Dictionary<string, string> boneMap)
    {
        var names = new List<string>();
        var indices = new Dictionary<string, int>();
        foreach (var (source, index) in vertices)
        {
            var skin = sources[source].BoneWeights[index];
            for (var slot = 0; slot < BoneWeight.Slots; slot++)
            {
                // Only a bone with weight earns a place. If hand and finger both map to hand, the
                // names hold hand once and both indices are 0.
                if (skin[slot].Weight > 0 && sources[source].BoneNames[skin[slot].Bone] is var name && !indices.ContainsKey(name))
                {
                    if (!names.Contains(boneMap[name]))
                        names.Add(boneMap[name]);

                    indices[name] = names.IndexOf(boneMap[name]);
                }
            }
        }

        return ([.. names], indices);
    }

    /// <summary>
    /// Influences that now fall on one bone are joined; the others keep their order, also those without weight.
    /// </summary>
    private BoneWeight ConvertWeight(GlobalVertexIndex vertex, Dictionary<string, int> boneIndices)
    {
        var mesh = sources[vertex.MeshIndex];
        var skin = mesh.BoneWeights[vertex.VertexIndex];
        Span<int> bones = stackalloc int[BoneWeight.Slots];
        var weights = Vector4.Zero;
        var used = 0;
        for (var slot = 0; slot < BoneWeight.Slots; slot++)
        {
            // An unused slot may name any bone, also one that the destination does not have.
            if (!boneIndices.TryGetValue(mesh.BoneNames[skin[slot].Bone], out var bone))
                continue;

            // Searches only the filled places, since the rest hold no real bone yet. Bones 0, 1, 0
            // with weights 0.5, 0.3, 0.2 end as bones 0, 1 with 0.7, 0.3.
            var target = bones[..used].IndexOf(bone) is >= 0 and var known ? known : used++;
            bones[target] = bone;
            weights[target] += skin[slot].Weight;
        }

        // Brings the weights to a sum of 1; a vertex without any weight keeps its zeros, where
        // dividing would give NaN.
        if (Vector4.Sum(weights) is > 0 and var sum)
            weights /= sum;

        // Places beyond the used ones have weight zero, so the bone they name moves nothing.
        return new BoneWeight(weights.X, weights.Y, weights.Z, weights.W, bones[0], bones[1], bones[2], bones[3]);
    }

    private sealed record Geometry(Vector3[] Positions, Vector3[] Normals, Vector4[] Tangents);
}
