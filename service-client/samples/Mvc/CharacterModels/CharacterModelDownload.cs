/*
 * Runs one panel in two phases: a question for the user's own model, then the progress of a
 * download. OpenWithoutAccept shows the question, whose accept button leads through
 * UseCharacterModel to Open. From there SeekTo moves the bar until Close. The phases share one
 * CharacterModelDownloadModel, from which each renderer takes a copy of the values.
 */
using static KelvoSDK.Examples.Core.ExampleViewKey;

namespace KelvoSDK.Examples.CharacterModelExample;

public sealed class CharacterModelDownloadModel : ApplicationModel
{
    public CharacterModel? CharacterModel;
    public float Progress;
    /// <summary>
    /// ThumbnailLoad is true from opening until the first progress step; IsAccepted tells the
    /// download from the question.
    /// </summary>
    public bool ThumbnailLoad, IsAccepted;
}

/// <summary>Shows a download's progress. For the user's own model it first asks whether to begin.</summary>
public sealed class CharacterModelDownloadController : BaseController
{
    private readonly CharacterModelDownloadModel model = new();

    public void Open(CharacterModel chosen, Action<IRenderer> onResponse)
    {
        model.IsAccepted = true;
        Show(chosen, onResponse);
    }

    public void OpenWithoutAccept(CharacterModel chosen, Action<IRenderer> onResponse)
    {
        model.IsAccepted = false;
        Show(chosen, onResponse);
    }

    public void SeekTo(float progress, Action<IRenderer> onResponse)
    {
        model.Progress = progress;
        // The header was filled when the panel opened. Without this, each progress step would
        // clear the portrait and load it again.
        model.ThumbnailLoad = false;
        onResponse(new CharacterModelDownloadRenderer(model));
    }

    public void Close(Action<IRenderer> onResponse) => Show(null, onResponse);

    private void Show(CharacterModel? chosen, Action<IRenderer> onResponse)
    {
        model.CharacterModel = chosen;
        // A model opens the panel and asks for its header; null, as passed by Close, turns both
        // off.
        model.Active = model.ThumbnailLoad = chosen is not null;
        onResponse(new CharacterModelDownloadRenderer(model));
    }
}

public sealed class CharacterModelDownloadView(UIRect card, Routes routes) : Component(card)
{
    public readonly ModelHeader header = new(card.Row());
    public readonly ProgressBar downloadProgress = new(card.ProgressBar());
    public readonly Message loadingMessage = new(card.Label());
    /// <summary>
    /// The accept route takes no argument, because the detail controller has already stored the
    /// choice.
    /// </summary>
    public readonly ButtonGroup buttonGroup = new(card.Row(), routes.UseCharacterModel, routes.HideDownloadModel);
}

public sealed class CharacterModelDownloadRenderer(CharacterModelDownloadModel model) : IRenderer
{
    /// <summary>
    /// Copied when the renderer is made, so later changes to the model do not alter it.
    /// </summary>
    private readonly bool isActive = model.Active, isAccept = model.IsAccepted;
    private readonly float progress = model.Progress;
    private readonly CharacterModel? newModel = model.ThumbnailLoad ? model.CharacterModel : null;

    public void Rendering(RootView root)
    {
        var panels = (CharacterModelRootView)root;
        var view = panels.characterModelDownloadView;
        view.Active = panels.overlay.Active = isActive;
        if (newModel is { } shown)
            view.header.Set(shown);

        view.buttonGroup.Active = !isAccept;
        view.buttonGroup.acceptButton.Translate(ViewCharacterModelDetailModelUse);
        view.buttonGroup.cancelButton.Translate(ViewCharacterModelDetailModelUseCancel);
        // Once accepted, a progress of 0.4 shows the bar; at 1 the bar gives way to the loading
        // message, which stays until the panel is closed. During the question both are hidden.
        view.downloadProgress.Active = isAccept && progress < 1;
        view.downloadProgress.Value = progress;
        view.loadingMessage.Translate(ViewCharacterModelDetailLoading).Active = isAccept && progress >= 1;
    }
}
