/*
 * Takes a new character from the form to its page. The form's values gather in one model object,
 * UploadCharacterModel sends them, and the id in the answer tells UploadFile where the file
 * belongs. isUploading spans both requests, and success and failure alike pass through Finish,
 * which frees the form. After a success the page is opened and the event handler is told.
 */
using KelvoSDK.Extension.Upload;

namespace KelvoSDK.Examples.UploadExample;

public sealed class UploadCharacterModelModel : ApplicationModel
{
    /// <summary>
    /// Null until the form has first been shown to an account; the renderer allows for that.
    /// </summary>
    public Account? CurrentUser;
    public string CharacterName = "", CharacterDescription = "";
    public int AgeLimit;
}

/// <summary>An upload takes two requests: the first makes the character and its model, the second brings the file.</summary>
public sealed class UploadCharacterModelController(
    LoginController login, UploadProgressController progress, UploadExampleEventHandler? eventHandler, Action<Uri> openPage)
    : BaseController
{
    private readonly UploadCharacterModelModel model = new();
    private bool isUploading;

    public void ShowUploadCharacterModel(Action<IRenderer> onResponse) => CheckLogin(login, onResponse, account =>
    {
        model.Active = true;
        model.CurrentUser = account;
        onResponse(new UploadCharacterModelRenderer(model));
    });

    /// <summary>
    /// Changes only what is visible: the typed values stay in the model for the next opening, and a
    /// running upload goes on.
    /// </summary>
    public void HideUploadCharacterModel(Action<IRenderer> onResponse)
    {
        model.Active = false;
        onResponse(new UploadCharacterModelRenderer(model));
    }

    /// <summary>
    /// Keeps the name on one line: "Mi\r\nra" is stored as "Mira".
    /// </summary>
    public void ChangeCharacterName(string name) => model.CharacterName = name.Replace("\r", "").Replace("\n", "");

    public void ChangeCharacterDescription(string description) => model.CharacterDescription = description;

    public void UpdateAgeLimit(int limit, bool changeTo)
    {
        // Only the toggle that is switched on counts; a report from one going off leaves the limit
        // alone.
        if (changeTo)
            model.AgeLimit = limit;
    }

    public void UploadCharacterModel(Action<IRenderer> onResponse) => CheckLogin(login, onResponse, _ =>
    {
        // The button stays until the first progress report, and a second click would make a second character.
        if (isUploading)
            return;

        // Read before the first request, so an unreadable file does not leave a character without
        // one.
        var file = SampleStage.ReadBlockman();
        var character = new PostCharacterModelParams(model.CharacterName, (EnumAgeLimit)model.AgeLimit)
        {
            character_description = model.CharacterDescription,
            tags = ["KelvoSDK"],
        };
        // The second request would use whichever login is current by then, so the guard drops the
        // answer if another sample has been opened.
        HubUploadApi.PostCharacterModel(
            character, SampleStage.WithThisLogin<CharacterModelDetail>(created => UploadFile(created, file, onResponse)),
            error => Fail(error, onResponse));
        // Set after the call, so a request that throws at once does not leave the form blocked.
        isUploading = true;
    });

    private void UploadFile(CharacterModelDetail created, byte[] file, Action<IRenderer> onResponse) =>
        HubUploadApi.PostCharacterModelVersion(created.character_model.id, file, _ =>
        {
            // Frees the form first, whatever the page or the handler does next.
            Finish(onResponse);
            openPage(HubRouteUri.CharacterModel(created.character_model));
            eventHandler?.OnCharacterModelUploaded(created);
        }, share => progress.UpdateProgress(share, onResponse), error => Fail(error, onResponse));

    private void Fail(ApiErrorFormat error, Action<IRenderer> onResponse)
    {
        Finish(onResponse);
        ShowError(model, error, onResponse);
    }

    /// <summary>
    /// Also runs when the first request fails and no bar has appeared; the buttons are then simply
    /// shown again.
    /// </summary>
    private void Finish(Action<IRenderer> onResponse)
    {
        isUploading = false;
        progress.CompleteProgress(onResponse);
    }
}

/// <summary>Puts the progress bar in the buttons' place while a file is on its way.</summary>
public sealed class UploadProgressController : BaseController
{
    public void UpdateProgress(float progress, Action<IRenderer> onResponse) => onResponse(new UploadProgressRenderer(progress));

    /// <summary>
    /// Zero marks the end here: the renderer takes it as a sign to bring the buttons back.
    /// </summary>
    public void CompleteProgress(Action<IRenderer> onResponse) => UpdateProgress(0, onResponse);
}
