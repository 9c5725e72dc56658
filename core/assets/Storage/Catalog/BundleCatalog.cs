using KelvoCore.EngineSerialization;

namespace KelvoCore.AssetStorage.ScriptableObjects;

/// <summary>The half of the catalogue document that says how each bundle is loaded.</summary>
public sealed class BundleCatalog
{
    public const string EagerMethod = "KelvoCoreEagerBundleLoader";
    public const string LazyMethod = "KelvoCoreLazyBundleLoader";

    public List<Entry> eagerEntries = [];
    public List<Entry> lazyEntries = [];

    public sealed class Entry
    {
        public string method = "";
        public Address address = new();
        public ulong size;
    }

    public sealed class Address
    {
        public string bundle = "";
        public SerializableNullableString data = new();
    }
}
