/*
 * Lays out the form of a new post and brings it up to date. The view builds the controls once and
 * sends input and clicks to Routes. For each change the controller makes an ArtworkCreateRenderer,
 * which copies the state it needs from the model and writes it to the view in Rendering.
 */
using static KelvoSDK.Examples.Core.ExampleViewKey;

namespace KelvoSDK.Examples.ArtworkExample;

/// <summary>This is the form of a new post.</summary>
public sealed class ArtworkCreateMenuView : Component
{
    public readonly Message headerTitle, simulationLabel;
    public readonly LoadImage image;
    public readonly LabelCodeField caption;
    public readonly AgeLimitGroup ageLimit;
    public readonly ButtonGroup buttons;
    public readonly ProgressBar progressBar;

    public ArtworkCreateMenuView(UIRect layer, Routes routes) : base(layer)
    {
        var card = layer.Card("Form", width: 520).Show(true);
        headerTitle = new Message(card.Heading());
        image = AspectRatioImageFitter.AddFrame(card, height: 220);
        caption = new LabelCodeField(card.Column(), "Caption");
        // Hands over the input field itself and drops the text that the event brings.
        caption.Input.Changed.AddListener(_ => routes.ChangeCaption(caption.Input));
        ageLimit = new AgeLimitGroup(card.Column(), routes.ChangeAgeLimit);
        simulationLabel = new Message(card.Label(size: 14, color: Ui.Danger));
        buttons = new ButtonGroup(card.Row(), routes.UploadArtwork, routes.HideArtworkCreateMenu);
        progressBar = new ProgressBar(card.ProgressBar());
    }
}

public sealed class ArtworkCreateRenderer(ArtworkUploadModel model) : IRenderer
{
    /// <summary>
    /// These values are copied when the renderer is made, so a later change to the model shows only
    /// through a new renderer.
    /// </summary>
    private readonly bool panelActive = model.Active, isUploading = model.UploadProgressActive, isSimulation = model.SimulateMode;
    private readonly Texture2D? screenShot = model.ScreenShot;
    private readonly float progress = model.Progress;

    public void Rendering(RootView root)
    {
        // Each render clears an earlier error, so a new error has to be shown after it.
        root.ApiErrorMessage.Active = false;
        var view = ((ArtworkRootView)root).artworkCreateMenuView;
        view.Active = panelActive;
        // Without a screenshot the picture loaded last stays in place.
        if (screenShot is not null)
            view.image.Load(screenShot);

        view.headerTitle.Translate(ViewArtworkCreateTitle);
        view.caption.Label.Translate(ViewArtworkCreateCaption);
        view.ageLimit.Translate(
            ViewArtworkCreateAgeLimit, ViewArtworkCreateAgeLimitAll, ViewArtworkCreateAgeLimitR15, ViewArtworkCreateAgeLimitR18);
        view.simulationLabel.Translate(ViewArtworkCreateSimulation).Active = isSimulation;
        view.buttons.acceptButton.Translate(ViewArtworkCreateUpload);
        view.buttons.cancelButton.Translate(ViewArtworkCreateCancel);
        // The buttons give way to the progress bar during an upload, so the form offers neither a
        // second upload nor a cancel until it ends.
        view.buttons.Active = !isUploading;
        view.progressBar.Active = isUploading;
        view.progressBar.Value = progress;
    }
}
