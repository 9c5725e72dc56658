/*
 * Ties an image to a catalogue asset by way of a SharedElementInfo, which holds the asset's id and
 * resource name. Only that reference is stored and refreshed here; no pixel data passes through
 * this class.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The pixels of a texture asset of the catalogue.</summary>
public sealed class AssetImage : PlainData<AssetImage>, IProtobufConvertibleObject<Pb.Specifics.AssetImage>
{
    /// <summary>Shared with copies of the image.</summary>
    public SharedElementInfo SharedElementInfo { get; set; } = null!;

    /// <summary>
    /// Leaves SharedElementInfo null, so an initializer or FromProtobuf must set it before any
    /// other method is called.
    /// </summary>
    public AssetImage()
    {
    }

    public AssetImage(RestorationInfo restorationInfo, string assetId) =>
        SharedElementInfo =
            new(assetId, restorationInfo.AssetStorage.GetAsset<AssetTypes.Texture, Pb.Texture>(assetId).ResourceName);

    public void UpdateAssets(AssetUpdateInfo updateInfo) => SharedElementInfo.UpdateAssets(updateInfo);

    public Pb.Specifics.AssetImage ToProtobuf() => new() { SharedElementInfo = SharedElementInfo.ToProtobuf() };

    public void FromProtobuf(Pb.Specifics.AssetImage serialized) =>
        SharedElementInfo = new SharedElementInfo().From(serialized.SharedElementInfo, "AssetImage.shared_element_info");
}
