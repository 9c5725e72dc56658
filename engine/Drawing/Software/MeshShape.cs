namespace Kelvo.Engine.Drawing.Software;

/// <summary>What simplifying needs of a mesh. It holds the arrays, not the mesh, so that another thread may work on it.</summary>
internal sealed class MeshShape(GpuMesh mesh)
{
    /// <summary>The distance, in metres, that a normal which is off by one radian counts for.</summary>
    private const float NormalReach = 0.008f;

    /// <summary>How far a vertex typically lies from the joint that bends it, in metres.</summary>
    private const float JointReach = 0.02f;

    private readonly Vector3[] normals = mesh.Normals;
    private readonly Vector2[] uv = mesh.Uv;
    private readonly Color[] colors = mesh.Colors;
    private readonly BoneWeight[] skin = mesh.BoneWeights;
    private readonly Vector3[][] shapeDeltas =
        [.. mesh.BlendShapes.SelectMany(shape => shape.Frames).Select(frame => frame.DeltaVertices).Where(all => all.Length > 0)];

    public Vector3[] Positions { get; } = mesh.Vertices;

    public int[][] Triangles { get; } = [.. mesh.Submeshes.Select(submesh => submesh.Indices)];

    /// <summary>
    /// How wrong the surface looks at a vertex when the triangle of <paramref name="corners"/> stands in for it, in metres:
    /// the largest of what its texture slips, its shading and colour turn, and its bones and blend shapes would have moved.
    /// </summary>
    /// <param name="shares">The vertex's barycentric place in that triangle.</param>
    public float ErrorAt(int vertex, ReadOnlySpan<int> corners, Vector3 shares)
    {
        // This counts twice, since both a sock and the skin that lies a few millimetres under it may be off.
        var error = 2 * (Mix(Positions, corners, shares) - Positions[vertex]).Length();
        if (uv.Length > 0)
            error = MathF.Max(error, TextureSlip(vertex, corners, shares));

        if (normals.Length > 0 && MathUtil.Normalize(Mix(normals, corners, shares)) is var normal)
            error = MathF.Max(error, NormalReach * Vector3.Distance(normal, normals[vertex]));

        foreach (var deltas in shapeDeltas)
            error = MathF.Max(error, 2 * (Mix(deltas, corners, shares) - deltas[vertex]).Length());

        var bending = 0f;
        var tint = Vector4.Zero;
        for (var i = 0; i < 3; i++)
        {
            var reach = JointReach + Vector3.Distance(Positions[vertex], Positions[corners[i]]);
            bending += skin.Length > 0 ? MathF.Abs(shares[i]) * Unlikeness(skin[vertex], skin[corners[i]]) * reach / 4 : 0;
            tint += colors.Length > 0 ? shares[i] * (colors[corners[i]].ToVector() - colors[vertex].ToVector()) : Vector4.Zero;
        }

        return MathF.Max(error, MathF.Max(bending, 4 * NormalReach * tint.Length()));
    }

    private static Vector3 Mix(Vector3[] values, ReadOnlySpan<int> corners, Vector3 shares) =>
        values[corners[0]] * shares.X + values[corners[1]] * shares.Y + values[corners[2]] * shares.Z;

    /// <summary>0 for vertices that follow the same bones alike, 1 for those that share none.</summary>
    private static float Unlikeness(BoneWeight a, BoneWeight b)
    {
        var unshared = 0f;
        for (var slot = 0; slot < BoneWeight.Slots && a != b; slot++)
        {
            var (bone, weight) = a[slot];
            for (var other = 0; other < BoneWeight.Slots && weight > 0; other++)
                weight -= b[other].Bone == bone ? b[other].Weight : 0;

            unshared += MathF.Max(weight, 0);
        }

        return unshared;
    }

    private float TextureSlip(int vertex, ReadOnlySpan<int> corners, Vector3 shares)
    {
        var (a, b, c) = (corners[0], corners[1], corners[2]);
        var slip = Vector2.Distance(uv[a] * shares.X + uv[b] * shares.Y + uv[c] * shares.Z, uv[vertex]);
        var inTexture = Vector2.Distance(uv[a], uv[b]) + Vector2.Distance(uv[a], uv[c]);
        var inSpace = Vector3.Distance(Positions[a], Positions[b]) + Vector3.Distance(Positions[a], Positions[c]);
        return slip > 1e-6f ? slip * inSpace / inTexture : 0;
    }
}
