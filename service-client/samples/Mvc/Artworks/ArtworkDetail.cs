/*
 * Opens one artwork in a panel and closes it again. ShowArtwork fetches the detail after the login
 * check, and both it and HideArtwork end in the private Show, where null means closed. The
 * renderer then copies the media and fills the scroll group of ArtworksDetailView with them.
 */
namespace KelvoSDK.Examples.ArtworkExample;

public sealed class ArtworkDetailModel : ApplicationModel
{
    public ArtworkDetail? ArtworkDetail;
}

/// <summary>Shows all the media of one artwork.</summary>
public sealed class ArtworkDetailController(LoginController login) : BaseController
{
    private readonly ArtworkDetailModel model = new();

    public void ShowArtwork(string? artworkId, Action<IRenderer> onResponse) => CheckLogin(login, onResponse, _ =>
        HubApi.GetArtwork(artworkId, detail => Show(detail, onResponse), error => ShowError(model, error, onResponse)));

    public void HideArtwork(Action<IRenderer> onResponse) => Show(null, onResponse);

    private void Show(ArtworkDetail? detail, Action<IRenderer> onResponse)
    {
        model.Active = detail is not null;
        model.ArtworkDetail = detail;
        onResponse(new ArtworkDetailRenderer(model));
    }
}

public sealed class ArtworksDetailView(UIRect card, Routes routes) : Component(card)
{
    private const float Height = 440;

    public readonly VerticalScrollGroup artworkMediumScrollRoot = new(card.ScrollColumn(Height), MediumTemplate(card));
    public readonly Button closeButton = new(card.PlainButton("", routes.HideArtwork));

    /// <summary>
    /// AddFrame returns the picture's LoadImage, but the item component goes on the parent object.
    /// MediumItem searches the tree below its owner, so it still finds the picture there.
    /// </summary>
    private static SceneObject MediumTemplate(UIRect card) =>
        AspectRatioImageFitter.AddFrame(card.Layer("Templates"), Height).Owner.Parent!.AddComponent<ArtworkMediumImage>().Owner;
}

public sealed class ArtworkDetailRenderer(ArtworkDetailModel model) : IRenderer
{
    private readonly bool panelActive = model.Active;
    /// <summary>
    /// Becomes an empty array when there is no detail, so closing the panel passes no media to the
    /// scroll group.
    /// </summary>
    private readonly ArtworkMedium[] media = [.. model.ArtworkDetail?.media ?? []];

    public void Rendering(RootView root)
    {
        root.ApiErrorMessage.Active = false;
        var panels = (ArtworkRootView)root;
        // The overlay follows the panel, so the two appear and disappear together.
        panels.detailView.Active = panels.overlay.Active = panelActive;
        panels.detailView.artworkMediumScrollRoot.Insert<ArtworkMedium, ArtworkMediumImage>(media);
        panels.detailView.closeButton.Translate(ExampleViewKey.ViewArtworkDetailCloseButton);
    }
}
