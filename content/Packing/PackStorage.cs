/*
 * Serves the entries of an in-memory pack through the storage interface. Synchronous and
 * asynchronous reads of assets, transferables and groups all fetch their bytes through
 * GetAssetBytes, then convert them where a typed result is asked for. The asynchronous forms wait
 * for nothing: they call onComplete before they return. The catalogue is built anew from the
 * dictionary on each access, so an entry added to that dictionary shows up in the next catalogue
 * but not in one already handed out.
 */
using Google.Protobuf;
using KelvoCore.AssetStorage;
using KelvoCore.AssetStorage.ScriptableObjects;
using KelvoCore.Common;
using static KelvoCore.Common.BinarySerializationUtil;

namespace Kelvo.Content.Packing;

/// <summary>Reads a pack that is still growing, so that presets and thumbnails can be made from what it holds.</summary>
internal sealed class PackStorage(IReadOnlyDictionary<string, PackEntry> entries) : IAssetStorage
{
    /// <summary>The catalogue as it stands now.</summary>
    public EditableAssetCatalog AssetCatalog => EditableAssetCatalog.FromSerializable(new KelvoCoreAssetCatalog
    {
        assets = Listed<KelvoCoreAssetCatalog.AssetEntry>(PackEntryKind.Asset, _ => new()),
        transferables = Listed<KelvoCoreAssetCatalog.TransferableEntry>(
            PackEntryKind.Transferable, type => new() { transferableType = type }),
        transferableGroups = Listed<KelvoCoreAssetCatalog.TransferableGroupEntry>(
            PackEntryKind.Group, type => new() { transferableGroupType = type }),
    });

    /// <summary>
    /// The id is the dictionary's key, whereas the catalogue lists each entry's own Id, so the two
    /// must be equal for a listed item to be readable. The kind is not checked, and an unknown id
    /// throws KeyNotFoundException.
    /// </summary>
    public byte[] GetAssetBytes(string id) => entries[id].Bytes;

    public void GetAssetBytesAsync(
        string id, AsyncResourceRequestOption option, Action<byte[]> onComplete, Action<Exception> onError) =>
        onComplete(GetAssetBytes(id));

    public T GetAsset<T, P>(string id) where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new() =>
        ConvertBytesToAsset<T, P>(GetAssetBytes(id));

    public void GetAssetAsync<T, P>(string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new() => onComplete(GetAsset<T, P>(id));

    public void GetTransferableAsync<T, P>(
        string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new() =>
        onComplete(ConvertBytesToTransferable<T, P>(GetAssetBytes(id)));

    public void GetTransferableGroupAsync<T, P>(
        string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new() =>
        GetTransferableAsync<T, P>(id, option, onComplete, onError);

    public void GetObjectAsync<T>(
        BundleContentAddress address, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : EngineObject => onError(new NotSupportedException("A pack holds no thumbnails before it is written."));

    public void Dispose()
    {
    }

    /// <summary>
    /// The three lists differ only in their entry class and its type field, which ofType fills in;
    /// the fields below come from the shared base class.
    /// </summary>
    private List<T> Listed<T>(PackEntryKind kind, Func<string, T> ofType) where T : KelvoCoreAssetCatalog.AssetEntry =>
        [.. entries.Values.Where(entry => entry.Kind == kind).Select(entry =>
        {
            var listed = ofType(entry.Type);
            listed.resourceName = entry.ResourceName;
            listed.id = entry.Id;
            // Reads in this class go by id, so the address only completes the catalogue entry.
            listed.address = new() { bundle = "pack", path = entry.Id };
            return listed;
        })];
}
