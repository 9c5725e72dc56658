using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;

namespace Kelvo.Engine.Vrm;

/// <summary>Makes the materials and textures of a decoded file, each once and only when a mesh asks for it.</summary>
internal sealed class MaterialImporter(VrmContent content, ModelResources resources)
{
    private readonly Dictionary<int, RenderMaterial> materials = [];

    /// <param name="index">−1 for the standard's default material.</param>
    public RenderMaterial Get(int index) =>
        materials.TryGetValue(index, out var known) ? known : materials[index] = resources.Own(Create(index));

    private RenderMaterial Create(int index)
    {
        if (index < 0)
            return new RenderMaterial(Shader.LitName);

        var plain = content.Model.Materials[index];
        var properties = content.PropertiesOf(index);
        if (properties?.Shader == Shader.ToonName)
            return Toon(plain.Name, properties);

        // Early files name unlit shaders of their own, whose settings the glTF material repeats.
        var isUnlit = plain.IsUnlit || properties?.Shader.StartsWith("VRM/Unlit", StringComparison.Ordinal) == true;
        return GltfObjects.CreateMaterial(plain, isUnlit, Texture(plain.Texture));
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
                GltfObjects.Place(material, name, new Vector2(x, y), new Vector2(z, w));
            else
                material.SetVector(name, new Vector4(x, y, z, w));
        }

        ToonMaterial.Validate(material, isBlendModeChangedByUser: source.RenderQueue < 0);
        return material;
    }

    private Texture2D? Texture(int index)
    {
        if (content.TextureAt(index) is not { } source)
            return null;

        var (digest, picture) = content.Pictures[source.Image];
        return resources.Hold(new SharedTextures.Key(digest, source.Filter, source.Wrap, source.HasMipmaps), () =>
        {
            var texture = GltfObjects.CreateTexture(source, content.Model.Images[source.Image].Name, picture);
            texture.MakeUnreadable();
            return texture;
        });
    }
}
