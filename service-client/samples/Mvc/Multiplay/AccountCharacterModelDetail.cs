/*
 * Opens and closes the panel for one of the user's own models. The controller stores the choice in
 * its model and answers with a renderer; the renderer copies that state and later writes it to the
 * view and the overlay, while the view's buttons lead back to Routes.
 */
using KelvoSDK.Examples.CharacterModelExample;

namespace KelvoSDK.Examples.MultiplayExample;

public sealed class AccountCharacterModelDetailModel : ApplicationModel
{
    public CharacterModel? CharacterModel;
}

/// <summary>Shows one of the user's own models, which has no terms to accept.</summary>
public sealed class AccountCharacterModelDetailController : BaseController
{
    private readonly AccountCharacterModelDetailModel model = new();

    public void OpenWithoutAccept(CharacterModel chosen, Action<IRenderer> onResponse) => Show(chosen, onResponse);

    public void Close(Action<IRenderer> onResponse) => Show(null, onResponse);

    /// <summary>
    /// Opening and closing share this path: a null choice is what makes the panel inactive.
    /// </summary>
    private void Show(CharacterModel? chosen, Action<IRenderer> onResponse)
    {
        model.CharacterModel = chosen;
        model.Active = chosen is not null;
        onResponse(new AccountCharacterModelDetailRenderer(model));
    }
}

public sealed class AccountCharacterModelDetailView(UIRect card, Routes routes) : Component(card)
{
    public readonly ModelHeader header = new(card.Row());
    public readonly ButtonGroup buttonGroup = new(card.Row(), routes.CreateDownloadLicense, routes.HideDownloadModel);
}

public sealed class AccountCharacterModelDetailRenderer(AccountCharacterModelDetailModel model) : IRenderer
{
    private readonly bool isActive = model.Active;
    /// <summary>
    /// The default only fills the field after a close, as Rendering returns before it would use it.
    /// </summary>
    private readonly CharacterModel shown = model.CharacterModel ?? default;

    public void Rendering(RootView root)
    {
        // The cast throws for another app's root view.
        var panels = (MultiplayRootView)root;
        var view = panels.accountCharacterModelView;
        view.Active = panels.overlay.Active = isActive;
        if (!isActive)
            return;

        view.header.Set(shown);
        view.buttonGroup.acceptButton.Translate(MultiplayExampleViewKey.ViewMultiplayCreateDownloadLicense);
        view.buttonGroup.cancelButton.Translate(ExampleViewKey.ViewCharacterModelDetailModelUseCancel);
    }
}
