using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using KelvoCore.Common;

namespace KelvoCore.AssetStorage;

/// <summary>
/// Loads bundles through a file cache, in which each has a folder of its own that holds only its current version.
/// </summary>
public sealed class AssetBundleDownloader(CacheType cacheType, string cacheGroupId)
{
    private const string ForbiddenChars = "\t\r\n\\/:*?\"' ";

    /// <summary>
    /// The loads that wait for a folder in use: a new storage may ask for what the one before is still fetching.
    /// </summary>
    private static readonly Dictionary<string, Queue<Action>> Waiting = [];

    private readonly string cacheGroupId = ValidName(cacheGroupId, nameof(cacheGroupId));

    static AssetBundleDownloader() => FrameLoop.Ended.AddListener(Waiting.Clear);

    private string RootCacheDirPath => PortablePath.Combine(
        cacheType switch
        {
            CacheType.NoCaching or CacheType.Temporary => Folders.Temporary,
            CacheType.Persistent => Folders.Cache,
            _ => throw new InvalidOperationException($"Unknown CacheType: {cacheType}"),
        },
        "KelvoCoreAB", cacheGroupId);

    public bool CheckIsCached(Uri uri, string name, Hash128 hash, uint crc) =>
        IsValidName(name) && File.Exists(GetCacheFilePath(name, hash, crc));

    /// <summary>Answers in a later frame. The bundle belongs to its receiver.</summary>
    public void Load(
        Uri uri, string name, Hash128 hash, uint crc, int? timeoutMilliseconds, Action<AssetBundle> onSuccess,
        Action<Exception> onError)
    {
        ArgumentNullException.ThrowIfNull(uri);
        ValidName(name, nameof(name));
        ArgumentNullException.ThrowIfNull(onSuccess);
        ArgumentNullException.ThrowIfNull(onError);

        var path = GetCacheFilePath(name, hash, crc);
        var folder = FolderOf(path);
        var load = new CachedLoad(uri, path, crc, timeoutMilliseconds, keepFile: cacheType != CacheType.NoCaching);
        if (Waiting.TryAdd(folder, []))
            Start();
        else
            Waiting[folder].Enqueue(Start);

        void Start() => load.Start(Leaving(folder, onSuccess), Leaving(folder, onError));
    }

    /// <summary>Names come from a downloaded catalogue and become folders, so none may lead out of its parent.</summary>
    internal static string ValidName(string name, string what) =>
        IsValidName(name) ? name : throw new ArgumentException($"{what} is not valid ({name})");

    private static bool IsValidName(string? name) =>
        name?.Trim('.') is { Length: > 0 } && !name.Any(letter => char.IsControl(letter) || ForbiddenChars.Contains(letter));

    private static Action<T> Leaving<T>(string folder, Action<T> report) => result =>
    {
        if (Waiting[folder].TryDequeue(out var next))
            next();
        else
            Waiting.Remove(folder);

        report(result);
    };

    private string GetCacheFilePath(string name, Hash128 hash, uint crc) =>
        PortablePath.Combine(RootCacheDirPath, name, $"{hash}_{crc:x8}.bundle");

    /// <summary>
    /// The folder gets emptied, so it must be a direct child of the group's, however the system reads its name.
    /// </summary>
    private string FolderOf(string cacheFilePath)
    {
        var folder = Path.GetDirectoryName(Path.GetFullPath(cacheFilePath))!;
        return Path.GetDirectoryName(folder) == Path.GetFullPath(RootCacheDirPath)
            ? folder
            : throw new ArgumentException($"{cacheFilePath} lies outside its cache group.");
    }
}
