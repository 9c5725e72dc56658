/*
 * Connects the upload form with its controller. Changes in the fields are stored in the controller
 * as they happen, and UploadCharacterModel later sends what is stored. Methods that alter the
 * screen also pass Rendering, which receives the renderers. Logging out and changing the language
 * act on the form too, by hiding it or drawing it anew.
 */
namespace KelvoSDK.Examples.UploadExample;

/// <summary>These are the routes of the upload app.</summary>
public sealed class Routes : BaseRoutes
{
    private readonly UploadExampleEventHandler? eventHandler;
    private readonly UploadCharacterModelController upload;

    public Routes(SampleStage stage, UploadExampleEventHandler? eventHandler) : base(stage)
    {
        this.eventHandler = eventHandler;
        upload = new UploadCharacterModelController(
            LoginController, new UploadProgressController(), eventHandler, stage.OpenPage);
        RootView = new UploadRootView(stage.Canvas, this);
        Translator.Lang = new JaUploadEx();
    }

    protected override RootView RootView { get; }

    public void ShowUploadCharacterModel() => upload.ShowUploadCharacterModel(Rendering);

    public void HideUploadCharacterModel() => upload.HideUploadCharacterModel(Rendering);

    public void ChangedCharacterName(string text) => upload.ChangeCharacterName(text);

    public void ChangedCharacterDescription(string text) => upload.ChangeCharacterDescription(text);

    /// <summary>
    /// The toggle's state goes along with its number, because a toggle that is switched off must
    /// not set the limit.
    /// </summary>
    public void ChangeAgeLimit(ToggleControl toggle) => upload.UpdateAgeLimit(ToggleNumericValue.Of(toggle), toggle.IsOn);

    public void UploadCharacterModel() => upload.UploadCharacterModel(Rendering);

    public override void Logout()
    {
        base.Logout();
        // Hiding makes no login check, so it still works after base.Logout.
        HideUploadCharacterModel();
    }

    public override void LocalizeChanged(Translator.Locales locale)
    {
        Translator.ChangeTo<JaUploadEx, EnUploadEx>(locale);
        eventHandler?.OnLangChanged(locale);
        // The form takes its texts only when it is drawn as active, so it is shown again after the
        // switch. This goes through the login check like any other opening.
        ShowUploadCharacterModel();
    }
}

/// <summary>
/// Both renderers of the upload app cast the root view to this type.
/// </summary>
public sealed class UploadRootView(UIRect canvas, Routes routes) : RootView(canvas, routes)
{
    public readonly ModalOverlay overlay = new(canvas);
    public readonly UploadCharacterModelView uploadCharacterModelView = new(canvas.Card("Form", width: 520), routes);
}
