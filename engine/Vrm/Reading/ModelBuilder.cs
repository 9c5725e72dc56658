using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>Makes the objects and renderers of a decoded file.</summary>
internal static class ModelBuilder
{
    private const string RootName = "VRM";
    private const int NoMesh = -1;

    public static SceneObject Build(VrmContent content)
    {
        var root = new SceneObject(RootName);
        try
        {
            var (model, resources) = (content.Model, root.AddComponent<ModelResources>());
            var nodes = AddNodes(model, root);
            var materials = new MaterialImporter(content, resources);
            var firstRenderers = new SkinnedRenderer?[model.Meshes.Length];

            // No camera of ours looks out of an avatar's head.
            var unseen = content.Extension.FirstPerson.MeshAnnotations
                .Where(note => note.FirstPersonFlag == "FirstPersonOnly").Select(note => note.Mesh).Append(NoMesh).ToHashSet();
            foreach (var (node, owner) in model.Nodes.Zip(nodes).Where(pair => !unseen.Contains(pair.First.Mesh)))
            {
                var (mesh, skin) = (model.Meshes[node.Mesh], model.Skins.ElementAtOrDefault(node.Skin));
                var renderer = owner.AddComponent(new SkinnedRenderer
                {
                    Enabled = false,
                    Mesh = resources.Own(CreateMesh(mesh, skin)),
                    Bones = Array.ConvertAll(skin?.Joints ?? [], joint => nodes[joint]),
                    Materials = Array.ConvertAll(mesh.Submeshes, submesh => materials.Get(submesh.Material)),
                    BlendShapeWeights = Array.ConvertAll(mesh.MorphTargets, target => 100 * MathUtil.Clamp01(target.Weight)),
                });
                firstRenderers[node.Mesh] ??= renderer;
            }

            ModelCheck.Run(root);
            new AvatarComponents(content.Extension, root, nodes, firstRenderers).Add(resources);
            return root;
        }
        catch
        {
            root.DestroyNow();
            throw;
        }
    }

    private static SceneObject[] AddNodes(GltfModel model, SceneObject root)
    {
        // Human bones are found by name and renderers by path, so a name must be unique and must not look like a path.
        var names = Unique(model.Nodes.Select(node => node.Name.Replace('/', '_')));
        var nodes = new SceneObject[model.Nodes.Length];
        foreach (var index in model.TreeOrder)
        {
            var node = model.Nodes[index];
            var local = (nodes[index] = new SceneObject(names[index], node.Parent >= 0 ? nodes[node.Parent] : root)).Transform;
            local.LocalPosition = node.Position;
            local.LocalRotation = node.Rotation;
            local.LocalScale = node.Scale;
        }

        return nodes;
    }

    private static GpuMesh CreateMesh(GltfMesh source, GltfSkin? skin)
    {
        var mesh = new GpuMesh(source.Name)
        {
            Vertices = source.Positions,
            Normals = source.Normals,
            Uv = source.UV,
            Colors = source.Colors,
            BoneWeights = skin is null ? [] : source.BoneWeights,
            BindPoses = skin?.Bindposes ?? [],
        };
        foreach (var (index, submesh) in source.Submeshes.Index())
            mesh.SetSubmesh(index, submesh.Indices);

        // Targets of one name would become frames of one shape, and all later indices would shift.
        foreach (var (target, name) in source.MorphTargets.Zip(Unique(source.MorphTargets.Select(target => target.Name))))
            mesh.AddBlendShapeFrame(name, 100, target.Positions, target.Normals);

        return mesh;
    }

    /// <summary>A name that is empty, or was met before, has its index added.</summary>
    private static string[] Unique(IEnumerable<string> names)
    {
        var taken = new HashSet<string> { "" };
        return [.. names.Select((name, index) =>
        {
            while (!taken.Add(name))
                name += $"_{index}";

            return name;
        })];
    }
}
