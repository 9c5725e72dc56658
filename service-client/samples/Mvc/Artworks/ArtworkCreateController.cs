/*
 * Runs the form for posting a picture: it keeps the input in one ArtworkUploadModel and answers
 * each step with a new ArtworkCreateRenderer. CreateArtwork opens the form, the Update methods
 * store what is entered, and UploadArtwork sends the picture and then, through PostArtwork, the
 * artwork that refers to it. Close ends the form on cancel, simulation, success and a failed
 * second request; a failed picture upload leaves it open.
 */
namespace KelvoSDK.Examples.ArtworkExample;

public sealed class ArtworkUploadModel : ApplicationModel
{
    public Texture2D? ScreenShot;
    public string Caption = "";
    public int AgeLimit;
    public bool UploadProgressActive, SimulateMode = true;
    public float Progress;
}

/// <summary>A post takes two requests: the first uploads the picture, the second makes an artwork of it.</summary>
public sealed class ArtworkCreateController(LoginController login, Action<Uri> openPage) : BaseController
{
    private readonly ArtworkUploadModel model = new();

    public void CreateArtwork(Texture2D screenShot, bool simulateMode, Action<IRenderer> onResponse) =>
        CheckLogin(login, onResponse, _ =>
        {
            // The model owns the screenshot, so the previous texture is destroyed before its only
            // reference here is replaced.
            model.ScreenShot?.Destroy();
            model.ScreenShot = screenShot;
            model.SimulateMode = simulateMode;
            model.Active = true;
            onResponse(new ArtworkCreateRenderer(model));
        });

    public void HideCreateArtwork(Action<IRenderer> onResponse) => Close(model.Progress, onResponse);

    public void UpdateCaption(string caption) => model.Caption = caption;

    public void UpdateAgeLimit(int limit, bool changeTo)
    {
        // Only the option being switched on counts. If the one being switched off were stored too,
        // the result would depend on which call came last.
        if (changeTo)
            model.AgeLimit = limit;
    }

    public void UploadArtwork(Action<IRenderer> onResponse) => CheckLogin(login, onResponse, _ =>
    {
        // A simulated post sends nothing and closes the form as a finished one would, with
        // progress 1.
        if (model.SimulateMode)
        {
            Close(progress: 1, onResponse);
            return;
        }

        model.UploadProgressActive = true;
        onResponse(new ArtworkCreateRenderer(model));
        var picture = new PostArtworkMediaImagesParams(model.ScreenShot?.ReadBack().EncodePng());
        var post = SampleStage.WithThisLogin<ArtworkMedium>(medium => PostArtwork(medium, onResponse));
        HubApi.PostArtworkMediaImage(picture, post, progress =>
        {
            model.Progress = progress;
            onResponse(new ArtworkCreateRenderer(model));
        }, error =>
        {
            model.UploadProgressActive = false;
            onResponse(new ArtworkCreateRenderer(model));
            // Comes after the render, because ArtworkCreateRenderer hides the error message.
            ShowError(model, error, onResponse);
        });
    });

    private void PostArtwork(ArtworkMedium medium, Action<IRenderer> onResponse) =>
        HubApi.PostArtwork(new PostArtworksParams(model.Caption, (EnumAgeLimit)model.AgeLimit, [medium.id ?? ""]), detail =>
        {
            Close(progress: 1, onResponse);
            if (detail.artwork is { } artwork)
                openPage(HubRouteUri.Artwork(artwork));
        }, error =>
        {
            Close(progress: 0, onResponse);
            ShowError(model, error, onResponse);
        });

    private void Close(float progress, Action<IRenderer> onResponse)
    {
        model.Progress = progress;
        model.UploadProgressActive = false;
        model.Active = false;
        onResponse(new ArtworkCreateRenderer(model));
    }
}
