using KelvoCore.AssetStorage;

namespace KelvoCore.Common.TransferableTypes;

/// <summary>Tells the id that the current catalogue gives a preset group.</summary>
public sealed class TransferableUpdateInfo(EditableAssetCatalog editableCatalog)
{
    public string GetUpdatedId(string resourceName) => editableCatalog.ContainsTransferableGroupName(resourceName)
        ? editableCatalog.GetTransferableGroupByName(resourceName).id
        : throw new KeyNotFoundException($"ResourceName `{resourceName}' not found");
}
