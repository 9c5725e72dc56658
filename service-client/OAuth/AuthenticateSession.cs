namespace KelvoSDK;

/// <summary>The program's browser shows the sign-in page; what comes of it goes to <see cref="BrowserAuthorize"/>.</summary>
public interface IAuthenticateSession
{
    /// <param name="urlScheme">The address that the page will redirect to.</param>
    void OpenURL(string url, string urlScheme);

    /// <summary>Ends whatever was opened, after a good redirect or a cancel.</summary>
    void CleanUp();
}

/// <summary>Hands the address to a function, and has nothing to end.</summary>
public sealed class AuthenticateSessionDefault(Action<string> openUrl) : IAuthenticateSession
{
    public void OpenURL(string url, string urlScheme) => openUrl(url);

    public void CleanUp()
    {
    }
}
