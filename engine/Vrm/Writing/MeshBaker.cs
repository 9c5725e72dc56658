/*
 * Bakes a renderer's present pose and blend shape weights into a new mesh. The constructor reads
 * the weights and works out one matrix per vertex; `Bake` then runs `Shaped` once for the present
 * look and once more for each blend shape at full weight, storing the differences as the new
 * shapes. The source mesh's arrays are only read.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// Makes the mesh that a renderer shows at this moment. Each blend shape goes the rest of its way in one frame.
/// </summary>
internal sealed class MeshBaker
{
    private const float FullWeight = 100;

    private readonly GpuMesh source;
    private readonly float[] shapeWeights;

    /// <summary>For each vertex, what its bones do to it.</summary>
    private readonly Matrix4x4[] placements;

    public MeshBaker(Renderer renderer, Matrix4x4 worldToMesh)
    {
        source = renderer.Mesh!;
        var skinned = renderer as SkinnedRenderer;
        shapeWeights = [.. source.BlendShapes.Select((_, index) => skinned?.GetBlendShapeWeight(index) ?? 0)];
        // Row vectors: a vertex goes from the renderer to the world first, then into the new
        // mesh's space.
        var rigid = renderer.Transform.LocalToWorld * worldToMesh;
        Matrix4x4[] bones = skinned is null
            ? []
            : [.. source.BindPoses.Select((pose, i) => skinned.MeshToWorld(i, pose) * worldToMesh)];
        placements = new Matrix4x4[source.VertexCount];
        for (var i = 0; i < placements.Length; i++)
        {
            // A mesh without weights gets the default, whose zero weights lead to `rigid` below.
            var skin = source.BoneWeights.Length > 0 ? source.BoneWeights[i] : default;
            var sum = Share(skin.BoneIndex0, skin.Weight0) + Share(skin.BoneIndex1, skin.Weight1)
                + Share(skin.BoneIndex2, skin.Weight2) + Share(skin.BoneIndex3, skin.Weight3);
            // Each matrix is affine with M44 = 1, so the sum's M44 is the total weight. Weights
            // 0.5 and 0.3 give 0.8, and the sum is scaled by 1.25. With no weight at all the
            // vertex follows the renderer itself.
            placements[i] = sum.M44 > 0 ? sum * (1 / sum.M44) : rigid;
        }

        // The cast turns a negative index into a huge one, so one comparison catches both ends;
        // such a bone counts as `rigid`.
        Matrix4x4 Share(int bone, float weight) =>
            weight > 0 ? ((uint)bone < bones.Length ? bones[bone] : rigid) * weight : default;
    }

    /// <summary>
    /// The mesh has no skin yet, and neither tangents nor further texture coordinates, which no file of ours carries.
    /// </summary>
    public GpuMesh Bake()
    {
        var (vertices, normals) = Shaped(shapeWeights);
        var mesh = new GpuMesh(source.Name) { Vertices = vertices, Normals = normals, Uv = source.Uv, Colors = source.Colors };
        foreach (var (index, submesh) in source.Submeshes.Index())
            mesh.SetSubmesh(index, submesh.Indices, submesh.Topology);

        // The other shapes keep their present weights while this one goes to 100. If a shape moves
        // a vertex by 10 in even steps and stands at 30, the mesh already holds 3 and the new
        // frame holds the other 7.
        foreach (var (index, shape) in source.BlendShapes.Index())
        {
            float[] weights = [.. shapeWeights];
            weights[index] = FullWeight;
            var full = Shaped(weights);
            // Tiny normal offsets, up to a length of about 0.00001, count as none, and the frame
            // is then stored without normals.
            var turnsNormals = shape.Frames.Any(
                frame => Array.Exists(frame.DeltaNormals, delta => delta.LengthSquared() > 1e-10f));
            mesh.AddBlendShapeFrame(
                shape.Name, FullWeight, Less(full.Vertices, vertices), turnsNormals ? Less(full.Normals, normals) : null);
        }

        return mesh;
    }

    private (Vector3[] Vertices, Vector3[] Normals) Shaped(float[] weights)
    {
        // Copies, because the offsets are added in place.
        Vector3[] vertices = [.. source.Vertices], normals = [.. source.Normals];
        foreach (var (shape, weight) in source.BlendShapes.Zip(weights).Where(pair => pair.Second != 0))
        {
            foreach (var (number, frame) in shape.Frames.Index())
            {
                Add(vertices, frame.DeltaVertices, shape.ShareOf(number, weight));
                Add(normals, frame.DeltaNormals, shape.ShareOf(number, weight));
            }
        }

        // Follows the blend shapes, whose offsets are in the source mesh's space and must be
        // turned and scaled along with the vertices.
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = Vector3.Transform(vertices[i], placements[i]);

        for (var i = 0; i < normals.Length; i++)
            normals[i] = Turned(normals[i], placements[i]);

        return (vertices, normals);
    }

    /// <summary>Turns a normal by the cofactors, as the shader does, so that it stays upright on unevenly scaled bones.</summary>
    private static Vector3 Turned(Vector3 normal, in Matrix4x4 placement)
    {
        var (x, y, z) = (placement.X.AsVector3(), placement.Y.AsVector3(), placement.Z.AsVector3());
        var turned = Vector3.Cross(y, z) * normal.X + Vector3.Cross(z, x) * normal.Y + Vector3.Cross(x, y) * normal.Z;
        // A zero result is returned as it is, since normalizing it would give NaN. The sign undoes
        // the flip that cofactors bring under mirroring: with x scaled by −1, the normal (1, 0, 0)
        // becomes (−1, 0, 0).
        return turned == Vector3.Zero
            ? turned
            : Vector3.Normalize(turned) * MathF.CopySign(1, Vector3.Dot(x, Vector3.Cross(y, z)));
    }

    /// <summary>
    /// Overwrites and returns `values`, so the first argument must be an array the caller can give
    /// up.
    /// </summary>
    private static Vector3[] Less(Vector3[] values, Vector3[] subtracted) => Add(values, subtracted, -1);

    /// <summary>
    /// Works in place. The shorter length decides, so a mesh without normals or a frame without
    /// normal offsets passes through unchanged.
    /// </summary>
    private static Vector3[] Add(Vector3[] values, Vector3[] deltas, float share)
    {
        for (var i = 0; i < Math.Min(values.Length, deltas.Length); i++)
            values[i] += deltas[i] * share;

        return values;
    }
}
