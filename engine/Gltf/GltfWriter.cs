using SharpGLTF.Schema2;
using SharpGLTF.Transforms;
using SharpGLTF.Validation;

namespace Kelvo.Engine.Gltf;

/// <summary>Writes plain arrays as a binary glTF file in which everything keeps its index. Any thread may use it.</summary>
internal static class GltfWriter
{
    /// <param name="model">Its nodes stand after their parents, and no two of its textures are equal.</param>
    /// <param name="extension">Goes into the root of the file.</param>
    public static byte[] Write<T>(GltfModel model, GltfSpace space, string generator, T extension) where T : ExtensionBase
    {
        var root = ModelRoot.CreateModel();
        root.Asset.Generator = generator;
        root.SetExtension(extension);
        Array.ForEach(model.Images, image => GltfMaterials.Add(root, image));
        Array.ForEach(model.Textures, texture => GltfMaterials.Add(root, texture));
        Array.ForEach(model.Materials, material => GltfMaterials.Add(root, material));
        Array.ForEach(model.Meshes, mesh => new GltfMeshWriter(root, mesh, space).Write());
        AddNodes(root, model, space);
        return [.. root.WriteGLB(new WriteSettings { Validation = ValidationMode.Skip })];
    }

    private static void AddNodes(ModelRoot root, GltfModel model, GltfSpace space)
    {
        var scene = root.DefaultScene = root.UseScene(0);
        var nodes = root.LogicalNodes;
        foreach (var source in model.Nodes)
        {
            var node = source.Parent < 0 ? scene.CreateNode(source.Name) : nodes[source.Parent].CreateNode(source.Name);
            node.LocalTransform = new AffineTransform(source.Scale, space.Mirror(source.Rotation), space.Mirror(source.Position));
        }

        foreach (var (joints, bindposes) in model.Skins)
            root.CreateSkin().BindJoints([.. joints.Zip(bindposes, (joint, bindpose) => (nodes[joint], space.Mirror(bindpose)))]);

        foreach (var (source, node) in model.Nodes.Zip(nodes))
        {
            if (source.Mesh >= 0)
                node.Mesh = root.LogicalMeshes[source.Mesh];

            if (source.Skin >= 0)
                node.Skin = root.LogicalSkins[source.Skin];
        }
    }
}
