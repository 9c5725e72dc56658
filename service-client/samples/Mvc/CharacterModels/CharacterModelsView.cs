/*
 * Draws the model list: tabs, the user's icon, a grid of thumbnails and a button for the next
 * page. CharacterModelsView builds the controls and ties them to ModelListRoutes.
 * CharacterModelsRenderer copies the list's state when it is made and writes it into the view in
 * Rendering. A click on a thumbnail hands its CharacterModel back to the routes, which lead on to
 * the terms.
 */
namespace KelvoSDK.Examples.CharacterModelExample;

/// <summary>The list has three tabs over one grid of thumbnails.</summary>
public sealed class CharacterModelsView : Component
{
    public readonly Tab selectTab;
    public readonly Button seeMoreButton;
    private readonly ModelListRoutes routes;
    private readonly LoadImage userCharacterModelsUserIcon;
    private readonly VerticalScrollGroup userCharacterModelsScrollRoot;
    private readonly TextGraphic emptyNote;

    public CharacterModelsView(UIRect card, ModelListRoutes routes) : base(card)
    {
        this.routes = routes;
        var header = card.Row();
        // The labels must keep the order of CharacterModelsModel.Tab, because the route casts the
        // index to it: the third label has index 2, which is PICKUP.
        selectTab = new Tab(header.Column().Row(), ["Yours", "Liked", "Picks"], routes.ChangeTab);
        userCharacterModelsUserIcon = LoadImage.On(header.Picture(42));
        header.PlainButton("×", routes.HideCharacterModels).Rect.Width(50);

        // The template carries a LoadImage beside the thumbnail component, since Init fetches it
        // from the same object and does not expect null.
        var template = card.TileTemplate().AddComponent<LoadImage>().Owner.AddComponent<CharacterModelThumbnail>().Owner;
        var column = card.ScrollColumn(height: 470);
        emptyNote = column.EmptyNote();
        userCharacterModelsScrollRoot = new VerticalScrollGroup(column.Grid(), template);
        seeMoreButton = new Button(column.PlainButton("See more", routes.SeeMore));
    }

    public void SetUserIcon(WebImage icon) => userCharacterModelsUserIcon.Load(icon);

    public void SetCharacterModelThumbnails(CharacterModel[] models)
    {
        emptyNote.Show(models is []);
        userCharacterModelsScrollRoot.Insert<CharacterModel, CharacterModelThumbnail>(
            models, item => routes.ShowCharacterModel(item.CharacterModel));
    }
}

public sealed class CharacterModelThumbnail : VerticalScrollItem<CharacterModel>
{
    /// <summary>
    /// Set by Init, which has to run before a click reads it.
    /// </summary>
    public CharacterModel CharacterModel { get; private set; }

    public override void Init(CharacterModel baseData)
    {
        CharacterModel = baseData;
        Owner.GetComponent<LoadImage>()!.Load(baseData.portrait_image.sq150);
    }
}

public sealed class CharacterModelsRenderer(CharacterModelsModel model) : IRenderer
{
    private readonly bool active = model.Active, hasNext = model.Next is not null;
    private readonly WebImage userIcon = model.CurrentUser?.user_detail.user.icon.sq170 ?? default;
    /// <summary>
    /// An array of its own, so the renderer keeps the models that were listed when it was made.
    /// </summary>
    private readonly CharacterModel[] characterModels = [.. model.CharacterModels];
    private readonly CharacterModelsModel.Tab activeTab = model.ActiveTab;

    public void Rendering(RootView root)
    {
        // Stands before the early return, so an earlier error message goes away both when a list
        // arrives and when the list is closed.
        root.ApiErrorMessage.Active = false;
        var view = ((ModelListRootView)root).characterModelsView;
        view.Active = active;
        if (!active)
            return;

        // The reverse of the cast in ChangeTab. If a change of tab failed, a further page of the
        // old list sets ActiveTab back, and this moves the marker with it.
        view.selectTab.ActiveIndex = (int)activeTab;
        view.SetUserIcon(userIcon);
        view.SetCharacterModelThumbnails(characterModels);
        view.seeMoreButton.Active = hasNext;
    }
}
