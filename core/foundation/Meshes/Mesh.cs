using Kelvo.Engine;

namespace KelvoCore.Common.Types;

/// <summary>
/// The geometry of a part, apart from the GPU. Each vertex channel has one entry a vertex, or none.
/// Meshes may share arrays, so nobody writes into one that they did not make.
/// </summary>
public sealed class Mesh
{
    public Vector3[] Vertices { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];
    public Vector4[] Tangents { get; set; } = [];
    public Color[] Colors { get; set; } = [];
    public Vector2[] UV { get; set; } = [];
    public Vector2[] UV2 { get; set; } = [];
    public Vector2[] UV3 { get; set; } = [];
    public Vector2[] UV4 { get; set; } = [];
    public Vector2[] UV5 { get; set; } = [];
    public Vector2[] UV6 { get; set; } = [];
    public Vector2[] UV7 { get; set; } = [];
    public Vector2[] UV8 { get; set; } = [];
    public BoneWeight[] BoneWeights { get; set; } = [];
    public BlendShape[] BlendShapes { get; set; } = [];

    /// <summary>One for each material slot, in slot order.</summary>
    public Submesh[] Submeshes { get; set; } = [];

    /// <summary>The bone ids that the indices of <see cref="BoneWeights"/> stand for.</summary>
    public string[] BoneNames { get; set; } = [];

    /// <summary>For each of <see cref="BoneNames"/>, its world-to-local matrix in the pose of the vertices.</summary>
    public Matrix4x4[] Bindposes { get; set; } = [];

    public Bounds Bounds { get; set; }

    /// <summary>Makes smooth normals in which every triangle counts the same, whatever its area.</summary>
    public void RecalculateNormals()
    {
        var normals = new Vector3[Vertices.Length];
        foreach (var indices in Submeshes.Select(submesh => submesh.Indices))
        {
            for (var i = 0; i < indices.Length; i += 3)
            {
                var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
                var face = MathUtil.Normalize(Vector3.Cross(Vertices[b] - Vertices[a], Vertices[c] - Vertices[a]));
                normals[a] += face;
                normals[b] += face;
                normals[c] += face;
            }
        }

        foreach (ref var normal in normals.AsSpan())
            normal = MathUtil.Normalize(normal);

        Normals = normals;
    }

    /// <summary>Another mesh over the very same arrays.</summary>
    internal Mesh CloneShallow() => (Mesh)MemberwiseClone();
}
