/*
 * Ties a catalogue material to the choices made for its parameters. CreateWithAssetId gives each
 * parameter of the asset a slot and connects the texture slots to elements in Common or to global
 * resource keys. Only the slots, the other overrides and the asset's identity are saved, so after
 * FromProtobuf the object is incomplete until RestoreAssets fetches the asset again. Slots refer
 * to constants and textures by id, which is why a material can be cloned or saved without touching
 * them.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>
/// A material asset as the character wears it: for each parameter, an override says where its value comes from.
/// </summary>
public sealed class Material : AssetElement, IProtobufConvertibleObject<Pb.Specifics.Material>
{
    /// <summary>
    /// Keyed by parameter name. Creation makes a slot for each parameter of the asset, even where
    /// nothing is overridden yet.
    /// </summary>
    private OrderedDictionary<string, ParameterOverride> colors = [];
    private OrderedDictionary<string, ParameterOverride> floats = [];
    private OrderedDictionary<string, ParameterOverride> matrices = [];
    private OrderedDictionary<string, TextureParameterOverride> textures = [];
    private OrderedDictionary<string, ParameterOverride> vectors = [];

    public string? ObjectNameOverride { get; set; }
    public Pb.LocalizedString? NameOverride { get; set; }
    /// <summary>
    /// 0 is a value of its own and differs from null; both survive saving.
    /// </summary>
    public int? RenderQueueOverride { get; set; }
    public string? ShaderIdOverride { get; set; }

    /// <summary>Null keeps the asset's keywords; an empty list takes them all away.</summary>
    public IReadOnlyList<string>? ShaderKeywordsOverride { get; set; }

    public IReadOnlyDictionary<string, ParameterOverride> ColorOverrideParameters => colors;
    public IReadOnlyDictionary<string, ParameterOverride> FloatOverrideParameters => floats;
    public IReadOnlyDictionary<string, ParameterOverride> MatrixOverrideParameters => matrices;
    public IReadOnlyDictionary<string, TextureParameterOverride> TextureOverrideParameters => textures;
    public IReadOnlyDictionary<string, ParameterOverride> VectorOverrideParameters => vectors;

    /// <summary>Never saved: after reading, it is null until <see cref="RestoreAssets"/>.</summary>
    public AssetTypes.Material Asset { get; private set; } = null!;

    /// <summary>Adds the textures that the material needs to <paramref name="common"/>, but not the material itself.</summary>
    /// <param name="sharedTextures">The texture elements made so far, by texture asset id; new ones are added.</param>
    public static Material CreateWithAssetId(
        RestorationInfo restorationInfo, Common common, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator,
        string assetId, IDictionary<string, string> sharedTextures)
    {
        var asset = restorationInfo.AssetStorage.GetAsset<AssetTypes.Material, Pb.Material>(assetId);
        // Initializers run in the order written, so the material draws its id before its textures
        // are made. MapValues works at once, so the textures are already in Common when this
        // returns.
        return new Material
        {
            Asset = asset,
            Id = reproductiveRandomIdGenerator.GetNext(),
            SharedElementInfo = new(assetId, asset.ResourceName),
            colors = asset.ColorParameters.MapValues(_ => new ParameterOverride()),
            floats = asset.FloatParameters.MapValues(_ => new ParameterOverride()),
            matrices = asset.MatrixParameters.MapValues(_ => new ParameterOverride()),
            textures = asset.TextureParameters.MapValues(OverrideFor),
            vectors = asset.VectorParameters.MapValues(_ => new ParameterOverride()),
        };

        // A parameter whose type is neither of these two keeps the slot as it was constructed.
        TextureParameterOverride OverrideFor(MaterialTextureParameter parameter)
        {
            var slot = new TextureParameterOverride();
            if (parameter.Type == MaterialTextureParameterReferenceType.Asset)
                slot.SetSpecificOverrideId(TextureIdFor(parameter.DefaultTextureAssetId));
            else if (parameter.Type == MaterialTextureParameterReferenceType.GlobalResource)
                slot.SetGlobalResourceOverrideId(parameter.DefaultGlobalResourceId);

            return slot;
        }

        // If two materials use the texture asset "t" and are given the same map, the first call
        // creates the element and the second returns its id, so Common holds one texture for both.
        // The map must therefore belong to this Common; an id from another one would lead nowhere.
        string TextureIdFor(string textureAssetId)
        {
            if (sharedTextures.TryGetValue(textureAssetId, out var id))
                return id;

            var texture = Texture.CreateWithAssetId(restorationInfo, common, reproductiveRandomIdGenerator, textureAssetId);
            // The id is recorded only after Common has accepted the texture, so a failed addition
            // leaves no entry behind.
            common.AddTexture(texture);
            return sharedTextures[textureAssetId] = texture.Id;
        }
    }

    /// <summary>
    /// Looks up the saved asset id, so a catalogue update has to be applied first. The slots stay
    /// as they were read and are not matched against the asset's parameters. Throws if the material
    /// names no asset.
    /// </summary>
    public void RestoreAssets(RestorationInfo restorationInfo) =>
        Asset = restorationInfo.AssetStorage.GetAsset<AssetTypes.Material, Pb.Material>(Origin.SharedElementId);

    public Material CloneSpecificDeep()
    {
        // Copies the id and the plain overrides, and shares the asset, the keyword list and both
        // info objects with the source. The name and the maps are replaced below, because
        // otherwise a change to a slot of the copy would also show in the source.
        var copy = (Material)MemberwiseClone();
        copy.NameOverride = NameOverride?.Clone();
        copy.colors = colors.MapValues(slot => slot.CloneSpecificDeep());
        copy.floats = floats.MapValues(slot => slot.CloneSpecificDeep());
        copy.matrices = matrices.MapValues(slot => slot.CloneSpecificDeep());
        copy.textures = textures.MapValues(slot => slot.CloneSpecificDeep());
        copy.vectors = vectors.MapValues(slot => slot.CloneSpecificDeep());
        return copy;
    }

    /// <summary>
    /// A repeated field can't tell null from empty, so the keywords are wrapped: null is written as
    /// a wrapper without a body, an empty list as a body without keywords.
    /// </summary>
    public Pb.Specifics.Material ToProtobuf() => WithOrigin(new Pb.Specifics.Material
    {
        ObjectNameOverride = ObjectNameOverride,
        NameOverride = NameOverride.ToOptionalProtobuf(),
        RenderQueueOverride = RenderQueueOverride,
        ShaderIdOverride = ShaderIdOverride,
        ShaderKeywordsOverride = new()
        {
            Body = ShaderKeywordsOverride is { } keywords ? new() { Keywords = { keywords } } : null,
        },
        ColorOverrideParameters = { colors.MapValues(slot => slot.ToProtobuf()) },
        FloatOverrideParameters = { floats.MapValues(slot => slot.ToProtobuf()) },
        MatrixOverrideParameters = { matrices.MapValues(slot => slot.ToProtobuf()) },
        TextureOverrideParameters = { textures.MapValues(slot => slot.ToProtobuf()) },
        VectorOverrideParameters = { vectors.MapValues(slot => slot.ToProtobuf()) },
    });

    /// <summary>
    /// Meant for a new object, whose maps are still empty. The wrappers of the name and the
    /// keywords must be present even when they hold nothing.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Material serialized)
    {
        ReadOrigin(serialized);
        ObjectNameOverride = serialized.ObjectNameOverride;
        NameOverride = Required(serialized.NameOverride, "Material.name_override").Body;
        RenderQueueOverride = serialized.RenderQueueOverride;
        ShaderIdOverride = serialized.ShaderIdOverride;
        // The null check covers the whole chain, so a wrapper without a body gives null and a body
        // without keywords gives an empty array.
        ShaderKeywordsOverride =
            Required(serialized.ShaderKeywordsOverride, "Material.shader_keywords_override").Body?.Keywords.ToArray();
        ReadInto(colors, serialized.ColorOverrideParameters);
        ReadInto(floats, serialized.FloatOverrideParameters);
        ReadInto(matrices, serialized.MatrixOverrideParameters);
        ReadInto(textures, serialized.TextureOverrideParameters);
        ReadInto(vectors, serialized.VectorOverrideParameters);
    }
}
