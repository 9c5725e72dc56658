using Kelvo.Engine;

namespace KelvoSDK;

/// <summary>Reads a model from the cache of other players' models.</summary>
public sealed class CharacterModelVersionFileLoad(CacheFileInfoStorage index, CacheFolder files) : IModelLoadable
{
    public byte[] Load(DownloadLicense license)
    {
        var entry = index.GetObject(license.FileName())
            ?? throw new FileNotFoundException($"CharacterModelVersion {license.FileName()} is not found");
        var bytes = files.Read(entry.FilePath);
        entry.UpdateLastAccessTime();
        Callback.Run(index.Save);
        return bytes;
    }

    public void Drop(DownloadLicense license)
    {
        index.RemoveKey(license.FileName());
        files.Delete(license.FileName());
        index.Save();
    }
}

/// <summary>Puts a model into the cache of other players' models, beside any other versions of it.</summary>
public sealed class CharacterModelVersionFileSave(CacheFileInfoStorage index, CacheFolder files) : IModelSavable
{
    public void Save(DownloadLicense license, byte[] downloadedData)
    {
        var entry = new CacheFileInfo
        {
            FilePath = license.FileName(), ExpiresAt = license.ExpiresAtDateTime(), LastAccessTime = DateTime.Now,
        };
        files.Write(entry.FilePath, downloadedData);
        index.SetValue(entry.FilePath, entry);
        index.Save();
    }
}
