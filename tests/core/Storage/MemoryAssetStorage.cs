/*
 * Serves assets from memory by running a real BundleAssetStorage over a single made-up bundle. The
 * Add methods fill a catalogue record and a table from path to bytes; the first read builds the
 * storage from the record, and a later Add drops it so that the next read sees the new entry. The
 * nested Bundles is bundle manager and file system in one and works directly on its owner's
 * tables. Failures and AnswersLater are consulted per request, so a test may change them between
 * reads.
 */
using Google.Protobuf;
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using KelvoCore.AssetStorage;
using KelvoCore.AssetStorage.ScriptableObjects;
using KelvoCore.Common;

namespace KelvoCore.Tests;

/// <summary>
/// The real storage over messages in memory instead of bundles. Adding a resource name again replaces its entry, id and
/// all; a resource name that is left out equals the id.
/// </summary>
public sealed class MemoryAssetStorage : IAssetStorage
{
    private const string Bundle = "memory";

    private readonly KelvoCoreAssetCatalog entries = new();
    private readonly Dictionary<string, byte[]> files = [];
    /// <summary>
    /// Holds factories, not objects: the factory runs for each request that reads its path.
    /// </summary>
    private readonly Dictionary<string, Func<EngineObject>> objects = [];
    private BundleAssetStorage? storage;

    /// <summary>Whether asynchronous requests are answered in the host's next frame, not within the call.</summary>
    public bool AnswersLater { get; set; }

    /// <summary>The reads of these ids fail with these errors.</summary>
    public Dictionary<string, Exception> Failures { get; } = [];

    /// <summary>The ids that have been asked for, in order.</summary>
    public List<string> Reads { get; } = [];

    public EditableAssetCatalog AssetCatalog => Storage.AssetCatalog;

    /// <summary>
    /// Built on first use and again after an Add. The catalogue is checked here, so a bad entry,
    /// such as one with a blank id, throws at the next read and not when it is added. A catalogue
    /// fetched before an Add does not show the new entry.
    /// </summary>
    private BundleAssetStorage Storage => storage ??= new(EditableAssetCatalog.FromSerializable(entries), new Bundles(this));

    public MemoryAssetStorage AddAsset(string id, IMessage message, string? resourceName = null) =>
        AddAsset(id, message.ToByteArray(), resourceName);

    public MemoryAssetStorage AddAsset(string id, byte[] bytes, string? resourceName = null) =>
        Add(entries.assets, new(), id, bytes, resourceName);

    public MemoryAssetStorage AddTransferable(string id, IMessage message, string? resourceName = null, string type = "Type") =>
        Add(entries.transferables, new() { transferableType = type }, id, message.ToByteArray(), resourceName);

    public MemoryAssetStorage AddTransferableGroup(
        string id, IMessage message, string? resourceName = null, string type = "Type") =>
        Add(entries.transferableGroups, new() { transferableGroupType = type }, id, message.ToByteArray(), resourceName);

    /// <summary>
    /// Objects have no catalogue entry and are looked up by path when requested, so the storage
    /// need not be rebuilt. The same path again replaces the factory.
    /// </summary>
    public BundleContentAddress AddObject(string path, Func<EngineObject> make)
    {
        objects[path] = make;
        return new BundleContentAddress(Bundle, path);
    }

    public T GetAsset<T, P>(string id) where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new() =>
        Storage.GetAsset<T, P>(id);

    public void GetAssetAsync<T, P>(string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new() =>
        Storage.GetAssetAsync<T, P>(id, option, onComplete, onError);

    public byte[] GetAssetBytes(string id) => Storage.GetAssetBytes(id);

    public void GetAssetBytesAsync(
        string id, AsyncResourceRequestOption option, Action<byte[]> onComplete, Action<Exception> onError) =>
        Storage.GetAssetBytesAsync(id, option, onComplete, onError);

    public void GetTransferableAsync<T, P>(
        string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new() =>
        Storage.GetTransferableAsync<T, P>(id, option, onComplete, onError);

    public void GetTransferableGroupAsync<T, P>(
        string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new() =>
        Storage.GetTransferableGroupAsync<T, P>(id, option, onComplete, onError);

    public void GetObjectAsync<T>(
        BundleContentAddress address, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : EngineObject => Storage.GetObjectAsync(address, option, onComplete, onError);

    /// <summary>
    /// Does nothing, so entries can still be read and Reads inspected after the code under test has
    /// disposed of the storage.
    /// </summary>
    public void Dispose()
    {
    }

    private MemoryAssetStorage Add<T>(List<T> list, T entry, string id, byte[] bytes, string? resourceName)
        where T : KelvoCoreAssetCatalog.AssetEntry
    {
        entry.id = id;
        entry.resourceName = resourceName ?? id;
        // The entry type is part of the path, so a transferable and a group may both have the id
        // hair without sharing bytes.
        entry.address = new() { bundle = Bundle, path = $"{typeof(T).Name}/{id}" };
        // Either match removes an entry, because the catalogue refuses a repeated id as well as a
        // repeated name. With entries a/x and b/y (id/name), adding a/y removes both. Only this
        // list is searched.
        list.RemoveAll(other => other.id == id || other.resourceName == entry.resourceName);
        list.Add(entry);
        files[entry.address.path] = bytes;
        // Forces the next read to build a storage from the changed catalogue.
        storage = null;
        return this;
    }

    private sealed class Bundles(MemoryAssetStorage owner) : IReadOnlyBundleManager, IReadOnlyFileSystem
    {
        public IReadOnlyFileSystem OpenReadOnly(string bundle) => this;

        /// <summary>
        /// Opening is answered within the call even if AnswersLater is set; only the reads from the
        /// file system are delayed.
        /// </summary>
        public void OpenReadOnlyAsync(
            string bundle, AsyncResourceRequestOption option, Action<IReadOnlyFileSystem> onSuccess, Action<Exception> onError) =>
            onSuccess(this);

        public EagerBundlePreparationInfo GetEagerBundlePreparationInfo() => new([]);

        public void PrepareEagerBundlesAsync(
            AsyncResourceRequestOption option, Action<BundlePreparationProgress> onProgress,
            Action onSuccess, Action<Exception> onError) =>
            onSuccess();

        public byte[] GetBytes(string path)
        {
            // Splits at the first slash only, so an id with a slash stays whole: T/a/b gives a/b.
            var id = path.Split('/', 2)[1];
            // Recorded before the failure is looked up, so failed reads are listed too.
            owner.Reads.Add(id);
            // The spread copies the stored bytes, so a caller that changes its array does not
            // affect later reads.
            return owner.Failures.TryGetValue(id, out var failure) ? throw failure : [.. owner.files[path]];
        }

        public void GetBytesAsync(string path, Action<byte[]> onComplete, Action<Exception> onError) =>
            Callback.Report(() => GetBytes(path), Timed(onComplete), Timed(onError));

        /// <summary>
        /// Object requests are not entered in Reads and ignore Failures. The lookup and the cast
        /// run inside the reported function, so a missing path or a wrong type fails there and not
        /// in this method.
        /// </summary>
        public void GetObjectAsync<T>(string path, Action<T> onComplete, Action<Exception> onError) where T : EngineObject =>
            Callback.Report(() => (T)owner.objects[path](), Timed(onComplete), Timed(onError));

        public void Dispose()
        {
        }

        /// <summary>
        /// The flag is read when the request is made; changing it afterwards does not affect
        /// answers already under way.
        /// </summary>
        private Action<T> Timed<T>(Action<T> answer) =>
            owner.AnswersLater ? result => MainThread.Post(() => answer(result)) : answer;
    }
}
