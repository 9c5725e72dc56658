/*
 * Holds what the back-end says of the user and applies it to the presets. LoadCatalogAndInventory
 * fetches the catalogue, then the inventory, and hands both to UpdateInventoryAndCatalog, which
 * ends by rebuilding the preset lists. The daily request is separate: NeedDailyRequest tells
 * whether it is due, but DailyRequest does not ask it, so that is left to the caller.
 */
using Kelvo.Backend;
using Kelvo.Engine.Drawing;
using Kelvo.Util;

namespace Kelvo.Main;

/// <summary>The user's state at the game back-end, above all the presets on offer. One lives for the whole run.</summary>
public sealed partial class BackendUserModel(bool forceEnableDummyItemsForDebug, Texture2D fallbackThumbnail)
{
    public const string normalItemPrefix = "orvane/KelvoMobile/";
    public const string dummyItemPrefix = "orvane/dummy/";

    /// <summary>A campaign's day begins at midnight in this time zone.</summary>
    private static readonly TimeSpan CampaignZone = TimeSpan.FromHours(9);

    private HashSet<string> newItemIds = [];
    private bool isRunningDailyRequest;
    /// <summary>
    /// The initial value makes the request due until one succeeds. After a success at 14:59 UTC,
    /// which is 23:59 in the campaign's zone, it is due again from 15:00 UTC.
    /// </summary>
    private DateTimeOffset lastDailyRequestSucceeded = DateTimeOffset.MinValue;

    /// <summary>Whether the next load also offers the catalogue's test items.</summary>
    public bool EnableDummyItemsByAccount { get; set; }

    /// <summary>What the user owned at the last load.</summary>
    public IReadOnlySet<string> InventoryItemIds { get; private set; } = new HashSet<string>();

    public static void GetUserInventory(Action<IReadOnlyList<InventoryItem>> onSucceeded, Action<BackendError> onError) =>
        BackendClient.GetInventory(onSucceeded, onError);

    public static void SetCurrentCampaignFlag(Action onSucceeded, Action<BackendErrorException> onError) =>
        BackendClient.RunCloudFunction("SetCurrentCampaignFlag", onSucceeded, AsException(onError));

    public void LoadCatalogAndInventory(Action onSucceeded, Action<Exception> onError)
    {
        // Thrown straight at the caller, not passed to onError, and before any request is sent.
        if (forceEnableDummyItemsForDebug)
            throw new InvalidOperationException("Can not use this flag.");

        // The inventory is requested only once the catalogue has come, so a failure of either call
        // leaves the old state untouched.
        BackendClientUtil.GetProductCatalogItems(
            catalog => GetUserInventory(
                inventory => Callback.Report(() => UpdateInventoryAndCatalog(catalog, inventory), onSucceeded, onError),
                AsException(onError)),
            AsException(onError));
    }

    public void UpdateInventoryAndCatalog(IReadOnlyList<CatalogItem> catalogItems, IEnumerable<InventoryItem> inventory)
    {
        // Has to be set before the presets are loaded, because each new preset asks IsNewItem for
        // its mark.
        newItemIds = [.. catalogItems.Where(item => item.Tags.Contains("NewItem")).Select(item => item.ItemId)];
        InventoryItemIds = inventory.Select(item => item.ItemId).ToHashSet();
        LoadPresetModelsWithBackend(catalogItems);
    }

    public bool IsNewItem(CatalogItem item) => newItemIds.Contains(item.ItemId);

    /// <summary>Whether no daily request has succeeded yet on this day of the campaign.</summary>
    public bool NeedDailyRequest(DateTimeOffset now) => now.Offset == TimeSpan.Zero
        ? (now + CampaignZone).Date != (lastDailyRequestSucceeded + CampaignZone).Date
        : throw new ArgumentException("specify utc DateTimeOffset");

    /// <param name="onResponse">Gets null for a success.</param>
    public void DailyRequest(DateTimeOffset now, Action<Exception?> onResponse)
    {
        // The refused call gets its answer at once, and the running one keeps its flag and its
        // callback.
        if (isRunningDailyRequest)
        {
            onResponse(new InvalidOperationException("isRunningDailyRequest"));
            return;
        }

        isRunningDailyRequest = true;
        SetCurrentCampaignFlag(() => Respond(null), Respond);

        void Respond(Exception? error)
        {
            // Records when the request was started, not when it was answered. One that crosses
            // midnight counts for the old day, so the new day still needs its own.
            if (error is null)
                lastDailyRequestSucceeded = now;

            // Cleared before the callback, so that onResponse may start another request without
            // being refused.
            isRunningDailyRequest = false;
            onResponse(error);
        }
    }

    private static Action<BackendError> AsException(Action<BackendErrorException> onError) =>
        error => onError(new BackendErrorException(error));

    /// <summary>
    /// Case matters in the prefixes. "orvane/dummy/hat" passes only while one of the two flags is
    /// set, and other prefixes are never offered.
    /// </summary>
    private bool IsWhitelisted(string itemId) => itemId.StartsWith(normalItemPrefix, StringComparison.Ordinal)
        || ((forceEnableDummyItemsForDebug || EnableDummyItemsByAccount)
            && itemId.StartsWith(dummyItemPrefix, StringComparison.Ordinal));
}
