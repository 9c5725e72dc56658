namespace Kelvo.Backend;

/// <summary>The player that a login found or made.</summary>
public sealed record BackendLogin(string PlayerId, bool IsNew);

/// <summary>A preset that the back-end offers.</summary>
/// <param name="ItemId">The resource name of its group.</param>
/// <param name="ItemClass">The type of its group.</param>
/// <param name="CustomData">A JSON text that holds its <c>kelvo_hub_id</c>.</param>
public sealed record CatalogItem(string ItemId, string ItemClass, IReadOnlyList<string> Tags, string? CustomData = null);

/// <summary>An item of the catalogue that the player owns.</summary>
public sealed record InventoryItem(string ItemId);
