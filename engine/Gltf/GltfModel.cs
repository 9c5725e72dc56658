namespace Kelvo.Engine.Gltf;

/// <summary>What a glTF file holds, as plain data in our space. Every index is the file's own; −1 stands for none.</summary>
public sealed record GltfModel(GltfNode[] Nodes, GltfMesh[] Meshes, GltfSkin[] Skins)
{
    public GltfMaterial[] Materials { get; init; } = [];

    public GltfTexture[] Textures { get; init; } = [];

    public GltfImage[] Images { get; init; } = [];

    /// <summary>The indices of all nodes, each after its parent and its elder siblings.</summary>
    public int[] TreeOrder { get; init; } = [.. Enumerable.Range(0, Nodes.Length)];
}

/// <summary>A node with its pose in its parent's space.</summary>
public sealed record GltfNode(string Name, int Parent, Vector3 Position, Quaternion Rotation, Vector3 Scale, int Mesh, int Skin);

/// <summary>The node and the bind pose of each bone index.</summary>
public sealed record GltfSkin(int[] Joints, Matrix4x4[] Bindposes);
