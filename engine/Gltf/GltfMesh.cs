namespace Kelvo.Engine.Gltf;

/// <summary>One set of vertices for all primitives of a mesh. A channel has one value a vertex, or is empty.</summary>
public sealed record GltfMesh(
    string Name,
    Vector3[] Positions,
    Vector3[] Normals,
    Vector4[] Tangents,
    Vector2[] UV,
    BoneWeight[] BoneWeights,
    GltfSubmesh[] Submeshes,
    GltfMorphTarget[] MorphTargets)
{
    /// <summary>The vertex colours as the screen gets them, not linear.</summary>
    public Color[] Colors { get; init; } = [];
}

/// <summary>The triangles of one primitive, and its material's index (−1 for none) and name.</summary>
public sealed record GltfSubmesh(int Material, string MaterialName, int[] Indices);

/// <summary>What a morph target adds to each vertex at full weight; its normals are empty where the file has none.</summary>
/// <param name="Weight">How far it is applied to begin with, from 0 to 1.</param>
public sealed record GltfMorphTarget(string Name, Vector3[] Positions, Vector3[] Normals, float Weight = 0);
