namespace KelvoSDK.Example;

public sealed class CharacterLicensePanelModel : LoadingPanelModel;

/// <summary>Fills the licence panel's rows, and loads the model as the user who is signed in.</summary>
public class CharacterLicensePanelController(
    CharacterLicenseModel licenseModel, CharacterLicensePanelModel panelModel, ProgressBarModel progressBar)
    : LoadingPanelController(panelModel, progressBar)
{
    public void UpdateView(CharacterModel model) => licenseModel.SetLicenseInfo(model);

    public void ResetLicenseText() => licenseModel.Reset();

    public void LoadCharacterAsync(
        CharacterModel model, Action<SceneObject> onSuccess, Action<float> onDownloadProgress, Action<Exception> onError) =>
        HubModelDeserializer.Instance.LoadCharacterAsync(model, Option, onSuccess, onDownloadProgress, onError);
}
