using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;

namespace Kelvo.Engine.Vrm;

/// <summary>Makes the materials and textures of a decoded file, each once and only when a mesh asks for it.</summary>
internal sealed class MaterialImporter(VrmContent content, ModelResources resources)
{
    private readonly Dictionary<int, RenderMaterial> materials = [];
    private readonly Dictionary<GltfTexture, Texture2D> textures = [];

    /// <param name="index">−1 for the standard's default material.</param>
    public RenderMaterial Get(int index) =>
        materials.TryGetValue(index, out var known) ? known : materials[index] = resources.Own(Create(index));

    private RenderMaterial Create(int index)
    {
        if (index < 0)
            return new RenderMaterial(Shader.LitName);

        var (plain, properties) = (content.Model.Materials[index], content.PropertiesOf(index));
        if (properties?.Shader == Shader.ToonName)
            return Toon(plain.Name, properties);

        // Early files name unlit shaders of their own, whose settings the glTF material repeats.
        return Plain(plain, plain.IsUnlit || properties?.Shader.StartsWith("VRM/Unlit", StringComparison.Ordinal) == true);
    }

    /// <summary>
    /// Only values that the shader knows are taken. Keywords become program text, so they are derived, never read.
    /// </summary>
    private RenderMaterial Toon(string materialName, VrmMaterial source)
    {
        var material = new RenderMaterial(Shader.ToonName) { Name = materialName, RenderQueue = source.RenderQueue };
        foreach (var (name, kind, _) in material.Shader.Properties)
        {
            if (kind == ShaderPropertyKind.Float && source.FloatProperties.TryGetValue(name, out var number))
                material.SetFloat(name, number);

            if (kind == ShaderPropertyKind.Texture && source.TextureProperties.TryGetValue(name, out var texture))
                material.SetTexture(name, Texture(texture));

            if (source.VectorProperties.GetValueOrDefault(name) is not [var x, var y, var z, var w])
                continue;

            if (kind == ShaderPropertyKind.Texture)
                Place(material, name, new Vector2(x, y), new Vector2(z, w));
            else
                material.SetVector(name, new Vector4(x, y, z, w));
        }

        ToonMaterial.Validate(material, isBlendModeChangedByUser: source.RenderQueue < 0);
        return material;
    }

    private RenderMaterial Plain(GltfMaterial source, bool isUnlit)
    {
        var material = new RenderMaterial(isUnlit ? Shader.UnlitName : Shader.LitName) { Name = source.Name };
        material.SetColor("_Color", source.Color);
        material.SetTexture("_MainTex", Texture(source.Texture));
        Place(material, "_MainTex", source.TextureOffset, source.TextureScale);
        material.SetFloat("_CullMode", (int)(source.IsDoubleSided ? CullMode.Off : CullMode.Back));
        if (source.Alpha == GltfAlpha.Mask)
        {
            material.SetKeyword("_ALPHATEST_ON", true);
            material.SetFloat("_Cutoff", source.Cutoff);
            material.RenderQueue = RenderQueues.Cutout;
        }
        else if (source.Alpha == GltfAlpha.Blend)
        {
            material.SetFloat("_SrcBlend", (int)BlendFactor.SrcAlpha);
            material.SetFloat("_DstBlend", (int)BlendFactor.OneMinusSrcAlpha);
            material.SetFloat("_ZWrite", 0);
            material.RenderQueue = RenderQueues.Transparent;
        }

        return material;
    }

    private static void Place(RenderMaterial material, string texture, Vector2 offset, Vector2 scale)
    {
        material.SetTextureOffset(texture, offset);
        material.SetTextureScale(texture, scale);
    }

    private Texture2D? Texture(int index)
    {
        if (content.TextureAt(index) is not { } source)
            return null;

        if (textures.TryGetValue(source, out var known))
            return known;

        var picture = content.Pictures[source.Image];
        var texture = textures[source] =
            resources.Own(new Texture2D(picture.Width, picture.Height, hasMipmaps: source.HasMipmaps));
        texture.AdoptPixels(picture.Pixels);
        texture.Name = content.Model.Images[source.Image].Name;
        texture.Filter = source.Filter;
        texture.Wrap = source.Wrap;
        texture.MakeUnreadable();
        return texture;
    }
}
