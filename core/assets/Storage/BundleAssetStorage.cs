/*
 * Turns an asset id into bytes, a converted asset or an engine object. The catalogue resolves the
 * id to an address, a bundle name with a path inside it; the bundle manager opens that bundle, the
 * path is read, and the bytes go through a converter. Asynchronous reads by id pass through
 * GetAsync, which adds the conversion, and then ReadAsync, which opens and closes the bundle;
 * GetObjectAsync enters at ReadAsync because it has an address already. Synchronous reads rest on
 * GetAssetBytes and need an eager bundle, so PrepareEagerBundlesAsync has to succeed before them.
 */
using Google.Protobuf;
using Kelvo.Engine;
using KelvoCore.Common;
using static KelvoCore.Common.BinarySerializationUtil;

namespace KelvoCore.AssetStorage;

/// <summary>
/// Joins a catalogue with the bundles that it names. Each read opens its bundle and gives it back once it has answered, so
/// that a chain of reads, as for the many parts of a preset, loads a lazy bundle from its file only once.
/// </summary>
public sealed class BundleAssetStorage(EditableAssetCatalog editableCatalog, IReadOnlyBundleManager bundleManager)
    : IBundleAssetStorage
{
    private readonly IReadOnlyBundleManager bundleManager = Argument.NotNull(bundleManager);

    public EditableAssetCatalog AssetCatalog => editableCatalog;

    /// <summary>The storage of a catalogue document; it owns <paramref name="loader"/>.</summary>
    public static BundleAssetStorage FromDocument(ScriptableObjects.AssetCatalog document, GenericBundleLoader loader) => new(
        EditableAssetCatalog.FromSerializable(document.kelvoCoreAssetCatalog),
        new ReadOnlyBundleManager(EditableBundleCatalog.FromSerializable(document.bundleCatalog), loader));

    public EagerBundlePreparationInfo GetEagerBundlePreparationInfo() => bundleManager.GetEagerBundlePreparationInfo();

    public void PrepareEagerBundlesAsync(
        AsyncResourceRequestOption option, Action<BundlePreparationProgress> onProgress,
        Action onSuccess, Action<Exception> onError) =>
        bundleManager.PrepareEagerBundlesAsync(option, onProgress, onSuccess, onError);

    public T GetAsset<T, P>(string id) where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new() =>
        ConvertBytesToAsset<T, P>(GetAssetBytes(id));

    public void GetAssetAsync<T, P>(string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new() =>
        GetAsync(editableCatalog.GetAssetAddressById(VerifyId(id)), option, ConvertBytesToAsset<T, P>, onComplete, onError);

    /// <summary>
    /// Synchronous, so the bundle must be in memory already: an AssetBundleLoader throws
    /// InvalidOperationException for one that it has not prepared. Failures of the lookup, the
    /// opening and the read are thrown to the caller.
    /// </summary>
    public byte[] GetAssetBytes(string id)
    {
        var address = editableCatalog.GetAssetAddressById(VerifyId(id));
        using var files = bundleManager.OpenReadOnly(address.bundle);
        return files.GetBytes(address.path);
    }

    public void GetAssetBytesAsync(
        string id, AsyncResourceRequestOption option, Action<byte[]> onComplete, Action<Exception> onError) =>
        GetAsync(editableCatalog.GetAssetAddressById(VerifyId(id)), option, bytes => bytes, onComplete, onError);

    public void GetTransferableAsync<T, P>(
        string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new() =>
        GetAsync(
            editableCatalog.GetTransferableAddressById(VerifyId(id)), option, ConvertBytesToTransferable<T, P>,
            onComplete, onError);

    public void GetTransferableGroupAsync<T, P>(
        string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new()
    {
        var address = editableCatalog.GetTransferableGroupAddressById(VerifyId(id));
        GetAsync(address, option, ConvertBytesToTransferable<T, P>, onComplete, onError);
    }

    /// <summary>
    /// The caller supplies the address, so no id is verified here, and the loaded object is passed
    /// on without conversion. Whether it really is a T is found out only after loading, by the file
    /// system.
    /// </summary>
    public void GetObjectAsync<T>(
        BundleContentAddress address, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : EngineObject => ReadAsync(
        address.bundle, option, (files, done, fail) => files.GetObjectAsync(address.path, done, fail), onComplete, onError);

    /// <summary>
    /// Ends the manager and, through it, the bundle loaders with the eager bundles that they keep.
    /// </summary>
    public void Dispose() => bundleManager.Dispose();

    /// <summary>
    /// Runs while the arguments of a read are evaluated, before anything is opened. A blank id
    /// (ArgumentException) or an unknown one (KeyNotFoundException) is therefore thrown at the
    /// caller even by the asynchronous methods, and does not arrive at onError.
    /// </summary>
    private string VerifyId(string id) =>
        editableCatalog.ContainsId(Argument.NotBlank(id)) ? id : throw new KeyNotFoundException("Unknown asset id: " + id);

    /// <summary>
    /// The conversion is handed to Callback.Report as a function, together with onError, so that it
    /// runs as part of the reporting and not in the middle of the file system's read.
    /// </summary>
    private void GetAsync<T>(
        BundleContentAddress address, AsyncResourceRequestOption option, Func<byte[], T> convert,
        Action<T> onComplete, Action<Exception> onError) =>
        ReadAsync<byte[]>(
            address.bundle, option, (files, done, fail) => files.GetBytesAsync(address.path, done, fail),
            bytes => Callback.Report(() => convert(bytes), onComplete, onError), onError);

    /// <summary>
    /// If opening fails there is no file system to close, so onError is passed on bare. Once the
    /// bundle is open, both outcomes are wrapped by Closing, so a read must call exactly one of
    /// done and fail, once: a second call would dispose the file system twice.
    /// </summary>
    private void ReadAsync<T>(
        string bundle, AsyncResourceRequestOption option, Action<IReadOnlyFileSystem, Action<T>, Action<Exception>> read,
        Action<T> onSuccess, Action<Exception> onError)
    {
        bundleManager.OpenReadOnlyAsync(
            bundle, option, files => read(files, Closing(files, onSuccess), Closing(files, onError)), onError);

        static Action<TResult> Closing<TResult>(IReadOnlyFileSystem files, Action<TResult> report) => result =>
        {
            // Reports first and closes after, even if the report throws. A callback that at once
            // reads from the same lazy bundle takes its own share while this one still counts, so
            // the bundle stays loaded. Closing first could drop the last share, and the next read
            // would load the file again.
            using (files)
                report(result);
        };
    }
}
