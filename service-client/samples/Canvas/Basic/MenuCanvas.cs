namespace KelvoSDK.Example;

/// <summary>The screen that follows the login has the user's icon, which leads back to the account.</summary>
public abstract class MenuCanvas : UIComponent
{
    private TextureGraphic? accountIcon;
    private int logouts;

    protected MenuCanvas(KelvoHubController hub, UIRect card)
    {
        Hub = hub;
        card.Owner.AddComponent(this);
    }

    protected KelvoHubController Hub { get; }

    public virtual void Open()
    {
        this.Show(true);
        if (accountIcon is not { Texture: null } icon)
            return;

        var logoutsBefore = logouts;
        HubApi.GetAccount(account =>
        {
            if (logouts == logoutsBefore)
                this.StartLoading(LoadUtil.LoadThumbnail(account.user_detail.user.icon.sq50, icon));
        }, onError: null);
    }

    public virtual void OnLogOut()
    {
        logouts++;
        accountIcon?.Clear();
    }

    /// <summary>Ends a header with the icon, a button for the account and one that closes the hub.</summary>
    protected void AddAccountButtons(UIRect header)
    {
        accountIcon = header.Picture(42);
        header.PlainButton("Account", () =>
        {
            Hub.LoginCanvas?.OpenAccountMenu();
            Hub.LoginCanvas?.Init();
        }).Rect.Width(104);
        header.PlainButton("×", Hub.Cancel).Rect.Width(50);
    }
}
