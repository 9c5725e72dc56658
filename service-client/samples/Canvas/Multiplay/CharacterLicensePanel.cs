/*
 * Loads a chosen model in two steps. Load has the controller create a multiplay licence for the
 * model's id, and on success the licence goes straight to LoadCharacterAsync, which loads the
 * model by it. The controller only makes the calls, while the panel supplies the callbacks for
 * delivery, progress and failure, and an error in either step ends in Fail.
 */
namespace KelvoSDK.Extension.Multiplay.Example;

/// <summary>Accepting creates a multiplay licence, and loads the model by it as any other player would.</summary>
public sealed class CharacterLicensePanel(KelvoHubController hub) : KelvoSDK.Example.CharacterLicensePanel(hub)
{
    /// <summary>
    /// Built on first use and then kept, so later calls share the same controller.
    /// </summary>
    protected override CharacterLicensePanelController Controller => field ??= new(LicenseModel, PanelModel, ProgressBar);

    /// <summary>
    /// From here on the licence's id identifies the load, not the model's, and it is delivered
    /// together with the loaded object.
    /// </summary>
    public void LoadCharacterAsync(DownloadLicense downloadLicense) =>
        Controller.LoadCharacterAsync(downloadLicense, root => Deliver(downloadLicense.id, root), UpdateDownloadProgress, Fail);

    protected override void Load(CharacterModel model) =>
        Controller.CreateMultiplayDownloadLicense(model, LoadCharacterAsync, error => Fail(error.message));
}

/// <summary>Makes the two calls that a multiplay load takes.</summary>
public sealed class CharacterLicensePanelController(
    CharacterLicenseModel licenseModel, CharacterLicensePanelModel panelModel, ProgressBarModel progressBar)
    : KelvoSDK.Example.CharacterLicensePanelController(licenseModel, panelModel, progressBar)
{
    public void CreateMultiplayDownloadLicense(
        CharacterModel model, Action<DownloadLicense> onSuccess, Action<ApiErrorFormat> onError) =>
        SampleStage.Send(() => HubMultiplayApi.PostDownloadLicenseMultiplay(model.id, onSuccess, onError), onError);

    public void LoadCharacterAsync(
        DownloadLicense license, Action<SceneObject> onSuccess, Action<float> onDownloadProgress, Action<Exception> onError) =>
        HubMultiplayModelDeserializer.Instance.LoadCharacterAsync(license.id, Option, onSuccess, onDownloadProgress, onError);
}
