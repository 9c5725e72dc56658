/*
 * Builds the upload form and draws its state. Input leaves through the listeners to Routes and on
 * to the controller; the answers return as two kinds of renderer. One opens or closes the form and
 * fills in the icon and texts, the other only swaps the buttons and the progress bar. Both find
 * the form through UploadRootView.
 */
using static KelvoSDK.Examples.UploadExample.UploadExampleViewKey;

namespace KelvoSDK.Examples.UploadExample;

/// <summary>This is the form of a new character.</summary>
public sealed class UploadCharacterModelView : Component
{
    public readonly LoadImage accountIcon;
    public readonly LabelCodeField characterName, characterDescription;
    public readonly AgeLimitGroup ageLimit;
    public readonly ButtonGroup buttons;
    public readonly ProgressBar progressSlider;

    public UploadCharacterModelView(UIRect card, Routes routes) : base(card)
    {
        accountIcon = LoadImage.On(card.Row().Picture(42));
        characterName = new LabelCodeField(card.Column(), "Name");
        // Values flow only from the field to the controller. No renderer writes them back, so a
        // redraw leaves the typed text alone.
        characterName.Input.Changed.AddListener(routes.ChangedCharacterName);
        characterDescription = new LabelCodeField(card.Column(), "Description", lines: 3);
        // Line breaks are kept here, while the controller strips them from the name.
        characterDescription.Input.Changed.AddListener(routes.ChangedCharacterDescription);
        ageLimit = new AgeLimitGroup(card.Column(), routes.ChangeAgeLimit);
        buttons = new ButtonGroup(card.Row(), routes.UploadCharacterModel, routes.HideUploadCharacterModel);
        progressSlider = new ProgressBar(card.ProgressBar());
    }
}

public sealed class UploadCharacterModelRenderer(UploadCharacterModelModel model) : IRenderer
{
    private readonly bool isActive = model.Active;
    /// <summary>
    /// Hiding the form, as on logout, can come before any account was set; the icon is then the
    /// default value.
    /// </summary>
    private readonly WebImage userIcon = model.CurrentUser?.user_detail.user.icon.sq50 ?? default;

    public void Rendering(RootView root)
    {
        var panels = (UploadRootView)root;
        var view = panels.uploadCharacterModelView;
        view.Active = panels.overlay.Active = isActive;
        // A closed form gets no icon and no texts, so it must be drawn as active after a change of
        // language.
        if (!isActive)
            return;

        view.accountIcon.Load(userIcon);
        view.characterName.Label.Translate(ViewUploadModelCharacterName);
        view.characterDescription.Label.Translate(ViewUploadModelCharacterDescription);
        view.ageLimit.Translate(
            ViewUploadModelAgeLimit, ViewUploadModelAgeLimitAll, ViewUploadModelAgeLimitR15, ViewUploadModelAgeLimitR18);
        view.buttons.acceptButton.Translate(ViewUploadModelUpload);
        view.buttons.cancelButton.Translate(ViewUploadModelClose);
    }
}

public sealed class UploadProgressRenderer(float value) : IRenderer
{
    public void Rendering(RootView root)
    {
        var view = ((UploadRootView)root).uploadCharacterModelView;
        // At 0 the buttons show, at 0.25 only the bar does. Hiding the group removes both upload
        // and close, but a first report of 0 still leaves them there, so the controller needs its
        // own flag against a second click.
        view.buttons.Active = value <= 0;
        view.progressSlider.Active = value > 0;
        view.progressSlider.Value = value;
    }
}
