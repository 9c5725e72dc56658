/*
 * Takes a model from the user's choice to the scene. ShowCharacterModel stores the choice and
 * opens the licence panel, or calls OpenOwnModel if the user published the model.
 * UseCharacterModel then swaps the panel for the download panel and starts loading. On success
 * LoadedCharacterModelController takes the result, tells the event handler and fetches the model's
 * property. Each step reports by passing a new renderer to onResponse.
 */
namespace KelvoSDK.Examples.CharacterModelExample;

/// <summary>Holds the model that is chosen, and whether its terms are accepted.</summary>
public sealed class CharacterModelDetailModel : ApplicationModel
{
    public CharacterModel? CharacterModel;
    public bool IsLicenseAccepted;
}

/// <summary>Asks the user to accept the terms of the chosen model, unless it is their own.</summary>
public abstract class ModelChoiceController(LoginController login) : BaseController
{
    protected LoginController Login => login;

    protected CharacterModelDetailModel Model { get; } = new();

    public void ShowCharacterModel(CharacterModel chosen, Action<IRenderer> onResponse) => CheckLogin(login, onResponse, _ =>
    {
        // The choice is stored for the user's own model too, because UseCharacterModel reads it
        // from here whichever panel's accept button was pressed.
        Model.CharacterModel = chosen;
        if (chosen.character.user.id == login.GetLoggedInUserId())
        {
            OpenOwnModel(chosen, onResponse);
            return;
        }

        Model.Active = true;
        // An acceptance counts for one choice, so a tick left from the model before is cleared
        // here. The same call draws the panel, and the renderer reads Active when it is made, so
        // Active is set first.
        CheckAccept(isOn: false, onResponse);
    });

    public void CheckAccept(bool isOn, Action<IRenderer> onResponse)
    {
        Model.IsLicenseAccepted = isOn;
        onResponse(new CharacterModelDetailRenderer(Model));
    }

    public void HideCharacterModel(Action<IRenderer> onResponse)
    {
        Model.CharacterModel = null;
        Model.Active = false;
        onResponse(new CharacterModelDetailRenderer(Model));
    }

    /// <summary>
    /// Runs inside the login check and after the choice is stored, so an override can rely on both.
    /// </summary>
    protected abstract void OpenOwnModel(CharacterModel chosen, Action<IRenderer> onResponse);
}

/// <summary>Downloads the chosen model and brings it into the scene.</summary>
public sealed class CharacterModelDetailController(
    LoginController login, CharacterModelsController models, CharacterModelDownloadController download,
    LoadedCharacterModelController loaded) : ModelChoiceController(login)
{
    public void UseCharacterModel(Action<IRenderer> onResponse) => CheckLogin(Login, onResponse, _ =>
    {
        // After HideCharacterModel there is no choice, and nothing is downloaded. The callbacks
        // below use the local variable, so they keep to this model even if another is chosen
        // meanwhile.
        if (Model.CharacterModel is not { } chosen)
            return;

        // The overlay follows the panel that was rendered last.
        Model.Active = false;
        onResponse(new CharacterModelDetailRenderer(Model));
        download.Open(chosen, onResponse);
        HubModelDeserializer.Instance.LoadCharacterAsync(chosen, root =>
        {
            download.Close(onResponse);
            models.HideCharacterModels(onResponse);
            loaded.SetLoadedModel(chosen, root, onResponse);
            // If model B was chosen while A was loading, the ids differ and B stays the choice;
            // only A's own entry is cleared.
            if (Model.CharacterModel?.id == chosen.id)
                Model.CharacterModel = null;
        }, progress => download.SeekTo(progress, onResponse), error =>
        {
            // This path itself neither hides the list nor clears the choice, unlike the successful
            // one.
            ShowError(Model, error, onResponse);
            download.Close(onResponse);
        });
    });

    protected override void OpenOwnModel(CharacterModel chosen, Action<IRenderer> onResponse) =>
        download.OpenWithoutAccept(chosen, onResponse);
}

/// <summary>
/// Kept apart from CharacterModelDetailModel, so that choosing another model in the list does not
/// replace the one whose terms can be read again.
/// </summary>
public sealed class LoadedCharacterModelModel : ApplicationModel
{
    public CharacterModel? CharacterModel;
}

/// <summary>Remembers the model in the scene, so that its terms can be read again.</summary>
public sealed class LoadedCharacterModelController(
    CharacterModelPropertyController property, CharacterModelExampleEventHandler? eventHandler) : BaseController
{
    private readonly LoadedCharacterModelModel model = new();

    public void SetLoadedModel(CharacterModel loaded, SceneObject root, Action<IRenderer> onResponse)
    {
        model.CharacterModel = loaded;
        // A null id reaches the handler as an empty string, because its parameter does not allow
        // null.
        eventHandler?.OnModelLoaded(loaded.id ?? "", root);
        property.GetCharacterModelProperty(loaded, onResponse);
    }

    public void ShowLoadedCharacterModel(Action<IRenderer> onResponse)
    {
        // Nothing here sets Active back. The panel's cancel button calls HideCharacterModel, which
        // renders the other, inactive model into the same view. Before the first load
        // CharacterModel is null, and the renderer then closes the panel instead of opening it.
        model.Active = true;
        onResponse(new CharacterModelDetailRenderer(model));
    }
}
