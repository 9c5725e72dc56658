/*
 * Picks a loader by the method key of a catalogue entry and forwards the entry's address to it.
 * Loaders are registered with AddMethod before entries that name their key are opened or prepared.
 * The asynchronous calls give a failed lookup to Callback.Report along with onError, while the
 * synchronous ones throw it.
 */
using Kelvo.Engine;
using static KelvoCore.AssetStorage.EditableBundleCatalog;

namespace KelvoCore.AssetStorage;

/// <summary>Owns the bundle loaders, and routes each entry of the catalogue to the one that its method names.</summary>
public sealed class GenericBundleLoader : IDisposable
{
    private readonly OrderedDictionary<string, IBundleLoader> bundleLoaders = [];

    /// <summary>
    /// The key has to equal the method text in the catalogue's entries. A second loader for a key
    /// is refused, and the first stays. A loader added here is disposed with this object, so the
    /// caller should not dispose it as well.
    /// </summary>
    public void AddMethod(string key, IBundleLoader method)
    {
        if (!bundleLoaders.TryAdd(Argument.NotBlank(key), Argument.NotNull(method)))
            throw new InvalidOperationException("method key conflict: " + key);
    }

    public void OpenReadOnly(
        EagerEntry bundleEntry, out IReadOnlyFileSystem result, out IUnownedResourceCache<IReadOnlyFileSystem> cache) =>
        LoaderOf(bundleEntry).Load(bundleEntry.address, out result, out cache);

    public void OpenReadOnlyAsync(
        LazyEntry bundleEntry, AsyncResourceRequestOption option,
        Action<IReadOnlyFileSystem, IUnownedResourceCache<IReadOnlyFileSystem>> onSuccess, Action<Exception> onError)
    {
        // Null arguments are thrown at once as errors of the caller; a method without a loader is
        // a matter of the catalogue and is looked up inside Callback.Report.
        ArgumentNullException.ThrowIfNull(bundleEntry);
        ArgumentNullException.ThrowIfNull(option);
        ArgumentNullException.ThrowIfNull(onSuccess);
        ArgumentNullException.ThrowIfNull(onError);
        Callback.Report(
            () => LoaderOf(bundleEntry), loader => loader.LoadAsync(bundleEntry.address, option, onSuccess, onError), onError);
    }

    public void PrepareEagerBundleAsync(
        EagerEntry bundleEntry, AsyncResourceRequestOption option, Action onSuccess, Action<Exception> onError) =>
        Callback.Report(
            () => LoaderOf(bundleEntry),
            loader => loader.PrepareEagerBundleAsync(bundleEntry.address, option, onSuccess, onError), onError);

    public bool IsAlreadyPrepared(EagerEntry bundleEntry) => LoaderOf(bundleEntry).IsAlreadyPrepared(bundleEntry.address);

    /// <summary>
    /// Disposes the loaders in the order in which they were added, which releases the bundles that
    /// they have prepared.
    /// </summary>
    public void Dispose()
    {
        foreach (var loader in bundleLoaders.Values)
            loader.Dispose();
    }

    /// <summary>
    /// A null entry gives ArgumentNullException, a method that was not registered
    /// KeyNotFoundException.
    /// </summary>
    private IBundleLoader LoaderOf(BaseEntry bundleEntry) =>
        bundleLoaders.GetValueOrDefault(Argument.NotNull(bundleEntry).method)
        ?? throw new KeyNotFoundException("BundleLoadMethod not found: " + bundleEntry.method);
}
