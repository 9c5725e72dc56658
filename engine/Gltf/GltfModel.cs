namespace Kelvo.Engine.Gltf;

/// <summary>The nodes, meshes and skins of a glTF file in our space. Every index is the file's own; −1 stands for none.</summary>
public sealed record GltfModel(GltfNode[] Nodes, GltfMesh[] Meshes, GltfSkin[] Skins);

/// <summary>A node with its pose in its parent's space.</summary>
public sealed record GltfNode(string Name, int Parent, Vector3 Position, Quaternion Rotation, Vector3 Scale, int Mesh, int Skin);

/// <summary>The node and the bind pose of each bone index.</summary>
public sealed record GltfSkin(int[] Joints, Matrix4x4[] Bindposes);
