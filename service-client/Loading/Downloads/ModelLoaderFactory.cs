using Kelvo.Engine;

namespace KelvoSDK;

/// <summary>Chooses between the download cache and a download, and asks for a licence where one is needed.</summary>
public static class ModelLoaderFactory
{
    /// <summary>Calls exactly one of the callbacks, also when nobody is signed in or the disk fails.</summary>
    public static void Create(
        CharacterModel characterModel, ICoroutineHandlable coroutineHandler, HubModelDeserializerOption option,
        Action<IModelLoader> onSuccess, Action<ApiErrorFormat>? onError)
    {
        Callback.Report(() => LicenseManager.LoadExistLicense(characterModel.id), cached =>
        {
            if (cached is { } valid && valid.IsAvailable(characterModel))
                onSuccess(FromCache(valid.downloadLicense));
            else
                Callback.Report(() => HubApi.PostDownloadLicense(characterModel.id, OnLicense, onError), () => { }, Fail);
        }, Fail);

        void OnLicense(DownloadLicense license) => Callback.Report(() => Choose(license), onSuccess, Fail);

        IModelLoader Choose(DownloadLicense license)
        {
            // The cache is asked anew, since other loads went on while the licence was on its way.
            if (LicenseManager.LoadExistLicense(characterModel.id) is { } cached && cached.IsSameModel(license))
            {
                cached.UpdateDownloadLicense(license);
                Callback.Run(cached.Save);
                return FromCache(license);
            }

            if (option.MaxCacheCount != 1)
                Callback.Run(unchecked(option.MaxCacheCount - 1), LicenseManager.CleanCache);

            return new ModelDownloadLoader(
                license, new ModelFileSave(), HubApi.GetDownloadLicenseDownload, option.DownloadTimeout);
        }

        IModelLoader FromCache(DownloadLicense license) =>
            new ModelCachedLoader(license, coroutineHandler, WorkerTaskQueue.Instance, new ModelFileLoad());

        void Fail(Exception error) => onError?.Invoke(ApiErrorFormat.Unknown(error.Message));
    }
}
