using KelvoCore.Common.AssetTypes;
using KelvoCore.Protobuf.Specifics;
using static KelvoCore.Common.SpecificTypes.DocumentConversion;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>An element that was made from an asset of the catalogue.</summary>
public abstract class AssetElement : Element
{
    /// <summary>Shared with copies of the element, so they all follow a new catalogue together.</summary>
    public SharedElementInfo? SharedElementInfo { get; set; }

    private protected SharedElementInfo Origin =>
        SharedElementInfo ?? throw new InvalidOperationException($"{GetType().Name} {Id} names no asset.");

    /// <summary>Takes the id that the current catalogue gives the asset's resource name.</summary>
    public virtual void UpdateAssets(AssetUpdateInfo updateInfo) => Origin.UpdateAssets(updateInfo);

    private protected T WithOrigin<T>(T message) where T : IAssetElementMessage
    {
        message.SharedElementInfo = SharedElementInfo.ToOptionalProtobuf();
        return WithIdentity(message);
    }

    private protected void ReadOrigin(IAssetElementMessage serialized)
    {
        ReadIdentity(serialized);
        SharedElementInfo = (serialized.SharedElementInfo ?? throw MissingField(this, "shared_element_info")).ToOptionalObject();
    }
}
