namespace KelvoCore.AssetStorage;

/// <summary>A storage whose eager bundles must be prepared before its first synchronous read.</summary>
public interface IBundleAssetStorage : IAssetStorage
{
    /// <summary>What a preparation would have to download.</summary>
    EagerBundlePreparationInfo GetEagerBundlePreparationInfo();

    void PrepareEagerBundlesAsync(
        AsyncResourceRequestOption option, Action<BundlePreparationProgress> onProgress,
        Action onSuccess, Action<Exception> onError);
}
