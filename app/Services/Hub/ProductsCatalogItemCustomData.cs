namespace Kelvo.Util;

/// <summary>The JSON that an item of the back-end's catalogue carries.</summary>
public sealed class ProductsCatalogItemCustomData
{
    /// <summary>The item's id on the sharing service.</summary>
    public string? kelvo_hub_id;
}
