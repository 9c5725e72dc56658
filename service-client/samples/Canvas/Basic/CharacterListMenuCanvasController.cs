/*
 * Keeps three character lists in step with one selected tab. Setting a tab goes through SetTab,
 * which remembers it, starts its request and has the model publish which tab image and scroll root
 * are on. Later loads and next pages then go to the remembered tab.
 */
namespace KelvoSDK.Example;

/// <summary>Says which of the three tabs is shown.</summary>
public sealed class CharacterListMenuCanvasModel
{
    public readonly ReactiveBoolProperty AllSelectedTabImage = new(), AllCharacterScrollRoot = new();
    public readonly ReactiveBoolProperty YoursSelectedTabImage = new(), YoursCharacterScrollRoot = new();
    public readonly ReactiveBoolProperty LikedSelectedTabImage = new(), LikedCharacterScrollRoot = new();

    public void ShowAllTab() => Show(all: true);

    public void ShowYoursTab() => Show(yours: true);

    public void ShowLikedTab() => Show(liked: true);

    /// <summary>
    /// The caller names one flag and the others default to false, so ShowYoursTab turns the two
    /// Yours properties on and the other four off.
    /// </summary>
    private void Show(bool all = false, bool yours = false, bool liked = false)
    {
        AllSelectedTabImage.Set(all);
        YoursSelectedTabImage.Set(yours);
        LikedSelectedTabImage.Set(liked);
        AllCharacterScrollRoot.Set(all);
        YoursCharacterScrollRoot.Set(yours);
        LikedCharacterScrollRoot.Set(liked);
    }
}

/// <summary>Switches between the tabs, and loads the active one.</summary>
public sealed class CharacterListMenuCanvasController(
    CharacterListMenuCanvasModel model, AllTab all, YoursTab yours, LikedTab liked)
{
    private ITabModels? activeTab;

    public void SetAllTab() => SetTab(all, model.ShowAllTab);

    public void SetYoursTab() => SetTab(yours, model.ShowYoursTab);

    public void SetLikedTab() => SetTab(liked, model.ShowLikedTab);

    /// <summary>
    /// Does nothing before a tab has been set, as activeTab starts out null.
    /// </summary>
    public void LoadActiveTab() => activeTab?.SendRequest();

    public void LoadActiveNextLink() => activeTab?.Next();

    /// <summary>
    /// Clears the lists but keeps activeTab, so LoadActiveTab can fill the same tab again.
    /// </summary>
    public void CleanTab()
    {
        all.Clear();
        yours.Clear();
        liked.Clear();
    }

    private void SetTab(ITabModels tab, Action show)
    {
        activeTab = tab;
        tab.SendRequest();
        show();
    }
}
