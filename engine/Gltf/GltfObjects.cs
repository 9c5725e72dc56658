/*
 * Builds scene objects, meshes, materials and textures from the plain records of a glTF model. The
 * methods do not call for one another's results: the caller resolves the file's indices, passing a
 * material its texture and a mesh its skin, and puts renderers on the nodes. Arrays keep the
 * file's order, so an index from the model also fits what is made here.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Gltf;

/// <summary>Makes engine objects of a glTF file's plain data, for avatars and scenery alike.</summary>
internal static class GltfObjects
{
    public static SceneObject[] AddNodes(GltfModel model, SceneObject root)
    {
        // Human bones are found by name and renderers by path, so a name must be unique and must not look like a path.
        var names = Unique(model.Nodes.Select(node => node.Name.Replace('/', '_')));
        var nodes = new SceneObject[model.Nodes.Length];
        // Tree order puts parents before children, so the parent's object exists when a child asks
        // for it. The result is still filled by the file's index, and nodes without a parent go
        // under the given root.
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

    /// <summary>
    /// Without a skin the mesh is rigid: bone weights from the file are dropped along with the bind
    /// poses. Submeshes keep their order, by which GltfScene lines up the renderer's materials.
    /// </summary>
    public static GpuMesh CreateMesh(GltfMesh source, GltfSkin? skin)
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

    /// <summary>
    /// The shader follows the isUnlit argument and not the source's own flag, so the caller has the
    /// last word. An opaque material keeps the shader's defaults for blending, depth and queue.
    /// </summary>
    public static RenderMaterial CreateMaterial(GltfMaterial source, bool isUnlit, Texture2D? texture)
    {
        var material = new RenderMaterial(isUnlit ? Shader.UnlitName : Shader.LitName) { Name = source.Name };
        material.SetColor("_Color", source.Color);
        material.SetTexture(Shader.MainTexture, texture);
        Place(material, Shader.MainTexture, source.TextureOffset, source.TextureScale);
        material.SetFloat("_CullMode", (int)(source.IsDoubleSided ? CullMode.Off : CullMode.Back));
        if (source.Alpha == GltfAlpha.Mask)
        {
            material.SetKeyword("_ALPHATEST_ON", true);
            material.SetFloat("_Cutoff", source.Cutoff);
            material.RenderQueue = RenderQueues.Cutout;
        }
        else if (source.Alpha == GltfAlpha.Blend)
        {
            Blend(material, BlendFactor.OneMinusSrcAlpha, RenderQueues.Transparent);
        }

        return material;
    }

    /// <summary>
    /// The source is weighted by its alpha and the destination factor decides what stays behind it.
    /// At alpha 0.25, OneMinusSrcAlpha keeps three quarters of the background, while One keeps it
    /// all and adds light. Depth is not written, so these surfaces do not hide what is drawn later.
    /// A second call replaces the first, as GltfScene does for added materials.
    /// </summary>
    public static void Blend(RenderMaterial material, BlendFactor destination, int queue)
    {
        material.SetFloat("_SrcBlend", (int)BlendFactor.SrcAlpha);
        material.SetFloat("_DstBlend", (int)destination);
        material.SetFloat("_ZWrite", 0);
        material.RenderQueue = queue;
    }

    public static void Place(RenderMaterial material, string texture, Vector2 offset, Vector2 scale)
    {
        material.SetTextureOffset(texture, offset);
        material.SetTextureScale(texture, scale);
    }

    /// <summary>The picture's pixels become the texture's own.</summary>
    public static Texture2D CreateTexture(GltfTexture source, string name, Picture picture)
    {
        var texture = new Texture2D(picture.Width, picture.Height, hasMipmaps: source.HasMipmaps)
        {
            Name = name,
            Filter = source.Filter,
            Wrap = source.Wrap,
        };
        // A picture can therefore serve one texture only; GltfScene decodes the image again for
        // each.
        texture.AdoptPixels(picture.Pixels);
        return texture;
    }

    /// <summary>A name that is empty, or was met before, has its index added.</summary>
    private static string[] Unique(IEnumerable<string> names)
    {
        // The empty name counts as taken from the start, so it always gets a suffix. The names
        // "a", "a" and "" become "a", "a_1" and "_2". The loop repeats while the new name is taken
        // too: after "a_2" and "a", another "a" ends as "a_2_2".
        var taken = new HashSet<string> { "" };
        return [.. names.Select((name, index) =>
        {
            while (!taken.Add(name))
                name += $"_{index}";

            return name;
        })];
    }
}
