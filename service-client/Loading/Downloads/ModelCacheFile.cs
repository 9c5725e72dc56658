using Kelvo.Engine;

namespace KelvoSDK;

/// <summary>Keeps the files of the download cache: one VRM file for each model, as it was downloaded.</summary>
public static class ModelCacheFile
{
    private static CacheFolder Folder => new(PathUtil.ModelCacheDirectoryPath);

    /// <summary>Gives the file's path, and makes its folder.</summary>
    public static string SaveModelFilePath(string fileName)
    {
        Directory.CreateDirectory(Folder.Location);
        return Folder.PathOf(fileName);
    }

    public static void WriteBytes(string? fileName, byte[] bytes) => Folder.Write(fileName, bytes);

    public static byte[] ReadBytes(string? fileName) => Folder.Read(fileName);

    public static bool ExistsFile(string? fileName) => Folder.Has(fileName);

    public static void DeleteFile(string? fileName) => Folder.Delete(fileName);
}

/// <summary>Reads a model from the download cache.</summary>
public sealed class ModelFileLoad : IModelLoadable
{
    public byte[] Load(DownloadLicense license)
    {
        var cached = CachedLicense.Find(license.character_model_id)
            ?? throw new FileNotFoundException($"CharacterModel {license.character_model_id} is not found");
        var bytes = ModelCacheFile.ReadBytes(cached.filePath);
        cached.UpdateLastAccessTime();
        Callback.Run(cached.Save);
        return bytes;
    }

    public void Drop(DownloadLicense license)
    {
        if (CachedLicense.Find(license.character_model_id) is not { } cached || !cached.IsSameModel(license))
            return;

        cached.Clean();
        ModelCacheFile.DeleteFile(cached.filePath);
        LocalStorage.Save();
    }
}

/// <summary>Puts a model into the download cache, in the place of its earlier version.</summary>
public sealed class ModelFileSave : IModelSavable
{
    public void Save(DownloadLicense license, byte[] downloadedData)
    {
        var cached = new CachedLicense(license);
        ModelCacheFile.WriteBytes(cached.filePath, downloadedData);
        if (CachedLicense.Find(license.character_model_id) is { } earlier && earlier.filePath != cached.filePath)
            ModelCacheFile.DeleteFile(earlier.filePath);

        cached.Save();
    }
}
