/*
 * Joins the engine's two storage roots, one for lasting and one for temporary data, with fixed
 * names and names from EnvironmentConfig. Each path is worked out anew on every read, so it
 * follows a change in what it is built from. No folder is made here.
 */
using Kelvo.Engine.Files;

namespace KelvoSDK;

/// <summary>Names every file and folder of the client.</summary>
public static class PathUtil
{
    public static string PersistentDataPath => Folders.Files;

    public static string TemporaryCachePath => Folders.Temporary;

    public static string PersistentBaseDirectory => Path.Combine(PersistentDataPath, EnvironmentConfig.BaseDirectoryName);

    public static string TemporaryBaseDirectory => Path.Combine(TemporaryCachePath, EnvironmentConfig.BaseDirectoryName);

    public static string OAuthFilePath => Path.Combine(PersistentDataPath, $"{EnvironmentConfig.SymbolPrefix}_account");

    /// <summary>
    /// LocalStorage compares this with the path that it last loaded from, and reloads when the two
    /// differ.
    /// </summary>
    public static string LocalStorageFilePath =>
        Path.Combine(PersistentDataPath, $"{EnvironmentConfig.SymbolPrefix}_localstorage");

    public static string ModelCacheDirectoryPath => Path.Combine(PersistentDataPath, "KelvoCharacter", "production");

    public static string MultiplayCharacterModelVersionCacheDirectoryPath =>
        Path.Combine(TemporaryBaseDirectory, "multiplay_character_model_version_cache_files");

    /// <summary>
    /// CacheFolder throws an ArgumentException for a name that is empty, is ".." or holds a
    /// separator.
    /// </summary>
    public static string MultiplayCharacterModelVersionCacheFilePath(string fileName) =>
        new CacheFolder(MultiplayCharacterModelVersionCacheDirectoryPath).PathOf(fileName);

    public static string TemporaryKeyValueStorageFilePath(string storageName) =>
        Path.Combine(TemporaryBaseDirectory, "keyvaluestorages", storageName);
}
