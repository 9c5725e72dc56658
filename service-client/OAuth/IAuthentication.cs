using KelvoSDK.Networking;

namespace KelvoSDK.OAuth;

/// <summary>Keeps the login, whose whole state is the token file, and makes the connections that carry it.</summary>
public interface IAuthentication
{
    /// <summary>Must come before all else; a second call replaces what the first set.</summary>
    void Init(AuthenticateMetaData metaData);

    /// <summary>Tells whether a token of these services is stored, without asking them whether it is still good.</summary>
    bool IsAuthorized();

    /// <summary>Grows with each sign-in, so that a request can tell whether the stored token is still its sender's.</summary>
    int SignInCount => 0;

    /// <summary>
    /// Asks the service about the stored token, and refreshes it if need be. Without one it answers false at once.
    /// </summary>
    void AuthorizeWithExistAccount(Action<bool>? onExistAccountAuthSuccess, Action<HttpRequestFailException>? onAuthError);

    /// <summary>Gets a new token. A refusal, unlike a failure of the service or the network, logs the user out.</summary>
    void RefreshExistAccountForce(Action<bool>? onExistAccountAuthSuccess, Action<HttpRequestFailException>? onAuthError);

    /// <summary>Opens the sign-in page.</summary>
    void BrowserAuthorized(string redirectUri, string scope, string state, string codeChallenge);

    /// <summary>Exchanges a code for tokens and stores them.</summary>
    void RegisterCode(string oauthCode, string redirectUri, string codeVerifier, Action<bool>? onRegistered);

    void Logout();

    void AuthorizedRequest(
        string requestPath, HTTPMethods methods,
        Action<IWebResponse>? onSuccess, Action<float>? onProgress, Action<HttpRequestFailException>? onError) =>
        AuthorizedRequest(requestPath, methods, null, null, onSuccess, onProgress, onError);

    void AuthorizedRequest(
        string requestPath, HTTPMethods methods, IHttpParam? param,
        Action<IWebResponse>? onSuccess, Action<float>? onProgress, Action<HttpRequestFailException>? onError) =>
        AuthorizedRequest(requestPath, methods, param, null, onSuccess, onProgress, onError);

    void AuthorizedRequest(
        string requestPath, HTTPMethods methods, IHttpParam? param, IReadOnlyDictionary<string, string>? headers,
        Action<IWebResponse>? onSuccess, Action<HttpRequestFailException>? onError) =>
        AuthorizedRequest(requestPath, methods, param, headers, onSuccess, null, onError);

    /// <summary>Sends a request with the stored token, and neither refreshes nor repeats.</summary>
    void AuthorizedRequest(
        string requestPath, HTTPMethods methods, IHttpParam? param, IReadOnlyDictionary<string, string>? headers,
        Action<IWebResponse>? onSuccess, Action<float>? onProgress, Action<HttpRequestFailException>? onError);

    /// <exception cref="OAuthLoader.OAuthLoadFailException">No token of these services is stored.</exception>
    IHttpConnection CreateAuthorizedHttpConnection(
        string requestPath, HTTPMethods methods, IHttpParam? param, IReadOnlyDictionary<string, string>? headers);

    /// <summary>Lets the browser's session end what it opened.</summary>
    void OnCompleteBrowseAuthorize();

    /// <summary>Gives the access token, refreshed if it was stale, for a connection that is not one of these requests.</summary>
    void RequestAccessToken(Action<string> onToken, Action<Exception> onError);
}
