namespace KelvoSDK;

/// <summary>Removes entries from a cache's index, together with their files, and saves the index.</summary>
public sealed class CacheFileCleaner(CacheFileInfoStorage index, CacheFolder files)
{
    /// <summary>Leaves the entries that were used last.</summary>
    public void Clean(uint maxCacheCount) =>
        Remove(Eviction.Oldest(index.ToArray(), pair => pair.Value.LastAccessTime, maxCacheCount));

    public void CleanExpiredCacheFile() => Remove(index.ToArray().Where(pair => pair.Value.IsExpired()));

    private void Remove(IEnumerable<KeyValuePair<string, CacheFileInfo>> pairs)
    {
        foreach (var (key, entry) in pairs)
        {
            files.Delete(entry.FilePath);
            index.RemoveKey(key);
        }

        index.Save();
    }
}
