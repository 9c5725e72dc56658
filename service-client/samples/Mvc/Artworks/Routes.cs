/*
 * Connects the artwork app's buttons and inputs to its three controllers. The show, hide and
 * upload routes hand the inherited Rendering callback to a controller, which answers through it;
 * the caption and age-limit routes only pass a value on. Opening the post form goes through
 * ScreenCapture first, because the form needs a picture. ArtworkRootView holds the panels and ties
 * them to these routes.
 */
namespace KelvoSDK.Examples.ArtworkExample;

/// <summary>These are the routes of the artwork app.</summary>
public sealed class Routes : BaseRoutes
{
    private readonly ArtworkExampleEventHandler? eventHandler;
    private readonly ScreenCapture capture;
    private readonly ArtworksController artworks;
    private readonly ArtworkDetailController detail;
    private readonly ArtworkCreateController create;

    public Routes(SampleStage stage, ArtworkExampleEventHandler? eventHandler) : base(stage)
    {
        this.eventHandler = eventHandler;
        capture = new ScreenCapture(stage.Camera);
        artworks = new ArtworksController(LoginController);
        detail = new ArtworkDetailController(LoginController);
        create = new ArtworkCreateController(LoginController, stage.OpenPage);
        // The views receive this object while its constructor is still running, so they are built
        // after the controllers that the routes use.
        RootView = new ArtworkRootView(stage.Canvas, this);
    }

    /// <summary>While this is set, a form that is opened sends nothing.</summary>
    public bool UploadSimulation { get; set; } = true;

    protected override RootView RootView { get; }

    public void ShowArtworks() => artworks.ShowArtworks(Rendering);

    public void ShowNextArtworks() => artworks.ShowNextArtworks(Rendering);

    public void HideArtworks() => artworks.HideArtworks(Rendering);

    public void ShowArtwork(string? artworkId) => detail.ShowArtwork(artworkId, Rendering);

    public void HideArtwork() => detail.HideArtwork(Rendering);

    /// <summary>
    /// The form opens only after the camera has finished another frame. UploadSimulation is read
    /// inside the callback, so its value at that later moment counts. A second call before that
    /// frame replaces the waiting callback, and one form opens.
    /// </summary>
    public void ShowArtworkCreateMenu() => capture.Capture(texture => create.CreateArtwork(texture, UploadSimulation, Rendering));

    public void HideArtworkCreateMenu() => create.HideCreateArtwork(Rendering);

    public void ChangeCaption(TextField input) => create.UpdateCaption(input.Text);

    public void ChangeAgeLimit(ToggleControl toggle) => create.UpdateAgeLimit(ToggleNumericValue.Of(toggle), toggle.IsOn);

    public void UploadArtwork() => create.UploadArtwork(Rendering);

    public override void Logout()
    {
        base.Logout();
        HideArtworks();
    }

    public override void LocalizeChanged(Translator.Locales locale)
    {
        // The translator changes before the handler is told, so a handler that looks up a text
        // gets the new language.
        Translator.ChangeTo(locale);
        eventHandler?.OnLangChanged(locale);
    }
}

/// <summary>
/// C# runs these initialisers from top to bottom, so the overlay is created after the list and
/// before the detail card and the post form. Moving a line changes that order.
/// </summary>
public sealed class ArtworkRootView(UIRect canvas, Routes routes) : RootView(canvas, routes)
{
    public readonly ArtworksView artworksView = new(canvas.Card("Artworks", width: 760), routes);
    public readonly ModalOverlay overlay = new(canvas);
    public readonly ArtworksDetailView detailView = new(canvas.Card("Artwork", width: 640), routes);
    public readonly ArtworkCreateMenuView artworkCreateMenuView = new(canvas.Shade("Post"), routes);
}
