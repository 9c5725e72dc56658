using System.Text.Json.Serialization;

namespace Kelvo.AssetStorage;

/// <summary>Where the asset catalogue and its hash are published.</summary>
public sealed class AssetStorageSettings
{
    /// <summary>The catalogue's JSON, packed with gzip.</summary>
    [JsonInclude, JsonPropertyName("_assetCatalogJsonUrl")]
    public string AssetCatalogJsonUrl { get; private set; } = "";

    /// <summary>The SHA-256 of the unpacked JSON, in lowercase hexadecimal digits.</summary>
    [JsonInclude, JsonPropertyName("_assetCatalogHashUrl")]
    public string AssetCatalogHashUrl { get; private set; } = "";

    /// <summary>How long each of the two may take; null waits for ever.</summary>
    [JsonIgnore]
    public TimeSpan? Timeout { get; private set; }

    public static AssetStorageSettings Create(string assetCatalogJsonUrl, string assetCatalogHashUrl, TimeSpan? timeout = null) =>
        new() { AssetCatalogJsonUrl = assetCatalogJsonUrl, AssetCatalogHashUrl = assetCatalogHashUrl, Timeout = timeout };
}
