using KelvoCore.AssetStorage;

namespace Kelvo.Util;

/// <summary>The downloaders that every asset storage of the process shares.</summary>
public static class AssetBundleDownloaderUtil
{
    public static AssetBundleDownloader Eager { get; } = new(CacheType.Persistent, "KelvoCoreEager");

    public static AssetBundleDownloader Lazy { get; } = new(CacheType.Temporary, "KelvoCoreLazy");

    /// <summary>For the bundles of what is loaded by address.</summary>
    public static AssetBundleDownloader Addressable { get; } = new(CacheType.Temporary, "KelvoAddressable");
}
