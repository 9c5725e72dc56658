/*
 * Times SkinningUtil.Bake on a generated mesh and sets it against PlainPass, a direct loop that
 * does the skinning with freshly allocated arrays. Run prepares one skeleton, one mesh and the
 * bone matrices, which both sides then use again in each round. Chain and RandomMesh have to agree
 * on the bone names, and the mesh arrays must hold VertexCount entries, because PlainPass indexes
 * them by that constant.
 */
using Kelvo.Engine;
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.Types;

namespace Kelvo.Bench.Avatar;

/// <summary>Baking a skinned mesh into a pose, against one plain pass over its arrays with the same arithmetic.</summary>
internal static class BakeMeasures
{
    private const int VertexCount = 50_000;
    private const int FrameCount = 10;
    private const int BoneCount = 60;

    [Measure("bake")]
    private static void Run(Report report)
    {
        var skeleton = Chain();
        var mesh = RandomMesh(new Random(1));
        // Computed outside the timed code, so the plain pass pays for the skinning alone.
        var matrices = SkinningUtil.GetLocalToWorldMatrices(mesh.BoneNames, skeleton);
        report.Ratio("50,000 vertices, ten frames", 2, () => SkinningUtil.Bake(mesh, skeleton), () => PlainPass(mesh, matrices));
    }

    /// <summary>
    /// Skins the base mesh once and each of the ten frames once, which makes 11 × 50,000 = 550,000
    /// calls of Skin. The results are dropped; only the time counts.
    /// </summary>
    private static void PlainPass(Mesh mesh, Matrix4x4[] matrices)
    {
        var (vertices, normals, tangents) = (new Vector3[VertexCount], new Vector3[VertexCount], new Vector4[VertexCount]);
        for (var i = 0; i < VertexCount; i++)
        {
            // W is carried over unskinned: it holds the tangent's handedness, not a part of its
            // direction.
            var (v, n, t) = Skin(mesh.Vertices[i], mesh.Normals[i], mesh.Tangents[i].AsVector3(), mesh.BoneWeights[i], matrices);
            (vertices[i], normals[i], tangents[i]) = (v, n, new Vector4(t, mesh.Tangents[i].W));
        }

        // A frame's delta cannot be skinned alone, because normalising is not linear. With an
        // identity matrix, normal (1, 0, 0) and delta (0, 1, 0) give about (0.71, 0.71, 0), so the
        // baked delta is (-0.29, 0.71, 0). Hence the sum is skinned and the finished base
        // subtracted.
        foreach (var frame in mesh.BlendShapes.SelectMany(shape => shape.Frames))
        {
            var (dv, dn, dt) = (new Vector3[VertexCount], new Vector3[VertexCount], new Vector3[VertexCount]);
            for (var i = 0; i < VertexCount; i++)
            {
                var (v, n, t) = Skin(
                    mesh.Vertices[i] + frame.DeltaVertices[i],
                    mesh.Normals[i] + frame.DeltaNormals[i],
                    mesh.Tangents[i].AsVector3() + frame.DeltaTangents[i],
                    mesh.BoneWeights[i], matrices);
                (dv[i], dn[i], dt[i]) = (v - vertices[i], n - normals[i], t - tangents[i].AsVector3());
            }
        }
    }

    private static (Vector3, Vector3, Vector3) Skin(Vector3 v, Vector3 n, Vector3 t, in BoneWeight w, Matrix4x4[] matrices)
    {
        ReadOnlySpan<int> bones = [w.BoneIndex0, w.BoneIndex1, w.BoneIndex2, w.BoneIndex3];
        ReadOnlySpan<float> weights = [w.Weight0, w.Weight1, w.Weight2, w.Weight3];
        Vector3 vertex = default, normal = default, tangent = default;
        for (var k = 0; k < 4; k++)
        {
            // The reference spares a copy of the 64-byte matrix for each of the four influences.
            ref var matrix = ref matrices[bones[k]];
            // The point is divided by its W before weighting; directions go through
            // TransformNormal, which leaves out the translation.
            var point = Vector4.Transform(v, matrix);
            vertex += weights[k] * (point.AsVector3() / point.W);
            normal += weights[k] * Vector3.TransformNormal(n, matrix);
            tangent += weights[k] * Vector3.TransformNormal(t, matrix);
        }

        return (vertex, MathUtil.Normalize(normal), MathUtil.Normalize(tangent));
    }

    private static Skeleton Chain()
    {
        var link = new Transform(new Vector3(0, 0.03f, 0), MathUtil.Euler(1, 2, 3), Vector3.One);
        var bones = Enumerable.Range(0, BoneCount).Select(i => new Bone { Id = $"{i}", Transform = link }).ToList();
        // Pairs each bone with the next, 59 links in all, so the whole chain hangs from bone 0.
        foreach (var (parent, child) in bones.Zip(bones.Skip(1)))
            parent.AddChild(child);

        return new Skeleton { RootBone = bones[0] };
    }

    /// <summary>
    /// The seeded generator is read in the order of these initialisers, so moving one changes the
    /// mesh. Normals are not of unit length here; Skin normalises its results.
    /// </summary>
    private static Mesh RandomMesh(Random random)
    {
        return new Mesh
        {
            Vertices = Vectors(),
            Normals = Vectors(),
            Tangents = Array.ConvertAll(Vectors(), direction => new Vector4(direction, 1)),
            BoneWeights = Many(VertexCount, () => new BoneWeight(0.4f, 0.3f, 0.2f, 0.1f, Bone(), Bone(), Bone(), Bone())),
            BoneNames = [.. Enumerable.Range(0, BoneCount).Select(i => $"{i}")],
            Bindposes = Many(BoneCount, () => Matrix4x4.Identity),
            BlendShapes = Many(FrameCount, () => new BlendShape
            {
                Frames = [new() { Weight = 100, DeltaVertices = Vectors(), DeltaNormals = Vectors(), DeltaTangents = Vectors() }],
            }),
        };

        int Bone() => random.Next(BoneCount);
        Vector3[] Vectors() =>
            Many(VertexCount, () => new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()));
        static T[] Many<T>(int count, Func<T> make) => [.. Enumerable.Range(0, count).Select(_ => make())];
    }
}
