/*
 * Creates the remote bundle storage, measures what it lacks and then either asks the user or
 * prepares the bundles at once; both ways end in StartDailyRequest. The storage lives in the
 * model, so it must be created before bundles are prepared. Every failure meets in one handler,
 * which drops the storage and offers a retry that connects and creates it anew.
 */
using System.Globalization;
using Kelvo.AssetStorage;
using KelvoCore.AssetStorage;

namespace Kelvo.Main;

// The step of the login that fetches the catalogue and the bundles without which no character can be built.
public sealed partial class MainViewModel
{
    /// <summary>What the present storage still has to download.</summary>
    public EagerBundlePreparationInfo? EagerBundlePreparationInfo
    {
        get;
        // Names the description because that is computed from this value and has no setter of its
        // own.
        set => Set(ref field, value, nameof(BundleDownloadConfirmationDescription));
    }

    public string BundleDownloadConfirmationDescription
    {
        get
        {
            double bytes = EagerBundlePreparationInfo?.TotalDownloadSize ?? 0;
            // The first match wins, so the largest unit comes first: 2,500,000 bytes give 2.5 and
            // MB, 999 stay 999 B, and null counts as 0 B.
            var (amount, unit) = bytes switch
            {
                >= 1e9 => (bytes / 1e9, "GB"),
                >= 1e6 => (bytes / 1e6, "MB"),
                >= 1e3 => (bytes / 1e3, "KB"),
                _ => (bytes, "B"),
            };
            var format = Messages.Main.View.MainTransform.BundleDownloadConfirmation.Description;
            return string.Format(CultureInfo.CurrentCulture, format, amount, unit);
        }
    }

    public void DownloadBundlesWithConfirmation()
    {
        BundleDownloadProgress.Progress = 0;
        ActiveOverlay = Overlay.BundleDownloadProgress;
        // The cast precedes the division, so 3 of 4 bundles give 0.75.
        PrepareBundles(done => BundleDownloadProgress.Progress = (float)done.numPreparedBundles / done.numAllBundles, () =>
        {
            ActiveOverlay = Overlay.None;
            StartDailyRequest();
        });
    }

    /// <summary>Looks for the services again too, since the download may have failed because they died.</summary>
    public void RetryToDownloadBundlesWithConfirmation() =>
        model.Connect(() => CreateAssetStorage(_ => DownloadBundlesWithConfirmation()), OnAssetStoragePreparationFailed);

    public void DisposeAssetStorage() => model.SetAssetStorage(null);

    private void CreateAssetStorageAndCheckBundles()
    {
        DisposeAssetStorage();
        CreateAssetStorage(storage =>
        {
            // With nothing to download the bundles are still prepared, only without question or
            // progress.
            var missing = storage.GetEagerBundlePreparationInfo();
            EagerBundlePreparationInfo = missing;
            if (missing.TotalDownloadCount > 0)
                AskToDownloadBundles();
            else
                PrepareBundles(_ => { }, StartDailyRequest);
        });
    }

    private void CreateAssetStorage(Action<IBundleAssetStorage> onCreated) =>
        AssetStorageUtil.CreateRemoteBundleAssetStorage(model.AssetStorageSettings, storage =>
        {
            // Stored before the callback runs, since PrepareBundles reads it from the model.
            model.SetAssetStorage(storage);
            onCreated(storage);
        }, OnAssetStoragePreparationFailed);

    private void PrepareBundles(Action<BundlePreparationProgress> onProgress, Action onPrepared) =>
        model.assetStorage!.PrepareEagerBundlesAsync(
            new AsyncResourceRequestOption((int)model.bundleTimeout.TotalMilliseconds), onProgress, onPrepared,
            OnAssetStoragePreparationFailed);

    /// <summary>The login goes on, and waits for the retry.</summary>
    private void OnAssetStoragePreparationFailed(Exception error)
    {
        // A late failure must not touch the storage or the screen once this view model is
        // disposed.
        if (isDisposed)
            return;

        DisposeAssetStorage();
        Log.Exception(error);
        ActiveOverlay = Overlay.BundleDownloadRetry;
    }
}
