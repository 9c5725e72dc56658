using static KelvoCore.AssetStorage.EditableBundleCatalog;

namespace KelvoCore.AssetStorage;

/// <summary>Turns one kind of bundle address into an open bundle: a file system, and the source of further ones.</summary>
public interface IBundleLoader : IDisposable
{
    /// <summary>Opens a bundle that has been prepared.</summary>
    void Load(Address address, out IReadOnlyFileSystem result, out IUnownedResourceCache<IReadOnlyFileSystem> cache);

    /// <summary>The bundle stays loaded until the last of its file systems is disposed.</summary>
    void LoadAsync(
        Address address, AsyncResourceRequestOption option,
        Action<IReadOnlyFileSystem, IUnownedResourceCache<IReadOnlyFileSystem>> onSuccess, Action<Exception> onError);

    /// <summary>
    /// Loads a bundle and keeps it until the loader is disposed. One that arrives after that is dropped unreported.
    /// </summary>
    void PrepareEagerBundleAsync(Address address, AsyncResourceRequestOption option, Action onSuccess, Action<Exception> onError);

    /// <summary>Whether preparing the bundle would need no download.</summary>
    bool IsAlreadyPrepared(Address address);
}
