using KelvoCore.Common.AssetTypes.Serializable;

namespace KelvoCore.Common.AssetTypes;

/// <summary>Describes a texture whose pixels are PNG assets of their own, one for each quality level.</summary>
public sealed class Texture : IProtobufConvertibleAsset<Pb.Texture>
{
    public string ResourceName { get; set; } = "";
    public string ObjectName { get; set; } = "";
    public TextureFormat Format { get; set; }
    public TextureColorSpace ColorSpace { get; set; }
    public bool Mipmap { get; set; }
    public TextureFilterMode FilterMode { get; set; }
    public TextureWrapMode WrapModeU { get; set; }
    public TextureWrapMode WrapModeV { get; set; }
    public TextureUsage Usage { get; set; }

    /// <summary>The asset id of a PNG file for each quality level.</summary>
    public Dictionary<int, string> ImageIds { get; set; } = [];

    public TextureEditType EditType { get; set; }

    /// <summary>Textures of one key are merged. The empty key is a key like any other; null is none.</summary>
    public string? MergeKey { get; set; }

    /// <summary>The best image at or below <paramref name="quality"/>, else the lowest one; null without images.</summary>
    public string? GetImageId(int quality) => ImageIds.Count == 0
        ? null
        : ImageIds[ImageIds.Keys.Where(level => level <= quality).DefaultIfEmpty(ImageIds.Keys.Min()).Max()];

    public void FromProtobuf(Pb.Texture serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "Texture.asset_header").ResourceName;
        ObjectName = serialized.ObjectName;
        Format = serialized.Format.ToEngine();
        ColorSpace = serialized.ColorSpace.ToEngine();
        Mipmap = serialized.Mipmap;
        FilterMode = serialized.FilterMode.ToEngine();
        WrapModeU = serialized.WrapModeU.ToEngine();
        WrapModeV = serialized.WrapModeV.ToEngine();
        Usage = serialized.Usage.ToEngine();
        ImageIds = new(serialized.ImageIds);
        EditType = serialized.EditType.ToEngine();
        MergeKey = serialized.MergeKey;
    }
}
