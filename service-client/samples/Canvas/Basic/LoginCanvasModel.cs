/*
 * Holds the visibility flags, user name and login state that the login canvas subscribes to. The
 * controller calls the methods here as sign-in moves on, and each sets a group of properties that
 * belong together. Handlers run inside Set, so the order of the calls matters wherever a handler
 * opens another screen.
 */
using KelvoSDK.OAuth;

namespace KelvoSDK.Example;

/// <summary>Closing the login canvas leads back to one of these.</summary>
public enum PreviousView
{
    /// <summary>
    /// Close cancels the whole hub from here, while Menu makes it open the next screen again.
    /// </summary>
    Closed,
    Menu,
}

/// <summary>Says what the login canvas shows.</summary>
public sealed class LoginCanvasModel
{
    public readonly ReactiveBoolProperty CodeField = new(), ConnectButton = new(), LoginButton = new(), LogoutButton = new();
    public readonly ReactiveBoolProperty LoginFailureMessage = new(), ConnectionFailureMessage = new();
    public readonly ReactiveBoolProperty AccountInformation = new(), MenuCanvas = new();
    public readonly ReactiveStringProperty Username = new();

    /// <summary>Each false makes the next screen forget the account.</summary>
    public readonly ReactiveBoolProperty IsLoggedIn = new();

    /// <summary>Each true opens the next screen.</summary>
    public readonly ReactiveBoolProperty MenuCanvasOpenState = new();

    public PreviousView PreviousView;

    /// <summary>
    /// Clears what an earlier attempt left behind, and leaves the connect and logout buttons to
    /// OpenFrom.
    /// </summary>
    public void Open()
    {
        MenuCanvas.Set(false);
        CodeField.Set(false);
        LoginButton.Set(false);
        ConnectionFailureMessage.Set(false);
        LoginFailureMessage.Set(false);
    }

    public void OpenLoginMenu() => OpenFrom(PreviousView.Closed);

    public void OpenAccountMenu() => OpenFrom(PreviousView.Menu);

    public void HideMenuCanvas()
    {
        CodeField.Set(false);
        MenuCanvas.Set(false);
    }

    public void UnSetAccountInformation()
    {
        AccountInformation.Set(false);
        LogoutButton.Set(false);
    }

    public void SetAccountInformation(Account account)
    {
        // The name is in place before the account row appears, and a missing name becomes an empty
        // text.
        Username.Set(account.user_detail.user.name ?? "");
        AccountInformation.Set(true);
        // This marks the login only. Opening the next screen takes MenuCanvasOpenState as well.
        IsLoggedIn.Set(true);
    }

    public void HideConnectButton()
    {
        LoginFailureMessage.Set(false);
        ConnectButton.Set(false);
    }

    public void OpenCodeField()
    {
        ConnectButton.Set(false);
        LoginButton.Set(true);
        CodeField.Set(true);
    }

    public void Authorize()
    {
        // The login state comes first, so it already holds when the next screen opens.
        IsLoggedIn.Set(true);
        MenuCanvasOpenState.Set(true);
    }

    public void Logout()
    {
        // Must come before the flag, whose handler reopens the login menu. With the authorization
        // still in place, that would fetch the account and log the user in again.
        Authentication.Instance.Logout();
        IsLoggedIn.Set(false);
    }

    /// <summary>Offers every way on, whatever the error was.</summary>
    public void Error<T>(T error)
    {
        // The error's content is not used, and the type parameter lets callbacks with different
        // error types share this method.
        AccountInformation.Set(false);
        LoginFailureMessage.Set(true);
        ConnectionFailureMessage.Set(true);
        ConnectButton.Set(true);
        LogoutButton.Set(true);
        LoginButton.Set(true);
    }

    private void OpenFrom(PreviousView view)
    {
        PreviousView = view;
        // Closed offers Connect and hides the account, while Menu shows the account with Logout
        // and hides Connect.
        ConnectButton.Set(view == PreviousView.Closed);
        LogoutButton.Set(view == PreviousView.Menu);
        AccountInformation.Set(view == PreviousView.Menu);
        Open();
    }
}
