using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>A texture of the character: a base image with layers on top.</summary>
public sealed class Texture : AssetElement, IProtobufConvertibleObject<Pb.Specifics.Texture>
{
    public string? ObjectNameOverride { get; set; }
    public Pb.OptionalLocalizedString? NameOverride { get; set; }

    /// <summary>The id of the base image.</summary>
    public string? ImageIdOverride { get; set; }

    /// <summary>The layers in stored order; they apply in the order of <see cref="TextureModifier.CompareTo"/>.</summary>
    public List<TextureModifier> Modifiers { get; set; } = null!;

    /// <summary>A preset's texture joins the base collection's texture of the same key.</summary>
    public string? MergeKey { get; set; }

    /// <summary>Adds the base image to <paramref name="common"/>, but not the texture itself.</summary>
    public static Texture CreateWithAssetId(
        RestorationInfo restorationInfo, Common common, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator,
        string assetId)
    {
        var asset = restorationInfo.AssetStorage.GetAsset<AssetTypes.Texture, Pb.Texture>(assetId);
        var pixels = new AssetImage { SharedElementInfo = new(assetId, asset.ResourceName) };
        var image = Image.CreateAssetImage(pixels, reproductiveRandomIdGenerator);
        common.AddImage(image);
        return new Texture
        {
            Id = reproductiveRandomIdGenerator.GetNext(),
            SharedElementInfo = new(assetId, asset.ResourceName),
            ImageIdOverride = image.Id,
            Modifiers = [],
            MergeKey = asset.MergeKey,
        };
    }

    /// <summary>A texture that only brings layers has no asset.</summary>
    public override void UpdateAssets(AssetUpdateInfo updateInfo) => SharedElementInfo?.UpdateAssets(updateInfo);

    public Texture CloneSpecificDeep()
    {
        var copy = (Texture)MemberwiseClone();
        copy.Modifiers = Modifiers.ConvertAll(modifier => modifier.CloneSpecificDeep());
        return copy;
    }

    public Pb.Specifics.Texture ToProtobuf() => WithOrigin(new Pb.Specifics.Texture
    {
        ObjectNameOverride = ObjectNameOverride,
        NameOverride = NameOverride,
        ImageIdOverride = ImageIdOverride,
        Modifiers = { Modifiers.Select(modifier => modifier.ToProtobuf()) },
        MergeKey = MergeKey,
    });

    public void FromProtobuf(Pb.Specifics.Texture serialized)
    {
        ReadOrigin(serialized);
        ObjectNameOverride = serialized.ObjectNameOverride;
        NameOverride = serialized.NameOverride;
        ImageIdOverride = serialized.ImageIdOverride;
        Modifiers = [.. serialized.Modifiers.Select(Read<TextureModifier, Pb.Specifics.TextureModifier>)];
        MergeKey = serialized.MergeKey;
    }
}
