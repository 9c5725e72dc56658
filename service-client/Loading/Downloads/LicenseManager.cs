namespace KelvoSDK;

/// <summary>Keeps the download cache's entries and their files together.</summary>
public static class LicenseManager
{
    public static CachedLicense LicenseCache(DownloadLicense license) => new(license);

    /// <summary>Gives the model's entry, but only while its file is there.</summary>
    public static CachedLicense? LoadExistLicense(string? characterModelId) =>
        CachedLicense.Find(characterModelId) is { } cached && ModelCacheFile.ExistsFile(cached.filePath) ? cached : null;

    public static void CleanCache(uint maxCacheCount)
    {
        foreach (var evicted in CachedLicense.CleanCache(maxCacheCount))
            ModelCacheFile.DeleteFile(evicted.filePath);
    }
}
