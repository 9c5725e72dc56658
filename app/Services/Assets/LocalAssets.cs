/*
 * Ties an asset storage and the local services below it into one lifetime. Open works in stages,
 * each started by the success callback of the one before: services, catalogue, eager bundles. The
 * caller gets the LocalAssets after the last stage and has to dispose it.
 */
using Kelvo.AssetStorage;
using Kelvo.Desktop;
using KelvoCore.AssetStorage;

namespace Kelvo.Services;

/// <summary>A prepared asset storage, together with the hold on the local services that feed it.</summary>
public sealed class LocalAssets : IDisposable
{
    /// <summary>
    /// The value is in milliseconds, so the preparation gets three minutes.
    /// </summary>
    private static readonly AsyncResourceRequestOption Preparation = new(180_000);

    private readonly LocalServicesConnection services;

    private LocalAssets(LocalServicesConnection services, IAssetStorage storage)
    {
        this.services = services;
        Storage = storage;
    }

    public IAssetStorage Storage { get; }

    /// <summary>
    /// Finds or starts the services, fetches the catalogue and loads the eager bundles. A failure leaves nothing open.
    /// </summary>
    public static void Open(
        string contentFolder, Action<BundlePreparationProgress> onProgress, Action<LocalAssets> onSuccess,
        Action<Exception> onError)
    {
        if (!File.Exists(Path.Combine(contentFolder, ContentFolder.CatalogFile)))
        {
            onError(
                new FileNotFoundException(
                    $"There is no built content in {contentFolder}. Start Kelvo with ./run, which builds it."));
            return;
        }

        LocalServicesConnection.Open(contentFolder, services =>
            AssetStorageUtil.CreateRemoteBundleAssetStorage(SettingsOf(services), storage =>
            {
                var assets = new LocalAssets(services, storage);
                storage.PrepareEagerBundlesAsync(Preparation, onProgress, () => onSuccess(assets), Closing(assets));
            }, Closing(services)), onError);

        // What is closed depends on the stage: a failed catalogue closes the connection, and a
        // failure reported by the preparation closes the LocalAssets, which ends both storage and
        // connection.
        Action<Exception> Closing(IDisposable opened) => error =>
        {
            opened.Dispose();
            onError(error);
        };
    }

    public void Dispose()
    {
        // The storage goes first, because the services feed it.
        Storage.Dispose();
        services.Dispose();
    }

    /// <summary>
    /// Address has to end in a slash, as the file names are appended directly.
    /// </summary>
    private static AssetStorageSettings SettingsOf(LocalServicesConnection services) =>
        AssetStorageSettings.Create($"{services.Address}catalog.json.gz", $"{services.Address}catalog.sha256");
}
