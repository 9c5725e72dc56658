namespace KelvoSDK;

/// <summary>The service grants the download of one version of a model, for a time.</summary>
public struct DownloadLicense
{
    public string? id;
    public string? character_model_id;
    public string? character_model_version_id;
    public string? expires_at;

    /// <exception cref="FormatException">The time is missing or malformed.</exception>
    public readonly DateTime ExpiresAtDateTime() => ServiceDate.Parse(expires_at);

    /// <summary>The caches keep the downloaded file under this name.</summary>
    public readonly string FileName() => $"{character_model_id}_{character_model_version_id}";
}
