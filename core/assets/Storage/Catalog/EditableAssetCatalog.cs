using KelvoCore.AssetStorage.ScriptableObjects;

namespace KelvoCore.AssetStorage;

/// <summary>
/// Finds assets, transferables and transferable groups by id or resource name; both are unique within each kind.
/// </summary>
public sealed partial class EditableAssetCatalog
{
    private readonly EntryCollection<AssetEntry> assetEntryCollection = new();
    private readonly EntryCollection<TransferableEntry> transferableEntryCollection = new();
    private readonly EntryCollection<TransferableGroupEntry> transferableGroupEntryCollection = new();

    public IReadOnlyList<AssetEntry> AssetEntries => assetEntryCollection.Values;

    public IReadOnlyList<TransferableGroupEntry> TransferableGroupEntries => transferableGroupEntryCollection.Values;

    public static EditableAssetCatalog FromSerializable(KelvoCoreAssetCatalog catalog)
    {
        var built = new EditableAssetCatalog();
        foreach (var record in catalog.assets)
            built.assetEntryCollection.AddEntry(AssetEntry.FromSerializable(record));

        foreach (var record in catalog.transferables)
            built.transferableEntryCollection.AddEntry(TransferableEntry.FromSerializable(record));

        foreach (var record in catalog.transferableGroups)
            built.transferableGroupEntryCollection.AddEntry(TransferableGroupEntry.FromSerializable(record));

        return built;
    }

    public bool ContainsId(string id) =>
        assetEntryCollection.ContainsId(id) || transferableEntryCollection.ContainsId(id)
            || transferableGroupEntryCollection.ContainsId(id);

    public bool ContainsAssetName(string name) => assetEntryCollection.ContainsName(name);

    public bool ContainsTransferableGroupName(string name) => transferableGroupEntryCollection.ContainsName(name);

    public AssetEntry GetAssetByName(string name) => assetEntryCollection.GetEntryByName(name);

    public TransferableGroupEntry GetTransferableGroupByName(string name) =>
        transferableGroupEntryCollection.GetEntryByName(name);

    public BundleContentAddress GetAssetAddressById(string id) => assetEntryCollection.GetEntryById(id).address;

    public BundleContentAddress GetTransferableAddressById(string id) => transferableEntryCollection.GetEntryById(id).address;

    public BundleContentAddress GetTransferableGroupAddressById(string id) =>
        transferableGroupEntryCollection.GetEntryById(id).address;

    private sealed class EntryCollection<T> where T : EntryBase
    {
        private readonly Dictionary<string, T> idToEntryMap = [];
        private readonly OrderedDictionary<string, T> nameToEntryMap = [];

        public IReadOnlyList<T> Values => nameToEntryMap.Values;

        public void AddEntry(T entry)
        {
            if (ContainsId(entry.id))
                throw new InvalidOperationException("id conflict: " + entry.id);

            if (!nameToEntryMap.TryAdd(entry.resourceName, entry))
                throw new InvalidOperationException("name conflict: " + entry.resourceName);

            idToEntryMap.Add(entry.id, entry);
        }

        public bool ContainsId(string id) => idToEntryMap.ContainsKey(id);

        public bool ContainsName(string name) => nameToEntryMap.ContainsKey(name);

        public T GetEntryById(string id) =>
            idToEntryMap.GetValueOrDefault(Argument.NotBlank(id)) ?? throw new KeyNotFoundException("entry id not found: " + id);

        public T GetEntryByName(string name) =>
            nameToEntryMap.GetValueOrDefault(Argument.NotBlank(name))
                ?? throw new KeyNotFoundException("entry name not found: " + name);
    }
}
