/*
 * Wraps each engine bundle that a subclass loads in a reference count, and gives out a file system
 * that holds a share, with a cache that can make more. LoadAsync hands both to the caller and
 * keeps nothing. PrepareEagerBundleAsync builds on it but stores the pair, and only bundles stored
 * that way can be opened by the synchronous Load.
 */
using Kelvo.Engine.Files;
using KelvoCore.Common;
using KelvoCore.Common.Engine;
using static KelvoCore.AssetStorage.EditableBundleCatalog;

namespace KelvoCore.AssetStorage;

/// <summary>Shares out and keeps the engine's bundles, wherever a subclass gets them from.</summary>
public abstract class AssetBundleLoader : IBundleLoader
{
    /// <summary>
    /// By bundle name. Share is what keeps a prepared bundle loaded; Cache only hands out further
    /// shares and would not keep it alive alone.
    /// </summary>
    private readonly OrderedDictionary<string, (IReadOnlyFileSystem Share, IUnownedResourceCache<IReadOnlyFileSystem> Cache)>
        preparedEagerBundles = [];

    private bool disposed;

    public void Load(Address address, out IReadOnlyFileSystem result, out IUnownedResourceCache<IReadOnlyFileSystem> cache)
    {
        if (!preparedEagerBundles.TryGetValue(address.bundle, out var prepared))
            throw new InvalidOperationException(
                $"{GetType().Name} does not support synchronous loading for bundle {address.bundle}");

        // Hands out a new share, not the stored one, so a receiver that disposes its file system
        // does not unload the prepared bundle.
        result = prepared.Cache.GetOwned();
        cache = prepared.Cache;
    }

    public void LoadAsync(
        Address address, AsyncResourceRequestOption option,
        Action<IReadOnlyFileSystem, IUnownedResourceCache<IReadOnlyFileSystem>> onSuccess, Action<Exception> onError) =>
        LoadAssetBundleAsync(address, option, bundle =>
        {
            // The file system takes over the share that a new handle starts with. The cache takes
            // none, so the bundle goes when the last file system is disposed.
            var handle = new ReferenceCounted<AssetBundle>(bundle, DeleterUtil.AssetBundleDestroyNoUnloadAllLoadedObjects);
            onSuccess(new AssetBundleFileSystem(handle), new UnownedAssetBundleFileSystemCache(handle));
        }, onError);

    public void PrepareEagerBundleAsync(
        Address address, AsyncResourceRequestOption option, Action onSuccess, Action<Exception> onError) =>
        LoadAsync(address, option, (share, cache) =>
        {
            // Dispose has already emptied the dictionary, so a share stored now would not be
            // released again.
            if (disposed)
            {
                share.Dispose();
                return;
            }

            // Preparing a bundle twice replaces the entry. The new pair is stored before the old
            // share is returned; on the first preparation the default tuple has a null Share,
            // hence the null check.
            var replaced = preparedEagerBundles.GetValueOrDefault(address.bundle);
            preparedEagerBundles[address.bundle] = (share, cache);
            replaced.Share?.Dispose();
            onSuccess();
        }, onError);

    public abstract bool IsAlreadyPrepared(Address address);

    public void Dispose()
    {
        // Set before the shares go, for preparations that are still loading and will look at it
        // when they finish.
        disposed = true;
        foreach (var (share, _) in preparedEagerBundles.Values)
            share.Dispose();

        preparedEagerBundles.Clear();
    }

    /// <summary>Reports every failure to <paramref name="onError"/>.</summary>
    protected abstract void LoadAssetBundleAsync(
        Address address, AsyncResourceRequestOption option, Action<AssetBundle> onSuccess, Action<Exception> onError);

    /// <summary>
    /// Throws on missing or invalid data, so a subclass that calls it from LoadAssetBundleAsync
    /// must turn the exception into a call of onError.
    /// </summary>
    protected static AssetBundleUriData Decode(Address address) => AssetBundleUriData.FromBase64String(
        address.data ?? throw new InvalidDataException("address.data is empty or meaningless"));
}
