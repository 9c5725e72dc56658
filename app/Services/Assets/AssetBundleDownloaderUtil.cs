using KelvoCore.AssetStorage;

namespace Kelvo.Util;

/// <summary>The downloaders that every asset storage of the process shares.</summary>
public static class AssetBundleDownloaderUtil
{
    public static AssetBundleDownloader Eager { get; } = new(CacheType.Persistent, "KelvoCoreEager");

    public static AssetBundleDownloader Lazy { get; } = new(CacheType.Temporary, "KelvoCoreLazy");
}
