/*
 * Builds the scene tree of a decoded file under one new root. Nodes come first, because bones
 * refer to their objects by index. Each node that shows a mesh then gets a hidden renderer, the
 * finished tree is measured by `ModelCheck`, and the avatar components are added last. Meshes and
 * materials are handed to the root's `ModelResources`.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>Makes the objects and renderers of a decoded file.</summary>
internal static class ModelBuilder
{
    private const string RootName = "VRM";
    private const int NoMesh = -1;

    public static SceneObject Build(VrmContent content, ModelLimits limits)
    {
        var root = new SceneObject(RootName);
        try
        {
            var model = content.Model;
            var resources = root.AddComponent<ModelResources>();
            var nodes = GltfObjects.AddNodes(model, root);
            var materials = new MaterialImporter(content, resources);
            // Indexed by mesh, not by node; a slot stays null when no remaining node shows that
            // mesh.
            var firstRenderers = new SkinnedRenderer?[model.Meshes.Length];

            // No camera of ours looks out of an avatar's head.
            var unseen = content.Extension.FirstPerson.MeshAnnotations
                .Where(note => note.FirstPersonFlag == "FirstPersonOnly").Select(note => note.Mesh).Append(NoMesh).ToHashSet();
            // `NoMesh` is in the set too, so nodes without a mesh drop out here and the index
            // below is never −1.
            foreach (var (node, owner) in model.Nodes.Zip(nodes).Where(pair => !unseen.Contains(pair.First.Mesh)))
            {
                var mesh = model.Meshes[node.Mesh];
                var skin = model.Skins.ElementAtOrDefault(node.Skin);
                // Stays disabled until `VrmImporter.ShowMeshes`. Morph weights are clamped and go
                // from the file's 0–1 to 0–100: 0.25 becomes 25, and 1.5 becomes 100.
                var renderer = owner.AddComponent(new SkinnedRenderer
                {
                    Enabled = false,
                    Mesh = resources.Own(GltfObjects.CreateMesh(mesh, skin)),
                    Bones = Array.ConvertAll(skin?.Joints ?? [], joint => nodes[joint]),
                    Materials = Array.ConvertAll(mesh.Submeshes, submesh => materials.Get(submesh.Material)),
                    BlendShapeWeights = Array.ConvertAll(mesh.MorphTargets, target => 100 * MathUtil.Clamp01(target.Weight)),
                });
                firstRenderers[node.Mesh] ??= renderer;
            }

            // Needs the renderers in place, since it measures their posed vertices and counts
            // their materials.
            ModelCheck.Run(root, limits);
            new AvatarComponents(content.Extension, root, nodes, firstRenderers).Add(resources);
            return root;
        }
        catch
        {
            // The caller never receives the root when a step throws, so it must be destroyed here
            // or the half-built model would stay.
            root.DestroyNow();
            throw;
        }
    }
}
