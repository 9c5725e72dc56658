using Kelvo.Engine;

namespace KelvoSDK.Extension.Multiplay;

/// <summary>Reads a shared licence, and chooses between the cache of other players' models and a download.</summary>
public static class MultiplayModelLoaderFactory
{
    public static void Create(
        string? downloadLicenseId, ICoroutineHandlable coroutineHandler, HubModelDeserializerOption option,
        Action<IModelLoader> onSuccess, Action<ApiErrorFormat>? onError) =>
        HubMultiplayApi.GetDownloadLicense(
            downloadLicenseId,
            license => Callback.Report(
                () => Choose(license, coroutineHandler, option),
                onSuccess,
                error => onError?.Invoke(ApiErrorFormat.Unknown(error.Message))),
            onError);

    private static IModelLoader Choose(DownloadLicense license, ICoroutineHandlable handler, HubModelDeserializerOption option)
    {
        var index = CacheFileInfoStorage.MultiplayCharacterModelVersion;
        var files = new CacheFolder(PathUtil.MultiplayCharacterModelVersionCacheDirectoryPath);
        var cleaner = new CacheFileCleaner(index, files);
        var name = license.FileName();
        if (files.Has(name))
            index.GetObject(name)?.UpdateToLongestExpirationTime(license.ExpiresAtDateTime());

        // A cache that cannot be tidied must not keep a model from loading.
        Callback.Run(cleaner.CleanExpiredCacheFile);
        if (index.GetObject(name) is { } entry && files.Has(name))
        {
            // Somebody else's download must not take it for one that is no longer used, before the worker has read it.
            entry.UpdateLastAccessTime();
            var reader = new CharacterModelVersionFileLoad(index, files);
            return new ModelCachedLoader(license, handler, WorkerTaskQueue.Instance, reader);
        }

        Callback.Run(unchecked(option.MaxCacheCount - 1), cleaner.Clean);
        var cache = new CharacterModelVersionFileSave(index, files);
        return new ModelDownloadLoader(license, cache, HubMultiplayApi.GetDownloadLicenseDownload, option.DownloadTimeout);
    }
}
