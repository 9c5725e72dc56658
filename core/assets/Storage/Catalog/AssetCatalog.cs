namespace KelvoCore.AssetStorage.ScriptableObjects;

/// <summary>The catalogue document as it is downloaded; its fields are the keys of the JSON.</summary>
public sealed class AssetCatalog
{
    public KelvoCoreAssetCatalog kelvoCoreAssetCatalog = new();
    public BundleCatalog bundleCatalog = new();
}
