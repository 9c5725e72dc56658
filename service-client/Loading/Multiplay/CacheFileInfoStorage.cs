using System.Globalization;
using Kelvo.Engine;

namespace KelvoSDK;

/// <summary>
/// Is the index of a cache, for any thread. The entries that it hands out are its own, and are changed in place.
/// </summary>
public sealed class CacheFileInfoStorage
{
    private readonly Lock gate = new();
    private readonly OrderedDictionary<string, CacheFileInfo> entries = [];
    private readonly string path;

    private CacheFileInfoStorage(string path) => this.path = path;

    /// <summary>The index of other players' models is opened at its first use, on the main thread.</summary>
    public static CacheFileInfoStorage MultiplayCharacterModelVersion
    {
        get
        {
            const string Name = "multiplay_character_model_version_cache";
            if (field?.path != PathUtil.TemporaryKeyValueStorageFilePath(Name))
                field = InitializeInstanceForce(Name, PathUtil.MultiplayCharacterModelVersionCacheDirectoryPath);

            return field;
        }
    }

    /// <summary>
    /// Opens an index. One that cannot be read goes, and so do the files that nothing would ever remove without it.
    /// </summary>
    public static CacheFileInfoStorage InitializeInstanceForce(string storageName, string cacheFolder)
    {
        var index = new CacheFileInfoStorage(PathUtil.TemporaryKeyValueStorageFilePath(storageName));
        try
        {
            if (File.Exists(index.path))
                index.Read();
        }
        catch (Exception error)
        {
            Log.Exception(error);
            index.entries.Clear();
            File.Delete(index.path);
            if (Directory.Exists(cacheFolder))
                Directory.Delete(cacheFolder, recursive: true);
        }

        return index;
    }

    public CacheFileInfo? GetObject(string key)
    {
        lock (gate)
            return entries.GetValueOrDefault(key);
    }

    public void SetValue(string key, CacheFileInfo value)
    {
        lock (gate)
            entries[key] = value;
    }

    public bool RemoveKey(string key)
    {
        lock (gate)
            return entries.Remove(key);
    }

    public KeyValuePair<string, CacheFileInfo>[] ToArray()
    {
        lock (gate)
            return [.. entries];
    }

    /// <summary>
    /// Nothing is flushed to the disk, since this runs between two frames whenever somebody arrives. A power cut can only cost
    /// the cache.
    /// </summary>
    public void Save()
    {
        lock (gate)
        {
            var pairs = entries.Select(pair => new StoredPair(
                pair.Key, new StoredEntry(pair.Value.FilePath, TextOf(pair.Value.LastAccessTime), TextOf(pair.Value.ExpiresAt))));
            var beside = $"{path}.tmp";
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(beside, ServiceJson.Write(new StoredIndex([.. pairs])));
            File.Move(beside, path, overwrite: true);
        }
    }

    private static string TextOf(DateTime? time) => time?.ToString("o", CultureInfo.InvariantCulture) ?? "";

    private static DateTime? TimeOf(string? text)
    {
        try
        {
            return ServiceDate.ParseOptional(text);
        }
        catch (FormatException error)
        {
            Log.Exception(error);
            return null;
        }
    }

    private void Read()
    {
        foreach (var (key, stored) in ServiceJson.Read<StoredIndex>(File.ReadAllText(path))._data ?? [])
        {
            entries.TryAdd(key, new CacheFileInfo
            {
                FilePath = stored._filePath ?? "",
                LastAccessTime = TimeOf(stored._lastAccessTime) ?? DateTime.MinValue,
                ExpiresAt = TimeOf(stored._expiresAt),
            });
        }
    }

    private sealed record StoredIndex(List<StoredPair>? _data);

    private sealed record StoredPair(string _key, StoredEntry _value);

    private sealed record StoredEntry(string? _filePath, string? _lastAccessTime, string? _expiresAt);
}
