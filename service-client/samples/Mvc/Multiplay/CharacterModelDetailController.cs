/*
 * Turns the model chosen in the dialog into a download licence, after a login check. On success it
 * closes the three places where a model can be on show, then passes the licence's id to the
 * download controller, which reports it to the event handler. Errors go out through the same
 * onResponse.
 */
using KelvoSDK.Examples.CharacterModelExample;
using KelvoSDK.Extension.Multiplay;

namespace KelvoSDK.Examples.MultiplayExample;

/// <summary>Creates a multiplay licence for the chosen model.</summary>
public sealed class CharacterModelDetailController(
    LoginController login, CharacterModelsController models, AccountCharacterModelDetailController ownModel,
    DownloadProgressController download) : ModelChoiceController(login)
{
    public void CreateDownloadLicense(Action<IRenderer> onResponse) => CheckLogin(Login, onResponse, _ =>
    {
        // Without a chosen model there is nothing to license, so the call ends with no request and
        // no message.
        if (Model.CharacterModel is not { } chosen)
            return;

        HubMultiplayApi.PostDownloadLicenseMultiplay(chosen.id, license =>
        {
            ownModel.Close(onResponse);
            models.HideCharacterModels(onResponse);
            HideCharacterModel(onResponse);
            download.InvokeLicenseLoadedEvent(license.id ?? "");
        }, error => ShowError(Model, error, onResponse));
    });

    protected override void OpenOwnModel(CharacterModel chosen, Action<IRenderer> onResponse) =>
        ownModel.OpenWithoutAccept(chosen, onResponse);
}
