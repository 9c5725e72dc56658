using Kelvo.Backend;

namespace Kelvo.Util;

/// <summary>Asks the back-end for the catalogue that holds the presets.</summary>
public static class BackendClientUtil
{
    public static void GetProductCatalogItems(Action<IReadOnlyList<CatalogItem>> onSucceeded, Action<BackendError> onFailed) =>
        BackendClient.GetCatalog("Products", onSucceeded, onFailed);
}
