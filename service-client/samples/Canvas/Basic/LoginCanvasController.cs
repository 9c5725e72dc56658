using KelvoSDK.OAuth;

namespace KelvoSDK.Example;

/// <summary>Tries the stored login first and the browser second. Only <see cref="Init"/> fetches the account.</summary>
public sealed class LoginCanvasController(LoginCanvasModel model, KelvoHubController hubController, SDKConfiguration conf)
{
    private BrowserAuthorize? browserAuthorize;

    public void OpenLoginMenu(Action<Account> onSuccess)
    {
        model.OpenLoginMenu();
        if (model.IsLoggedIn.Get() && Authentication.Instance.IsAuthorized())
            model.MenuCanvasOpenState.Set(true);
        else
            Init(onSuccess);
    }

    public void OpenAccountMenu(Action<Account> onSuccess)
    {
        model.OpenAccountMenu();
        if (!model.IsLoggedIn.Get())
            Init(onSuccess);
    }

    public void Init(Action<Account> onSuccess)
    {
        model.HideMenuCanvas();
        Authentication.Instance.Init(conf.AuthenticateMetaData);
        if (!Authentication.Instance.IsAuthorized())
        {
            // The client drops a login that the service does not renew. This opens the menu anew, with its way to sign in.
            if (model.IsLoggedIn.Get())
                model.IsLoggedIn.Set(false);
            else
                model.UnSetAccountInformation();

            return;
        }

        HubApi.GetAccount(account =>
        {
            // The user may have logged out while the answer was on its way.
            if (!Authentication.Instance.IsAuthorized())
                return;

            model.SetAccountInformation(account);
            onSuccess(account);
        }, model.Error);
    }

    public void ConnectHub(Action<Account> onBrowseAuthorizeSuccess)
    {
        model.HideConnectButton();
        Authentication.Instance.AuthorizeWithExistAccount(isAuthorized =>
        {
            if (isAuthorized)
                model.Authorize();
            else if (hubController.IsAlive)
                OpenBrowse(onBrowseAuthorizeSuccess);
        }, model.Error);
    }

    public void OpenBrowse(Action<Account> onBrowseAuthorizeSuccess)
    {
        browserAuthorize = BrowserAuthorize.GenerateInstance(conf);
        model.OpenCodeField();
        browserAuthorize.OpenBrowser(isAuthorized =>
        {
            if (isAuthorized)
            {
                model.Authorize();
                return;
            }

            OpenLoginMenu(onBrowseAuthorizeSuccess);
            model.LoginFailureMessage.Set(true);
        });
    }

    public void BrowseRegisterCode(string code) => browserAuthorize.OrNull()?.RegisterCode(code);

    public void Logout() => model.Logout();

    /// <summary>Gives up a sign-in that is under way, too.</summary>
    public void Close()
    {
        browserAuthorize.OrNull()?.Owner.Destroy();
        if (model.PreviousView == PreviousView.Menu)
            model.MenuCanvasOpenState.Set(true);
        else if (model.PreviousView == PreviousView.Closed)
            hubController.Cancel();
        else
            Log.Error("Invalid View Mode");
    }
}
