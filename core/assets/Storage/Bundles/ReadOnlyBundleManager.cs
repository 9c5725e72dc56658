/*
 * Decides by the catalogue how a bundle name is opened. Eager bundles must first be prepared
 * through PrepareEagerBundlesAsync; after that OpenReadOnly answers from memory. Lazy bundles go
 * through a LazyBundleLoadOperation per name, which is joined while it loads, reused while its
 * bundle is alive and replaced once it has failed or its bundle was released. Neither dictionary
 * keeps a bundle loaded: that is up to the file systems handed out and the loaders' own shares.
 */
using Kelvo.Engine;
using KelvoCore.Common;

namespace KelvoCore.AssetStorage;

/// <summary>Opens eager bundles from memory, and lazy ones through one load that all requests of the moment share.</summary>
public sealed class ReadOnlyBundleManager(EditableBundleCatalog bundleCatalog, GenericBundleLoader genericBundleLoader)
    : IReadOnlyBundleManager
{
    private readonly EditableBundleCatalog bundleCatalog = Argument.NotNull(bundleCatalog);
    private readonly GenericBundleLoader genericBundleLoader = Argument.NotNull(genericBundleLoader);
    private readonly Dictionary<string, IUnownedResourceCache<IReadOnlyFileSystem>> cachedEagerBundleFileSystems = [];
    private readonly Dictionary<string, LazyBundleLoadOperation> lazyBundleLoadOperations = [];

    public IReadOnlyFileSystem OpenReadOnly(string bundle)
    {
        // The cache holds no share, so its bundle may have been released since; then the loader is
        // asked again and the entry overwritten.
        if (cachedEagerBundleFileSystems.GetValueOrDefault(Argument.NotBlank(bundle)) is { IsValid: true } known)
            return known.GetOwned();

        genericBundleLoader.OpenReadOnly(bundleCatalog.GetEager(bundle), out var files, out var cache);
        cachedEagerBundleFileSystems[bundle] = cache;
        return files;
    }

    public void OpenReadOnlyAsync(
        string bundle, AsyncResourceRequestOption option, Action<IReadOnlyFileSystem> onSuccess, Action<Exception> onError)
    {
        // Missing callbacks are thrown, since there is no way to report them. The other bad
        // arguments go to onError, within the call.
        ArgumentNullException.ThrowIfNull(onSuccess);
        ArgumentNullException.ThrowIfNull(onError);
        if (string.IsNullOrWhiteSpace(bundle))
            onError(new ArgumentException(nameof(bundle)));
        else if (!bundleCatalog.Contains(bundle))
            onError(new KeyNotFoundException("no id: " + bundle));
        else if (option is null)
            onError(new ArgumentNullException(nameof(option)));
        else if (bundleCatalog.IsEager(bundle))
            Callback.Report(() => OpenReadOnly(bundle), onSuccess, onError);
        else
            OpenLazy(bundle, option, onSuccess, onError);
    }

    /// <summary>
    /// Lists only the bundles that still need a download, whereas progress counts all eager ones.
    /// With five eager bundles of which three are cached, this names two, and preparation reports
    /// up to 5 of 5.
    /// </summary>
    public EagerBundlePreparationInfo GetEagerBundlePreparationInfo() => new(
        bundleCatalog.EagerEntries
            .Where(entry => !genericBundleLoader.IsAlreadyPrepared(entry))
            .Select(entry => new EagerBundlePreparationInfo.Entry(entry.address.bundle, entry.size)));

    public void PrepareEagerBundlesAsync(
        AsyncResourceRequestOption option, Action<BundlePreparationProgress> onProgress,
        Action onSuccess, Action<Exception> onError)
    {
        var entries = bundleCatalog.EagerEntries;
        CallbackCombinatorUtil.ExecuteSequentiallyWithIndexAsync(entries, Prepare, onSuccess, onError, Log.Exception);

        // Progress is reported before next starts the following bundle, so the numbers arrive in
        // order: index 0 of three entries gives 1 of 3. A failure calls fail instead and is not
        // counted.
        void Prepare(int index, EditableBundleCatalog.EagerEntry entry, Action next, Action<Exception> fail) =>
            genericBundleLoader.PrepareEagerBundleAsync(entry, option, () =>
            {
                Callback.Run(new BundlePreparationProgress(entries.Count, index + 1), onProgress);
                next();
            }, fail);
    }

    /// <summary>
    /// Disposing an operation cancels nothing: it only marks it, so that a bundle arriving later is
    /// released and its listeners hear of no success. An error would still reach them.
    /// </summary>
    public void Dispose()
    {
        genericBundleLoader.Dispose();
        foreach (var operation in lazyBundleLoadOperations.Values)
            operation.Dispose();
    }

    private void OpenLazy(
        string bundle, AsyncResourceRequestOption option, Action<IReadOnlyFileSystem> onSuccess, Action<Exception> onError)
    {
        switch (lazyBundleLoadOperations.GetValueOrDefault(bundle))
        {
            // Joins the load under way. The option of this request goes unused, because the
            // time-out of the request that started the load applies.
            case { Status: LazyBundleLoadOperation.OperationStatus.Loading } loading:
                loading.AddEventListener(onSuccess, onError);
                break;
            // Answers within the call, with a new share of the loaded bundle.
            case { Status: LazyBundleLoadOperation.OperationStatus.Success } loaded:
                onSuccess(loaded.CachedResult);
                break;
            // Reached when there is no operation yet, when the last one failed, or when its bundle
            // has been released; so a failed load is tried again by the next request, not
            // remembered.
            default:
                // Stored before it starts: it may fail at once, and its listener may then ask again.
                var operation = lazyBundleLoadOperations[bundle] = new LazyBundleLoadOperation();
                // Has to come before Load: an operation that succeeds with no listener disposes
                // the bundle, and a listener added after the end gets an error.
                operation.AddEventListener(onSuccess, onError);
                operation.Load(genericBundleLoader, option, bundleCatalog.GetLazy(bundle));
                break;
        }
    }
}
