/*
 * One shared instance maps each picture's address to its texture and the UTC time of its last use,
 * which Save and Load both renew so that CleanCache drops the entries left unused longest.
 */
namespace KelvoSDK.Examples.Core;

public sealed record LoadImageCache(DateTime LastAccessTime, Texture2D Texture);

/// <summary>Keeps the most recently used pictures by their addresses. One that is dropped may still be shown somewhere.</summary>
public sealed class LoadImageCacheStorage
{
    public const int MaxCashedSize = 100, ReduceCacheCount = 10;

    private Dictionary<string, LoadImageCache> cache = [];

    public static LoadImageCacheStorage Instance { get; } = new();

    public void Save(string url, Texture2D texture)
    {
        // This trims before the insert: at 100 entries 90 stay, and a new address makes 91.
        if (cache.Count >= MaxCashedSize)
            CleanCache();

        cache[url] = new LoadImageCache(DateTime.UtcNow, texture);
    }

    public Texture2D? Load(string url)
    {
        if (!cache.TryGetValue(url, out var entry))
            return null;

        cache[url] = entry with { LastAccessTime = DateTime.UtcNow };
        return entry.Texture.OrNull();
    }

    public void CleanCache() => cache = cache
        .OrderByDescending(entry => entry.Value.LastAccessTime).Take(MaxCashedSize - ReduceCacheCount).ToDictionary();
}
