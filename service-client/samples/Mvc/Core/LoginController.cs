using KelvoSDK.OAuth;

namespace KelvoSDK.Examples.Core;

/// <summary>Says how far the login has come, and who is signed in.</summary>
public sealed class LoginModel : ApplicationModel
{
    public enum State
    {
        AUTHORIZED,
        NOT_AUTHORIZED,
        AUTHORIZATION_CODE_REQUESTED,
        CONNECTION_FAILED,
        REQUEST_FAILED,
    }

    public State AuthorizationState = State.NOT_AUTHORIZED;
    public Account? CurrentUser;

    public bool IsAuthorized() => AuthorizationState == State.AUTHORIZED;

    public void ClearUserInfo()
    {
        AuthorizationState = State.NOT_AUTHORIZED;
        CurrentUser = null;
    }
}

/// <summary>Tries the stored login first and the browser second, and then fetches the account once.</summary>
public sealed class LoginController(IAuthentication auth, SDKConfiguration config) : BaseController
{
    private readonly LoginModel model = new()
    {
        AuthorizationState = auth.IsAuthorized() ? LoginModel.State.AUTHORIZED : LoginModel.State.NOT_AUTHORIZED,
    };

    private BrowserAuthorize? browser;
    private bool isStopped;

    /// <summary>Asks the client too, which drops a login that the service does not renew.</summary>
    public bool IsAuthorized()
    {
        if (model.IsAuthorized() && !auth.IsAuthorized())
            model.ClearUserInfo();

        return model.IsAuthorized();
    }

    public string? GetLoggedInUserId() =>
        (model.CurrentUser ?? throw new InvalidOperationException("Nobody is signed in.")).user_detail.user.id;

    public void OpenLogin(Action<IRenderer> onResponse)
    {
        model.Active = true;
        onResponse(new LoginViewRenderer(model));
    }

    /// <summary>Gives up a sign-in that is under way, too.</summary>
    public void CloseLogin(Action<IRenderer> onResponse)
    {
        browser.OrNull()?.Owner.Destroy();
        if (model.AuthorizationState == LoginModel.State.AUTHORIZATION_CODE_REQUESTED)
            model.AuthorizationState = LoginModel.State.NOT_AUTHORIZED;

        model.Active = false;
        onResponse(new LoginViewRenderer(model));
    }

    public void Login(Action<IRenderer> onResponse)
    {
        if (IsAuthorized())
            onResponse(new LoginViewRenderer(model));
        else
            LoginToKelvoHub(onResponse, _ => Log.Information("User LoggedIn Success."));
    }

    public void Logout(Action<IRenderer> onResponse)
    {
        if (IsAuthorized())
        {
            auth.Logout();
            model.ClearUserInfo();
        }

        onResponse(new LoginViewRenderer(model));
    }

    /// <summary>The client's login will be another sample's next, so late answers must not lead to new calls.</summary>
    public void Stop() => isStopped = true;

    public void LoginToKelvoHub(Action<IRenderer> onResponse, Action<Account> onLoggedIn)
    {
        if (isStopped)
            return;

        if (IsAuthorized())
        {
            GetAccountInfo(onResponse, onLoggedIn);
            return;
        }

        auth.AuthorizeWithExistAccount(hasLogin =>
        {
            if (isStopped)
                return;

            if (hasLogin)
            {
                AfterAuthentication(onResponse, onLoggedIn)(true);
                return;
            }

            Enter(LoginModel.State.AUTHORIZATION_CODE_REQUESTED, onResponse);
            browser = BrowserAuthorize.GenerateInstance(config);
            browser.OpenBrowser(AfterAuthentication(onResponse, onLoggedIn));
        }, _ => Enter(LoginModel.State.CONNECTION_FAILED, onResponse));
    }

    public Action<bool> AfterAuthentication(Action<IRenderer> onResponse, Action<Account> onLoggedIn) => authorized =>
    {
        if (authorized)
            model.Active = false;

        Enter(authorized ? LoginModel.State.AUTHORIZED : LoginModel.State.REQUEST_FAILED, onResponse);
        GetAccountInfo(onResponse, onLoggedIn);
    };

    public void GetAccountInfo(Action<IRenderer> onResponse, Action<Account> onLoggedIn)
    {
        if (model.CurrentUser is { } known)
        {
            onLoggedIn(known);
            return;
        }

        try
        {
            HubApi.GetAccount(account =>
            {
                // The user may have logged out while the answer was on its way.
                if (isStopped || !auth.IsAuthorized())
                    return;

                model.CurrentUser = account;
                model.Active = false;
                onLoggedIn(account);
            }, error => ShowError(model, error, onResponse));
        }
        catch (OAuthLoader.OAuthLoadFailException)
        {
            // Without a stored login the client sends nothing, and throws. The panel has said that the login failed.
        }
    }

    public void SendAuthorizationCode(string code) => browser.OrNull()?.RegisterCode(code);

    private void Enter(LoginModel.State state, Action<IRenderer> onResponse)
    {
        model.AuthorizationState = state;
        onResponse(new LoginViewRenderer(model));
    }
}
