/*
 * Turns render materials into the file's material and texture lists. `Add` is the entry: it
 * describes a material once in plain glTF terms and once as VRM properties, and both descriptions
 * register their textures through `AddTexture`. The returned numbers are positions in the lists,
 * so entries must not be removed or reordered afterwards.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// Collects the materials and textures of a file, each once. A toon material also gets a plain one for glTF viewers.
/// </summary>
internal sealed class MaterialExporter
{
    private const string MainTexture = "_MainTex";

    /// <summary>
    /// Holds materials and textures together; a value is a position in `Materials` or in
    /// `Textures`, depending on what the key is.
    /// </summary>
    private readonly Dictionary<EngineObject, int> indices = [];

    public List<GltfMaterial> Materials { get; } = [];

    /// <summary>
    /// Parallel to `Materials`: the entry at an index describes the same material, which is how
    /// `VrmContent.PropertiesOf` looks it up first.
    /// </summary>
    public List<VrmMaterial> Properties { get; } = [];

    /// <summary>
    /// A texture is named after the material and property that first used it, such as
    /// "Hair_MainTex" for a material called "Hair".
    /// </summary>
    public List<(string Name, GpuTexture Texture)> Textures { get; } = [];

    /// <returns>The material's index in the file.</returns>
    public int Add(RenderMaterial material)
    {
        // The index is reserved before the entry exists. That holds because nothing between here
        // and `Materials.Add` adds another material.
        if (!indices.TryAdd(material, Materials.Count))
            return indices[material];

        // Comes before the VRM entry, which takes its render type from the alpha mode found here.
        var plain = Plain(material);
        Materials.Add(plain);
        Properties.Add(material.Shader.Name == Shader.ToonName
            ? Toon(material, plain.Alpha)
            : new VrmMaterial { Name = material.Name, RenderQueue = material.RenderQueue });
        return Materials.Count - 1;
    }

    /// <summary>
    /// Gives the texture's index, or −1 for an empty slot. Later uses of the same texture get the
    /// first index back.
    /// </summary>
    private int AddTexture(RenderMaterial material, string property)
    {
        if (material.GetTexture(property) is not { } texture)
            return -1;

        if (indices.TryAdd(texture, Textures.Count))
            Textures.Add((material.Name + property, texture));

        return indices[texture];
    }

    /// <summary>
    /// The cutout keyword is tested before the blend factor, so a material with both is written as
    /// Mask. Without the keyword, any destination factor other than Zero means Blend.
    /// </summary>
    private GltfMaterial Plain(RenderMaterial material) => new(material.Name)
    {
        Color = material.HasProperty("_Color") ? material.GetColor("_Color") : Color.White,
        Texture = AddTexture(material, MainTexture),
        TextureOffset = material.GetTextureOffset(MainTexture),
        TextureScale = material.GetTextureScale(MainTexture),
        Alpha = material.HasKeyword("_ALPHATEST_ON") ? GltfAlpha.Mask
            : (BlendFactor)material.GetFloat("_DstBlend") != BlendFactor.Zero ? GltfAlpha.Blend
            : GltfAlpha.Opaque,
        Cutoff = material.GetFloat("_Cutoff"),
        IsDoubleSided = (CullMode)material.GetFloat("_CullMode") == CullMode.Off,
        IsUnlit = material.Shader.Name != Shader.LitName,
    };

    /// <summary>Defaults are written too: those of another program's shader may differ.</summary>
    private VrmMaterial Toon(RenderMaterial material, GltfAlpha alpha)
    {
        var type = alpha switch { GltfAlpha.Mask => "TransparentCutout", GltfAlpha.Blend => "Transparent", _ => "Opaque" };
        var toon = new VrmMaterial
        {
            Name = material.Name,
            Shader = Shader.ToonName,
            RenderQueue = material.RenderQueue,
            KeywordMap = material.Keywords.Distinct().ToDictionary(keyword => keyword, _ => true),
            TagMap = { ["RenderType"] = type },
        };
        // Goes through what the shader declares, not what the material has set, so that defaults
        // are included.
        foreach (var (name, kind, _) in material.Shader.Properties)
        {
            switch (kind)
            {
                case ShaderPropertyKind.Float:
                    toon.FloatProperties[name] = material.GetFloat(name);
                    break;
                case ShaderPropertyKind.Color or ShaderPropertyKind.Vector:
                    var value = material.GetVector(name);
                    toon.VectorProperties[name] = [value.X, value.Y, value.Z, value.W];
                    break;
                case ShaderPropertyKind.Texture:
                    // A texture's placement shares the vector table under the texture's own name,
                    // as offset then scale: an unmoved, unscaled one gives [0, 0, 1, 1].
                    // `MaterialImporter.Toon` reads the four numbers in this order. They are
                    // written even when the slot is empty.
                    var (offset, scale) = (material.GetTextureOffset(name), material.GetTextureScale(name));
                    toon.VectorProperties[name] = [offset.X, offset.Y, scale.X, scale.Y];
                    if (AddTexture(material, name) is >= 0 and var texture)
                        toon.TextureProperties[name] = texture;

                    break;
            }
        }

        return toon;
    }
}
