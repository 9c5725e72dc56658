using System.Text.Json;

namespace KelvoSDK;

/// <summary>
/// The download cache has one of these for each model, kept in <see cref="LocalStorage"/> under the model's id.
/// </summary>
public struct CachedLicense(DownloadLicense license)
{
    public DownloadLicense downloadLicense = license;

    /// <summary>This is a name inside the cache's folder, not a path.</summary>
    public string? filePath = license.FileName();

    public DateTime lastAccessTime = DateTime.Now;

    private readonly string Key => downloadLicense.character_model_id ?? "";

    /// <summary>Takes the entries used longest ago out of the storage's memory, and returns them.</summary>
    public static List<CachedLicense> CleanCache(uint maxCacheCount)
    {
        var all = LocalStorage.GetGenericObjectArray<CachedLicense>();
        var evicted = Eviction.Oldest(all, cached => cached.lastAccessTime, maxCacheCount);
        evicted.ForEach(cached => cached.Clean());
        return evicted;
    }

    public readonly bool IsSameModel(DownloadLicense otherLicense) =>
        Is(otherLicense.character_model_id, otherLicense.character_model_version_id);

    public readonly bool IsSameModel(CharacterModel characterModel) =>
        Is(characterModel.id, characterModel.latest_character_model_version.id);

    /// <summary>A licence whose time cannot be read counts as expired, so that a new one is asked for.</summary>
    public readonly bool IsExpired()
    {
        try
        {
            return DateTime.UtcNow > downloadLicense.ExpiresAtDateTime().ToUniversalTime();
        }
        catch (FormatException)
        {
            return true;
        }
    }

    public readonly bool IsAvailable(CharacterModel characterModel) => !IsExpired() && IsSameModel(characterModel);

    public void UpdateDownloadLicense(DownloadLicense newDownloadLicense) => this = new CachedLicense(newDownloadLicense);

    public void UpdateLastAccessTime() => lastAccessTime = DateTime.Now;

    public readonly void Save()
    {
        LocalStorage.SetValue(Key, this);
        LocalStorage.Save();
    }

    /// <summary>Removes the entry; the file learns of it at the next save.</summary>
    public readonly void Clean() => LocalStorage.DeleteKey(Key);

    /// <returns>Null also for an entry that cannot be read, which the next download then replaces.</returns>
    internal static CachedLicense? Find(string? characterModelId)
    {
        try
        {
            return LocalStorage.GetGenericObject<CachedLicense?>(characterModelId ?? "");
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private readonly bool Is(string? modelId, string? versionId) =>
        downloadLicense.character_model_id == modelId && downloadLicense.character_model_version_id == versionId;
}
