using KelvoCore.Common.AssetTypes;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The catalogue asset that an element was made from.</summary>
public sealed class SharedElementInfo : PlainData<SharedElementInfo>, IProtobufConvertibleObject<Pb.Specifics.SharedElementInfo>
{
    public string SharedElementId { get; set; } = null!;

    /// <summary>Unlike the id, it stays the same when the catalogue is rebuilt.</summary>
    public string ResourceName { get; set; } = null!;

    public SharedElementInfo()
    {
    }

    public SharedElementInfo(string id, string resourceName)
    {
        SharedElementId = id ?? throw new ArgumentNullException(nameof(id));
        ResourceName = resourceName ?? throw new ArgumentNullException(nameof(resourceName));
    }

    public void UpdateAssets(AssetUpdateInfo updateInfo) => SharedElementId = updateInfo.GetUpdatedId(ResourceName);

    public Pb.Specifics.SharedElementInfo ToProtobuf() =>
        new() { SharedElementId = SharedElementId, ResourceName = ResourceName };

    public void FromProtobuf(Pb.Specifics.SharedElementInfo serialized)
    {
        SharedElementId = serialized.SharedElementId;
        ResourceName = serialized.ResourceName;
    }
}

/// <summary>Converts a shared info, or none, to and from its presence wrapper.</summary>
public static class OptionalSharedElementInfoExtension
{
    public static Pb.Specifics.OptionalSharedElementInfo ToOptionalProtobuf(this SharedElementInfo? sharedElementInfo) =>
        new() { Body = sharedElementInfo?.ToProtobuf() };

    public static SharedElementInfo? ToOptionalObject(this Pb.Specifics.OptionalSharedElementInfo serialized) =>
        serialized.Body is { } body ? Read<SharedElementInfo, Pb.Specifics.SharedElementInfo>(body) : null;
}
