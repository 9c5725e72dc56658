/*
 * Shows the user's artworks in a scrolling grid that grows by a page at a time. ShowArtworks loads
 * the first page and replaces the list, while ShowNextArtworks follows the stored link and
 * appends. Both store their result through Show, which passes a new ArtworksRenderer to the
 * caller. The renderer works on copies and fills ArtworksView, whose tiles and buttons lead back
 * through Routes.
 */
namespace KelvoSDK.Examples.ArtworkExample;

public sealed class ArtworkModel : ApplicationModel
{
    public List<Artwork> UserArtworks = [];
    public Account? CurrentUser;
    public ApiLinksFormat Next;
}

/// <summary>Lists the user's artworks, a page at a time.</summary>
public sealed class ArtworksController(LoginController login) : BaseController
{
    private const int PageSize = 10;

    private readonly ArtworkModel model = new();

    public void ShowArtworks(Action<IRenderer> onResponse) => CheckLogin(login, onResponse, account =>
    {
        model.CurrentUser = account;
        model.Active = true;
        HubApi.GetUsersArtworks(
            account.user_detail.user, PageSize, (page, links) => Show(page, links, onResponse),
            error => ShowError(model, error, onResponse));
    });

    public void ShowNextArtworks(Action<IRenderer> onResponse) => CheckLogin(login, onResponse, _ =>
    {
        // Remembers the list that the new page belongs to. Each stored page makes a new List, so
        // comparing references tells whether it has been replaced. Two quick clicks with 10
        // artworks shown both remember that list; the first answer stores a new one of 20, and the
        // second is dropped.
        var shown = model.UserArtworks;
        // Without a next link nothing is sent.
        model.Next.next?.RequestLink<List<Artwork>>((page, links) =>
        {
            // After a second click the page is already there.
            if (model.UserArtworks == shown)
                Show([.. shown, .. page], links, onResponse);
        }, error => ShowError(model, error, onResponse));
    });

    public void HideArtworks(Action<IRenderer> onResponse)
    {
        // Only the panel is hidden; the list and its link stay in the model.
        model.Active = false;
        onResponse(new ArtworksRenderer(model));
    }

    private void Show(List<Artwork> artworks, ApiLinksFormat links, Action<IRenderer> onResponse)
    {
        model.UserArtworks = artworks;
        model.Next = links;
        onResponse(new ArtworksRenderer(model));
    }
}

public sealed class ArtworksView : Component
{
    public readonly LoadImage userArtworksUserIcon;
    public readonly Button seeMoreButton;
    private readonly VerticalScrollGroup userArtworksScrollRoot;
    private readonly TextGraphic emptyNote;
    private readonly Routes routes;

    public ArtworksView(UIRect card, Routes routes) : base(card)
    {
        this.routes = routes;
        var header = card.Row();
        userArtworksUserIcon = LoadImage.On(header.Column().Row().Picture(42));
        header.PlainButton("×", routes.HideArtworks).Rect.Width(50);
        var column = card.ScrollColumn(height: 470);
        var template = card.TileTemplate().AddComponent<LoadImage>().Owner.AddComponent<ArtworkThumbnail>().Owner;
        emptyNote = column.EmptyNote();
        userArtworksScrollRoot = new VerticalScrollGroup(column.Grid(), template);
        seeMoreButton = new Button(column.PlainButton("See more", routes.ShowNextArtworks));
    }

    public void SetThumbnails(Artwork[] artworks)
    {
        emptyNote.Show(artworks is []);
        // The tile's artwork is read at the moment of the click, so the id is that of the artwork
        // last given to its Init.
        userArtworksScrollRoot.Insert<Artwork, ArtworkThumbnail>(artworks, item => routes.ShowArtwork(item.Artwork?.id));
    }
}

public sealed class ArtworksRenderer(ArtworkModel model) : IRenderer
{
    private readonly bool panelActive = model.Active, hasNext = model.Next.next is not null;
    /// <summary>
    /// A copy, so the renderer keeps the list as it was when it was made.
    /// </summary>
    private readonly Artwork[] artworks = [.. model.UserArtworks];
    private readonly WebImage userIcon = model.CurrentUser?.user_detail.user.icon.sq170 ?? default;

    public void Rendering(RootView root)
    {
        root.ApiErrorMessage.Active = false;
        var view = ((ArtworkRootView)root).artworksView;
        view.Active = panelActive;
        view.seeMoreButton.Active = hasNext;
        // A closing panel needs no new pictures, so the icon and the tiles are left as they are.
        if (!panelActive)
            return;

        view.userArtworksUserIcon.Load(userIcon);
        view.SetThumbnails(artworks);
    }
}
