/*
 * Checks a bundle's location and options, then loads it through the shared Addressable downloader.
 * BeginOperation starts the work, and Load, Retry and Succeed carry it on until the ProvideHandle
 * is told of success or failure. Bad input goes to Refuse and is not retried, since another try
 * would meet the same values.
 */
using Kelvo.Engine.Files;
using Kelvo.Util;

namespace Kelvo.ResourceProviders;

/// <summary>One request for a bundle, with its retries, and after its success the bundle.</summary>
public sealed class KelvoAssetBundleResource(ProvideHandle provideHandle) : IAssetBundleResource
{
    private AssetBundle? assetBundle;
    private int retries;

    public AssetBundle? GetAssetBundle() => assetBundle;

    /// <summary>Unloads the bundle together with every object that was loaded from it.</summary>
    public void Unload()
    {
        assetBundle?.Unload(destroyLoadedObjects: true);
        // With the field cleared, a second call does nothing.
        assetBundle = null;
    }

    internal void BeginOperation()
    {
        var path = provideHandle.Location.InternalId;
        var invalidPath = $"Invalid path for KelvoAssetBundleProvider: {path}";
        if (!ResourceManagerConfig.ShouldPathUseWebRequest(path))
            Refuse(invalidPath);
        else if (provideHandle.Location.Data is not AssetBundleRequestOptions options)
            Refuse($"No option for KelvoAssetBundleProvider: {path}");
        else
            Callback.Report(() => new Uri(path), uri => Load(uri, options), error => Refuse(invalidPath, error));
    }

    private void Load(Uri uri, AssetBundleRequestOptions options)
    {
        var hash = Hash128.Parse(options.Hash);
        if (!hash.IsValid)
        {
            Refuse($"Invalid hash for KelvoAssetBundleProvider: {options.Hash}", new FormatException("It is no 128-bit hash."));
            return;
        }

        if (string.IsNullOrEmpty(options.BundleName))
        {
            Refuse("No bundle name for asset bundle");
            return;
        }

        // A timeout of zero or less is passed on as null.
        AssetBundleDownloaderUtil.Addressable.Load(
            uri, options.BundleName, hash, options.Crc, options.Timeout > 0 ? options.Timeout : null, Succeed, Retry);

        void Retry(Exception error)
        {
            // RetryCount counts the tries after the first. With 2, the failures find retries at 0,
            // 1 and 2, so the third one fails the handle after three loads in all.
            if (retries++ >= options.RetryCount)
            {
                provideHandle.Fail(error);
                return;
            }

            Log.Information($"Loading {uri} failed with error '{error.Message}', retrying ({retries}/{options.RetryCount})...");
            Load(uri, options);
        }
    }

    private void Succeed(AssetBundle bundle)
    {
        // The field is set first, because whoever receives this object may ask for the bundle at
        // once.
        assetBundle = bundle;
        provideHandle.Succeed(this);
    }

    private void Refuse(string reason, Exception? cause = null) => provideHandle.Fail(new InvalidDataException(reason, cause));
}
