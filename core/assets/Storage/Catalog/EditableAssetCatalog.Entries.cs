using KelvoCore.AssetStorage.ScriptableObjects;

namespace KelvoCore.AssetStorage;

public sealed partial class EditableAssetCatalog
{
    /// <summary>The id may change from one catalogue to the next; the resource name stays.</summary>
    public abstract class EntryBase(string resourceName, string id, BundleContentAddress address)
    {
        public readonly string resourceName = Argument.NotBlank(resourceName);
        public readonly string id = Argument.NotBlank(id);
        public readonly BundleContentAddress address = Argument.NotNull(address);
    }

    public sealed class AssetEntry(string resourceName, string id, BundleContentAddress address)
        : EntryBase(resourceName, id, address)
    {
        public static AssetEntry FromSerializable(KelvoCoreAssetCatalog.AssetEntry record) =>
            new(record.resourceName, record.id, BundleContentAddress.FromSerializable(record.address));
    }

    public sealed class TransferableEntry : EntryBase
    {
        public readonly string transferableType;

        public TransferableEntry(string resourceName, string id, string transferableType, BundleContentAddress address)
            : base(resourceName, id, address) => this.transferableType = Argument.NotBlank(transferableType);

        public static TransferableEntry FromSerializable(KelvoCoreAssetCatalog.TransferableEntry record) =>
            new(record.resourceName, record.id, record.transferableType, BundleContentAddress.FromSerializable(record.address));
    }

    public sealed class TransferableGroupEntry : EntryBase
    {
        public readonly string transferableGroupType;
        public readonly BundleContentAddress? thumbnailAddress;

        public TransferableGroupEntry(
            string resourceName, string id, string transferableGroupType, BundleContentAddress address,
            BundleContentAddress? thumbnailAddress)
            : base(resourceName, id, address)
        {
            this.transferableGroupType = Argument.NotBlank(transferableGroupType);
            this.thumbnailAddress = thumbnailAddress;
        }

        public static TransferableGroupEntry FromSerializable(KelvoCoreAssetCatalog.TransferableGroupEntry record) => new(
            record.resourceName, record.id, record.transferableGroupType,
            BundleContentAddress.FromSerializable(record.address),
            BundleContentAddress.FromSerializableNullable(record.thumbnailAddress));
    }
}
