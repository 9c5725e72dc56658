using Kelvo.Engine.Files;
using static KelvoCore.AssetStorage.EditableBundleCatalog;

namespace KelvoCore.AssetStorage;

/// <summary>Gets its bundles from a downloader, which it shares with others.</summary>
/// <param name="locate">Turns an address of the catalogue into the one to ask now; it is called for every load.</param>
public sealed class RemoteAssetBundleBundleLoader(AssetBundleDownloader assetBundleDownloader, Func<Uri, Uri>? locate = null)
    : AssetBundleLoader
{
    private readonly AssetBundleDownloader assetBundleDownloader = Argument.NotNull(assetBundleDownloader);

    public override bool IsAlreadyPrepared(Address address)
    {
        var data = Decode(address);
        return assetBundleDownloader.CheckIsCached(data.Uri, data.CacheName ?? address.bundle, data.Hash, data.Crc);
    }

    protected override void LoadAssetBundleAsync(
        Address address, AsyncResourceRequestOption option, Action<AssetBundle> onSuccess, Action<Exception> onError)
    {
        // The downloader never answers within the call, so nothing that a callback throws is caught here.
        try
        {
            var data = Decode(address);
            var timeout = Argument.NotNull(option).TimeoutMilliseconds;
            var uri = locate?.Invoke(data.Uri) ?? data.Uri;
            assetBundleDownloader.Load(uri, data.CacheName ?? address.bundle, data.Hash, data.Crc, timeout, onSuccess, onError);
        }
        catch (Exception error)
        {
            onError(error);
        }
    }
}
