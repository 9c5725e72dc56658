/*
 * Holds the settings that belong to no single material and builds their textures from the global
 * resource definition that a shared recipe names. A static resource becomes a plain texture, and a
 * matcap also gets a warp layer. The textures are owned here and not added to Common by this
 * class, so updating, cloning and saving them happens here as well. Documents from older schemas
 * are adjusted while they are read.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>
/// What applies to the whole character: the weights of pose parameters, and textures that any material may name.
/// </summary>
public sealed class Global : IProtobufConvertibleObject<Pb.Specifics.Global>
{
    private const int MatcapPriority = 1000;

    public OrderedDictionary<string, float> BoneTransformParameters { get; set; } = [];

    /// <summary>The textures by their global resource keys.</summary>
    public OrderedDictionary<string, Texture> Textures { get; set; } = [];

    public static Global CreateEmpty() => new();

    /// <summary>
    /// Leaves the bone parameters empty and fills only the textures.
    /// </summary>
    public static Global CreateWithSharedRecipe(
        RestorationInfo restorationInfo, Common common, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator,
        SharedRecipe sharedRecipe)
    {
        var global = new Global();
        var definition = restorationInfo.AssetStorage
            .GetAsset<GlobalResourceDefinition, Pb.GlobalResourceDefinition>(sharedRecipe.GlobalResourceDefinitionId);
        foreach (var resource in definition.Textures)
        {
            // Materials name a global texture by this key, so a key that occurs twice throws, as
            // does a resource type that is neither static nor matcap.
            global.Textures.Add(resource.Key, resource.Type switch
            {
                GlobalResourceTextureType.Static => TextureOf(resource.StaticTexture.SourceTextureId),
                GlobalResourceTextureType.Matcap => MatcapOf(resource.MatcapTexture),
                _ => throw new InvalidOperationException(),
            });
        }

        return global;

        Texture TextureOf(string assetId) =>
            Texture.CreateWithAssetId(restorationInfo, common, reproductiveRandomIdGenerator, assetId);

        // Starts from the same kind of texture as a static resource; the matcap settings go into
        // an added layer and not into the texture itself.
        Texture MatcapOf(GlobalResourceMatcapTexture matcap)
        {
            var texture = TextureOf(matcap.SourceTextureId);
            var warp = new MatcapWarpModifier
            {
                BaseColor = matcap.BaseColor,
                Strength = matcap.Strength,
                Compression = matcap.Compression,
                Rotation = matcap.Rotation,
                Flip = matcap.Flip,
            };
            texture.Modifiers.Add(new TextureModifier(reproductiveRandomIdGenerator.GetNext(), MatcapPriority, warp));
            return texture;
        }
    }

    public void UpdateAssets(AssetUpdateInfo updateInfo)
    {
        foreach (var texture in Textures.Values)
            texture.UpdateAssets(updateInfo);
    }

    /// <summary>
    /// The weights are plain numbers, so copying the map is enough, whereas the textures need
    /// clones of their own.
    /// </summary>
    public Global CloneSpecificDeep() => new()
    {
        BoneTransformParameters = new(BoneTransformParameters),
        Textures = Textures.MapValues(texture => texture.CloneSpecificDeep()),
    };

    public Pb.Specifics.Global ToProtobuf() => new()
    {
        BoneTransformParameter = { BoneTransformParameters },
        Textures = { Textures.MapValues(texture => texture.ToProtobuf()) },
    };

    /// <summary>
    /// Assumes content in the current schema, so no weight is rescaled; older documents need the
    /// overload that takes their version and model type.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Global serialized) => FromProtobuf(serialized, DocumentFormat.SchemaVersion, "");

    /// <summary>
    /// For model type "F00" at schema version 1, a stored facelineUp of 0.5 becomes 0.2; at version
    /// 2, or for "M00", it stays 0.5. The rescaled weight is what gets saved next, so it must then
    /// be read with a version above 1, or it would shrink again.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Global serialized, int schemaVersion, string modelType)
    {
        BoneTransformParameters = new(serialized.BoneTransformParameter);
        Textures = serialized.Textures.MapValues(Read<Texture, Pb.Specifics.Texture>);

        // Up to schema version 1 this weight was stored on another scale.
        if (schemaVersion <= 1 && modelType == "F00" && BoneTransformParameters.ContainsKey("facelineUp"))
            BoneTransformParameters["facelineUp"] *= 0.4f;
    }
}
