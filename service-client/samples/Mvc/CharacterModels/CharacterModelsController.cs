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

    /// <summary>Makes a new list, by which a page that is still on its way knows that it comes too late.</summary>
    public void MergeCharacterModels(List<CharacterModel> page) => CharacterModels = [.. CharacterModels, .. page];
}

/// <summary>Lists the user's own models, the hearted ones or the staff picks, a page at a time.</summary>
public sealed class CharacterModelsController(LoginController login) : BaseController
{
    private const int PageSize = 10;

    private readonly CharacterModelsModel model = new();

    /// <summary>The next link belongs to this tab, which is not the active one after a failed change of tab.</summary>
    private CharacterModelsModel.Tab listedTab;

    public void ShowCharacterModels(Action<IRenderer> onResponse) => ChangeTab(model.ActiveTab, onResponse);

    public void ChangeTab(CharacterModelsModel.Tab tab, Action<IRenderer> onResponse) => CheckLogin(login, onResponse, account =>
    {
        model.CurrentUser = account;
        model.ActiveTab = tab;
        TabRequest(tab, onResponse);
    });

    public void ShowNextCharacterModels(Action<IRenderer> onResponse) => CheckLogin(login, onResponse, _ =>
    {
        var shown = model.CharacterModels;
        if (listedTab == CharacterModelsModel.Tab.PICKUP)
            model.Next?.RequestLink<List<StaffPicksCharacterModel>>((picks, links) => Append(ModelsOf(picks), links), Fail);
        else
            model.Next?.RequestLink<List<CharacterModel>>(Append, Fail);

        void Append(List<CharacterModel> page, ApiLinksFormat links)
        {
            // After a second click, or a change of tab, the page does not continue the list any more.
            if (model.CharacterModels != shown)
                return;

            model.MergeCharacterModels(page);
            Show(links, onResponse);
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

    private void TabRequest(CharacterModelsModel.Tab tab, Action<IRenderer> onResponse)
    {
        if (tab == CharacterModelsModel.Tab.YOURS)
            HubApi.GetAccountCharacterModels(PageSize, Replace, Fail);
        else if (tab == CharacterModelsModel.Tab.LIKE)
            HubApi.GetHearts(PageSize, isFilterToAllowCharacterizationEveryone: false, Replace, Fail);
        else if (tab == CharacterModelsModel.Tab.PICKUP)
            HubApi.GetStaffPicks(PageSize, (picks, links) => Replace(ModelsOf(picks), links), Fail);

        void Replace(List<CharacterModel> page, ApiLinksFormat links)
        {
            model.Active = login.IsAuthorized();
            model.CharacterModels = page;
            listedTab = tab;
            Show(links, onResponse);
        }

        void Fail(ApiErrorFormat error) => ShowError(model, error, onResponse);
    }

    private void Show(ApiLinksFormat links, Action<IRenderer> onResponse)
    {
        model.ActiveTab = listedTab;
        model.Next = links.next;
        onResponse(new CharacterModelsRenderer(model));
    }
}
