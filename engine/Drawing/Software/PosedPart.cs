using Kelvo.Engine.Drawing.Gl;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>Poses one submesh at a time as <c>Mesh.inc</c> does, to pick the triangles that a pass can show.</summary>
internal sealed class PosedPart
{
    /// <summary>The cosine between a normal and the line of sight.</summary>
    private const float NearlyEdgeOn = 0.2f;

    /// <summary>For each vertex the way from it to the eye, and in W the cosine between that and its normal.</summary>
    private Vector4[] toEye = [];
    private Vector3[] shaped = [];
    private int[] front = [];
    private int[] back = [];
    private int frontCount;
    private int backCount;

    /// <summary>The triangles that face the eye.</summary>
    public ReadOnlySpan<int> Front => front.AsSpan(0, frontCount);

    /// <summary>Those that face away, and those that may do so once an outline has pushed their vertices outwards.</summary>
    /// <remarks>Keeping only those along the silhouette would save little more, and breaks the lines of hems and hair.</remarks>
    public ReadOnlySpan<int> Back => back.AsSpan(0, backCount);

    /// <param name="rows">The renderer's matrices in a <see cref="PoseBuffer"/>.</param>
    public void Pose(SkinnedRenderer renderer, MeshPart part, ReadOnlySpan<Vector4> rows, Vector3 eye, bool isMirrored)
    {
        var mesh = renderer.Mesh!;
        Grow(ref toEye, mesh.VertexCount);
        Grow(ref front, part.Indices.Length);
        Grow(ref back, part.Indices.Length);
        Skin(mesh, Shaped(renderer, mesh, part), part, rows, eye);
        Pick(part.Indices, isMirrored ? -1 : 1);
    }

    private static void Grow<T>(ref T[] scratch, int length)
    {
        if (scratch.Length < length)
            scratch = new T[length];
    }

    private Vector3[] Shaped(SkinnedRenderer renderer, GpuMesh mesh, MeshPart part)
    {
        var weights = renderer.BlendShapeWeights;
        if (!weights.AsSpan().ContainsAnyExcept(0))
            return mesh.Vertices;

        Grow(ref shaped, mesh.VertexCount);
        foreach (var vertex in part.Vertices)
            shaped[vertex] = mesh.Vertices[vertex];

        for (var index = 0; index < Math.Min(weights.Length, mesh.BlendShapes.Count); index++)
        {
            var shape = mesh.BlendShapes[index];
            for (var frame = 0; weights[index] != 0 && frame < shape.Frames.Count; frame++)
            {
                var (deltas, share) = (shape.Frames[frame].DeltaVertices, shape.ShareOf(frame, weights[index]));
                foreach (var vertex in deltas.Length > 0 ? part.Vertices : [])
                    shaped[vertex] += deltas[vertex] * share;
            }
        }

        return shaped;
    }

    private void Skin(GpuMesh mesh, Vector3[] positions, MeshPart part, ReadOnlySpan<Vector4> rows, Vector3 eye)
    {
        var (weights, boneRows, _) = mesh.Detail.Skin;
        var normals = mesh.Normals;
        foreach (var vertex in part.Vertices)
        {
            Vector4 x = default, y = default, z = default;
            for (var slot = 0; slot < BoneWeight.Slots; slot++)
            {
                var weight = weights[vertex][slot];
                if (weight == 0)
                    continue;

                var matrix = rows.Slice(boneRows[4 * vertex + slot], PoseBuffer.RowsOfAMatrix);
                x += matrix[0] * weight;
                y += matrix[1] * weight;
                z += matrix[2] * weight;
            }

            var toWorld = Matrix4x4.Transpose(Matrix4x4.Create(x, y, z, Vector4.UnitW));
            var way = eye - Vector3.Transform(positions[vertex], toWorld);
            var normal = Vector3.TransformNormal(normals[vertex], toWorld);
            var lengths = MathF.Sqrt(way.LengthSquared() * normal.LengthSquared());
            toEye[vertex] = new Vector4(way, lengths > 0 ? Vector3.Dot(way, normal) / lengths : 0);
        }
    }

    private void Pick(int[] indices, float handedness)
    {
        frontCount = 0;
        backCount = 0;
        for (var first = 0; first < indices.Length; first += 3)
        {
            var corners = indices.AsSpan(first, 3);
            var (a, b, c) = (toEye[corners[0]], toEye[corners[1]], toEye[corners[2]]);
            var isFront = handedness * Vector3.Dot(Vector3.Cross((b - a).AsVector3(), (c - a).AsVector3()), a.AsVector3()) > 0;
            if (isFront)
                Append(front, ref frontCount, corners);

            if (!isFront || a.W < NearlyEdgeOn || b.W < NearlyEdgeOn || c.W < NearlyEdgeOn)
                Append(back, ref backCount, corners);
        }

        static void Append(int[] list, ref int count, ReadOnlySpan<int> corners)
        {
            list[count++] = corners[0];
            list[count++] = corners[1];
            list[count++] = corners[2];
        }
    }
}
