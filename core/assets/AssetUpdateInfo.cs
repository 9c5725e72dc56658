using KelvoCore.AssetStorage;

namespace KelvoCore.Common.AssetTypes;

/// <summary>Finds an asset's current id by its resource name: ids change from one catalogue to the next, names do not.</summary>
public sealed class AssetUpdateInfo(EditableAssetCatalog editableCatalog)
{
    public string GetUpdatedId(string resourceName) => editableCatalog.ContainsAssetName(resourceName)
        ? editableCatalog.GetAssetByName(resourceName).id
        : throw new KeyNotFoundException($"ResourceName `{resourceName}' not found");
}
