/*
 * Builds a card with three tabs of model tiles and leads from a chosen tile to the licence panel.
 * The constructor ties each tab's state to its header, grid, empty note and "Load more" button;
 * from then on the controller changes the state and the view follows. Each model added to a tab
 * becomes a copy of the tile template in that tab's grid. Choosing a tile hides the card, fetches
 * the record and opens the panel, whose two callbacks bring the card back.
 */
namespace KelvoSDK.Example;

/// <summary>Shows the user's own and hearted models in three tabs, and opens the licence panel for the chosen one.</summary>
public class CharacterListMenuCanvas : MenuCanvas
{
    private readonly CharacterListMenuCanvasController controller;
    private readonly UIRect card;
    private readonly SceneObject thumbnailTemplate, allGrid, yoursGrid, likedGrid;

    /// <summary>
    /// The model, tabs and controller come first, because AddTab ties the widgets to them. Loading
    /// starts only with Open, so the subscriptions are in place before the first model is added.
    /// </summary>
    public CharacterListMenuCanvas(KelvoHubController hub, int loadModelSize = 12) : base(hub, hub.Rect.Layer("Models"))
    {
        var model = new CharacterListMenuCanvasModel();
        var all = new AllTab(loadModelSize);
        var yours = new YoursTab(loadModelSize);
        var liked = new LikedTab(loadModelSize);
        controller = new CharacterListMenuCanvasController(model, all, yours, liked);

        card = Rect.Card("List", width: 760).Show(true);
        var header = card.Row();
        thumbnailTemplate = card.TileTemplate().AddComponent<CharacterThumbnailImage>().Owner;
        allGrid = AddTab("All", all, OnAllTabClicked, model.AllSelectedTabImage, model.AllCharacterScrollRoot,
            OnLoadAllAccountCharactersClicked);
        yoursGrid = AddTab("Yours", yours, OnYoursTabClicked, model.YoursSelectedTabImage, model.YoursCharacterScrollRoot,
            OnLoadNextAccountCharactersClicked);
        likedGrid = AddTab("Liked", liked, OnLikedTabClicked, model.LikedSelectedTabImage, model.LikedCharacterScrollRoot,
            OnLoadNextHeartCharactersClicked);
        header.PlainButton("Reload", ReloadList);
        AddAccountButtons(header);

        SceneObject AddTab(
            string name, TabModelsList tab, Action onClick, ReactiveBoolProperty look, ReactiveBoolProperty view, Action onMore)
        {
            var (selected, notSelected) = header.TabHeader(name, onClick);
            look.Shows(selected);
            look.Subscribe(isSelected => notSelected.Show(!isSelected));
            var column = card.ScrollColumn(height: 470);
            // The switch acts two parents above the column, so that what encloses the tiles is
            // hidden along with them. Both parents must exist.
            view.Shows(column.ParentRect!.ParentRect!);
            tab.EmptyState.Shows(column.EmptyNote());
            var grid = column.Grid().Owner;
            // Tiles come only from additions; nothing here removes one when the tab is emptied,
            // which is why ClearTabs also deletes them.
            tab.LoadedTab.SubscribeAddCollection(added => SetThumbnail(grid, added));
            tab.NextLinkState.Shows(column.PlainButton("Load more", onMore).Show(false));
            tab.Failed += hub.ReportError;
            return grid;
        }
    }

    /// <summary>
    /// Set this before a model can be chosen. The hidden card relies on the panel's callbacks to be
    /// shown again.
    /// </summary>
    public CharacterLicensePanel? LicensePanel { get; set; }

    public override void Open()
    {
        base.Open();
        OnAllTabClicked();
    }

    /// <summary>
    /// The tabs hold the user's own lists, so they are emptied before somebody else signs in.
    /// </summary>
    public override void OnLogOut()
    {
        base.OnLogOut();
        ClearTabs();
    }

    /// <summary>
    /// The tab is switched before the pictures are asked for, since those that were cut off while
    /// the grid was hidden still have no texture.
    /// </summary>
    public void OnAllTabClicked()
    {
        controller.SetAllTab();
        StartThumbnailLoad(allGrid);
    }

    public void OnYoursTabClicked()
    {
        controller.SetYoursTab();
        StartThumbnailLoad(yoursGrid);
    }

    public void OnLikedTabClicked()
    {
        controller.SetLikedTab();
        StartThumbnailLoad(likedGrid);
    }

    /// <summary>
    /// The three handlers can share one call because the controller follows the active tab, and the
    /// button clicked belongs to that tab.
    /// </summary>
    public void OnLoadAllAccountCharactersClicked() => controller.LoadActiveNextLink();

    public void OnLoadNextAccountCharactersClicked() => controller.LoadActiveNextLink();

    public void OnLoadNextHeartCharactersClicked() => controller.LoadActiveNextLink();

    public void ReloadList()
    {
        // Clearing must come first, or the reloaded models would be added beside the old tiles. It
        // empties all three tabs, though only the active one is loaded again here.
        ClearTabs();
        controller.LoadActiveTab();
    }

    public void OnSelectCharacterModel(CharacterThumbnailImage thumbnailImage)
    {
        // Hiding the card keeps a second tile from being chosen while the record is fetched.
        card.Show(false);
        // The tile's record serves to find the model; the panel gets the fetched one. ShowList is
        // given for both accept and cancel, and a failed fetch calls it too, so each of these ways
        // leads back to the list.
        FetchModel(thumbnailImage.CharacterModel, model => LicensePanel.OrNull()?.Init(model, ShowList, ShowList), error =>
        {
            Hub.ReportError(error.message);
            ShowList();
        });
    }

    /// <summary>Gets the record that the licence panel shows.</summary>
    protected virtual void FetchModel(CharacterModel listed, Action<CharacterModel> onSuccess, Action<ApiErrorFormat> onError) =>
        SampleStage.Send(
            () => HubApi.GetCharacterModel(listed.id, detail => onSuccess(detail.character_model), onError), onError);

    /// <summary>Answers that arrive after the scene has been left have no grid to go to.</summary>
    protected override void OnDestroyed() => controller.CleanTab();

    /// <summary>Hiding an object stops its tasks, so the pictures that are missing are asked for again.</summary>
    private static void StartThumbnailLoad(SceneObject list) =>
        list.GetComponentsInTree<CharacterThumbnailImage>().ForEach(thumbnail => thumbnail.LoadImageIfNotYet());

    /// <summary>
    /// Hiding the card stopped the pictures still loading in it, so the search starts from the card
    /// and not from a single grid.
    /// </summary>
    private void ShowList() => StartThumbnailLoad(card.Show(true).Owner);

    private void SetThumbnail(SceneObject scrollRoot, CharacterModel characterModel) => ComponentUtil
        .InstantiateTo<CharacterThumbnailImage>(scrollRoot, thumbnailTemplate).Init(characterModel, OnSelectCharacterModel);

    private void ClearTabs()
    {
        // Tiles and tab state go together: leftover tiles would be joined by new ones, and
        // leftover state would have no tiles to show for it.
        Array.ForEach([allGrid, yoursGrid, likedGrid], ComponentUtil.DeleteAllChildren);
        controller.CleanTab();
    }
}

/// <summary>Shows one model of the list. Its object also has the picture and the button.</summary>
public sealed class CharacterThumbnailImage : SceneComponent
{
    private Action<CharacterThumbnailImage>? onSelect;

    public CharacterModel CharacterModel { get; set; }

    /// <summary>
    /// The model is set before the picture is asked for, because LoadImageIfNotYet reads it.
    /// </summary>
    public void Init(CharacterModel model, Action<CharacterThumbnailImage> selectCallback)
    {
        CharacterModel = model;
        onSelect = selectCallback;
        LoadImageIfNotYet();
    }

    /// <summary>
    /// Can be called again at any time: a tile that has its texture, or has no TextureGraphic, is
    /// left alone.
    /// </summary>
    public void LoadImageIfNotYet()
    {
        if (Owner.GetComponent<TextureGraphic>() is { Texture: null } rawImage)
            this.StartLoading(LoadUtil.LoadThumbnail(CharacterModel, rawImage));
    }

    public void OnSelect() => onSelect?.Invoke(this);

    /// <summary>
    /// The tile's object must already have a ButtonControl. A click before Init has stored the
    /// callback does nothing.
    /// </summary>
    protected override void OnCreated() => Owner.GetComponent<ButtonControl>()!.Clicked.AddListener(OnSelect);
}
