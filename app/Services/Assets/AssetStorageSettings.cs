using System.Text.Json.Serialization;

namespace Kelvo.AssetStorage;

/// <summary>Where the asset catalogue and its hash are published.</summary>
public sealed class AssetStorageSettings
{
    private Func<string>? currentOrigin;

    /// <summary>The catalogue's JSON, packed with gzip.</summary>
    [JsonInclude, JsonPropertyName("_assetCatalogJsonUrl")]
    public string AssetCatalogJsonUrl { get; private set; } = "";

    /// <summary>The SHA-256 of the unpacked JSON, in lowercase hexadecimal digits.</summary>
    [JsonInclude, JsonPropertyName("_assetCatalogHashUrl")]
    public string AssetCatalogHashUrl { get; private set; } = "";

    /// <summary>How long each of the two may take; null waits for ever.</summary>
    [JsonIgnore]
    public TimeSpan? Timeout { get; private set; }

    /// <param name="currentOrigin">Where the catalogue's server is by now, for one that can come back on another port.</param>
    public static AssetStorageSettings Create(
        string assetCatalogJsonUrl, string assetCatalogHashUrl, TimeSpan? timeout = null, Func<string>? currentOrigin = null) =>
        new()
        {
            AssetCatalogJsonUrl = assetCatalogJsonUrl, AssetCatalogHashUrl = assetCatalogHashUrl, Timeout = timeout,
            currentOrigin = currentOrigin,
        };

    /// <summary>A bundle on the catalogue's own server moves with it; any other stays where the catalogue says.</summary>
    public Uri Locate(Uri bundle) => currentOrigin is not null && OriginOf(bundle) == OriginOf(new Uri(AssetCatalogJsonUrl))
        ? new Uri(currentOrigin() + bundle.PathAndQuery)
        : bundle;

    private static string OriginOf(Uri address) => address.GetLeftPart(UriPartial.Authority);
}
