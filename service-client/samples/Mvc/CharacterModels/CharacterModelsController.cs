namespace KelvoSDK.Examples.CharacterModelExample;

/// <summary>Holds the pages of the active tab that have arrived.</summary>
public sealed class CharacterModelsModel : ApplicationModel
{
    public enum Tab
    {
        YOURS,
        LIKE,
        PICKUP,
    }

    public Tab ActiveTab;
    public Account? CurrentUser;
    public List<CharacterModel> CharacterModels = [];
    public ApiLink? Next;
}

/// <summary>Lists the user's own models, the hearted ones or the staff picks, a page at a time.</summary>
public sealed class CharacterModelsController(LoginController login) : BaseController
{
    private const int PageSize = 10;

    private readonly CharacterModelsModel model = new();

    public void ShowCharacterModels(Action<IRenderer> onResponse) => ChangeTab(model.ActiveTab, onResponse);

    public void ChangeTab(CharacterModelsModel.Tab tab, Action<IRenderer> onResponse) => CheckLogin(login, onResponse, account =>
    {
        model.CurrentUser = account;
        model.ActiveTab = tab;
        if (tab == CharacterModelsModel.Tab.YOURS)
            HubApi.GetAccountCharacterModels(PageSize, Replace, Fail);
        else if (tab == CharacterModelsModel.Tab.LIKE)
            HubApi.GetHearts(PageSize, isFilterToAllowCharacterizationEveryone: false, Replace, Fail);
        else if (tab == CharacterModelsModel.Tab.PICKUP)
            HubApi.GetStaffPicks(PageSize, (picks, links) => Replace(ModelsOf(picks), links), Fail);

        void Replace(List<CharacterModel> page, ApiLinksFormat links)
        {
            model.Active = login.IsAuthorized();
            Show(page, links, onResponse);
        }

        void Fail(ApiErrorFormat error) => ShowError(model, error, onResponse);
    });

    public void ShowNextCharacterModels(Action<IRenderer> onResponse) => CheckLogin(login, onResponse, _ =>
    {
        var shown = model.CharacterModels;
        if (model.ActiveTab == CharacterModelsModel.Tab.PICKUP)
            model.Next?.RequestLink<List<StaffPicksCharacterModel>>((picks, links) => Append(ModelsOf(picks), links), Fail);
        else
            model.Next?.RequestLink<List<CharacterModel>>(Append, Fail);

        void Append(List<CharacterModel> page, ApiLinksFormat links)
        {
            // After a second click, or a change of tab, the page does not continue the list any more.
            if (model.CharacterModels == shown)
                Show([.. shown, .. page], links, onResponse);
        }

        void Fail(ApiErrorFormat error) => ShowError(model, error, onResponse);
    });

    public void HideCharacterModels(Action<IRenderer> onResponse)
    {
        model.Active = false;
        onResponse(new CharacterModelsRenderer(model));
    }

    private static List<CharacterModel> ModelsOf(List<StaffPicksCharacterModel> picks) =>
        picks.ConvertAll(pick => pick.character_model);

    private void Show(List<CharacterModel> models, ApiLinksFormat links, Action<IRenderer> onResponse)
    {
        model.CharacterModels = models;
        model.Next = links.next;
        onResponse(new CharacterModelsRenderer(model));
    }
}
