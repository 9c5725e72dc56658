using KelvoCore.EngineSerialization;

namespace KelvoCore.AssetStorage.ScriptableObjects;

/// <summary>The half of the catalogue document that says where each asset and preset lies.</summary>
public sealed class KelvoCoreAssetCatalog
{
    public List<AssetEntry> assets = [];
    public List<TransferableEntry> transferables = [];
    public List<TransferableGroupEntry> transferableGroups = [];

    public class AssetEntry
    {
        public string resourceName = "";
        public string id = "";
        public Address address = new();
    }

    public sealed class TransferableEntry : AssetEntry
    {
        public string transferableType = "";
    }

    public sealed class TransferableGroupEntry : AssetEntry
    {
        public string transferableGroupType = "";
        public NullableAddress thumbnailAddress = new();
    }

    public sealed class Address
    {
        public string bundle = "";
        public string path = "";
    }

    public sealed class NullableAddress : SerializableNullableBase<Address>;
}
