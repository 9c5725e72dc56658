using KelvoCore.AssetStorage;

namespace KelvoCore.Restorable;

/// <summary>What everything that loads assets needs: the storage, and the options of its background requests.</summary>
public sealed class RestorationInfo(IAssetStorage assetStorage, AsyncResourceRequestOption asyncResourceRequestOption)
{
    public IAssetStorage AssetStorage => assetStorage;
    public AsyncResourceRequestOption AsyncResourceRequestOption => asyncResourceRequestOption;
}
