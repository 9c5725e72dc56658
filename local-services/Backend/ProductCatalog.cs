using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Kelvo.LocalServices;

/// <summary>Makes the back-end's catalogue from the built content's list of products, in that list's order.</summary>
internal static class ProductCatalog
{
    /// <summary>Null when the content has no such list.</summary>
    public static List<Item>? Read(string contentFolder)
    {
        var path = Path.Combine(contentFolder, "products.json");
        return File.Exists(path)
            ? JsonSerializer.Deserialize<List<Item>>(File.ReadAllBytes(path), JsonSerializerOptions.Web)
            : null;
    }

    public sealed record Item(string ItemId, string ItemClass, string[] Tags)
    {
        public string CustomData => $$"""{"kelvo_hub_id":"{{HubId}}"}""";

        /// <summary>The item's id at the sharing service, which stays the same through every build.</summary>
        internal string HubId => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(ItemId)), 0, 12);
    }
}
