using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Gltf;

/// <summary>
/// Turns a GLB file of rigid scenery into an object tree that a bundle can keep. Its meshes, materials and textures go
/// with the first <see cref="Files.UnusedAssets.Unload"/> after the tree and its copies have gone.
/// </summary>
public static class GltfScene
{
    /// <summary>
    /// We add stored colours where the art adds linear light; on a ground of middling brightness this makes up for it.
    /// </summary>
    private const float AddedShare = 0.6f;

    /// <param name="addedMaterials">The names of the materials that are light: added to the picture, after all else.</param>
    /// <exception cref="InvalidDataException">The file is damaged; nothing is left in the scene.</exception>
    public static SceneObject Read(string name, byte[] glb, params string[] addedMaterials)
    {
        var model = GltfReader.Read(glb, GltfSpace.FacingPlusZ);
        var textures = Array.ConvertAll(model.Textures, texture => texture.Image < 0 ? null : CreateTexture(texture, model));
        var materials = Array.ConvertAll(model.Materials, material =>
            GltfObjects.CreateMaterial(material, material.IsUnlit, textures.ElementAtOrDefault(material.Texture)));
        foreach (var material in materials.Where(material => addedMaterials.Contains(material.Name)))
            MakeAdded(material);

        var meshes = Array.ConvertAll(model.Meshes, mesh => GltfObjects.CreateMesh(mesh, skin: null));
        var standard = new RenderMaterial(Shader.LitName);
        var root = new SceneObject(name);
        foreach (var (node, owner) in model.Nodes.Zip(GltfObjects.AddNodes(model, root)).Where(pair => pair.First.Mesh >= 0))
        {
            owner.AddComponent(new MeshRenderer
            {
                Mesh = meshes[node.Mesh],
                Materials = Array.ConvertAll(
                    model.Meshes[node.Mesh].Submeshes, submesh => materials.ElementAtOrDefault(submesh.Material) ?? standard),
            });
        }

        Files.UnusedAssets.Release([.. meshes, .. materials, standard, .. textures.OfType<Texture2D>()]);
        return root;
    }

    private static Texture2D CreateTexture(GltfTexture source, GltfModel model)
    {
        var image = model.Images[source.Image];
        var texture = GltfObjects.CreateTexture(source, image.Name, Picture.Decode(image.File.Span));
        texture.ImageFile = image.File.ToArray();
        return texture;
    }

    private static void MakeAdded(RenderMaterial material)
    {
        material.SetColor("_Color", material.GetColor("_Color") * new Color(1, 1, 1, AddedShare));
        GltfObjects.Blend(material, BlendFactor.One, RenderQueues.Transparent + 1);
    }
}
