namespace KelvoCore.AssetStorage;

/// <summary>Opens bundles by name. Every file system that it hands out belongs to its receiver.</summary>
public interface IReadOnlyBundleManager : IDisposable
{
    /// <summary>Opens an eager bundle that has been prepared.</summary>
    IReadOnlyFileSystem OpenReadOnly(string bundle);

    /// <summary>Opens any bundle. A request that still waits when the manager is disposed hears of no success.</summary>
    void OpenReadOnlyAsync(
        string bundle, AsyncResourceRequestOption option, Action<IReadOnlyFileSystem> onSuccess, Action<Exception> onError);

    EagerBundlePreparationInfo GetEagerBundlePreparationInfo();

    /// <summary>Loads the eager bundles one after another, reporting after each, until one fails.</summary>
    void PrepareEagerBundlesAsync(
        AsyncResourceRequestOption option, Action<BundlePreparationProgress> onProgress,
        Action onSuccess, Action<Exception> onError);
}
