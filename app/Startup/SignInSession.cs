using Kelvo.Desktop;
using Kelvo.Sheets;
using KelvoSDK;

namespace Kelvo.Main;

/// <summary>Shows the sign-in that the service client asks for: a sheet for private services, the browser for shared ones.</summary>
internal sealed class SignInSession : IAuthenticateSession
{
    private PrivateSignIn? privateSignIn;
    private LoopbackRedirect? listener;

    /// <summary>Gets ready for one sign-in, and returns its redirect address.</summary>
    public string Prepare(ServicesConnection services)
    {
        CleanUp();
        privateSignIn = services.IsPrivate ? new PrivateSignIn(services) : null;
        listener = services.IsPrivate ? null : new LoopbackRedirect();
        return listener?.RedirectUri ?? PrivateSignIn.RedirectUri;
    }

    public void OpenURL(string url, string urlScheme)
    {
        var request = new SignInRequest(
            url, address => BrowserAuthorize.Current?.OnRedirect(address), () => BrowserAuthorize.Current?.OnCancelAuthorize());
        if (listener is null)
            DeviceSheetsViewModel.Required.ShowSignIn(privateSignIn!, request);
        else
            DeviceSheetsViewModel.Required.ShowSignIn(listener, request);
    }

    public void CleanUp()
    {
        listener?.Dispose();
        listener = null;
    }
}
