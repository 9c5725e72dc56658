using System.Text.Json;
using Kelvo.Engine;
using KelvoSDK.Networking;

namespace KelvoSDK.OAuth;

/// <summary>This is the process's one login. It is used on the main thread only.</summary>
public sealed class Authentication : IAuthentication
{
    private const string NotInitialized = "Authentication is not initialized";

    private TokenClient? tokens;

    public static IAuthentication Instance { get; } = new Authentication();

    public int SignInCount { get; private set; }

    private TokenClient Tokens => tokens ?? throw new InvalidOperationException(NotInitialized);

    public void Init(AuthenticateMetaData metaData) => tokens = new TokenClient(metaData);

    public bool IsAuthorized() => tokens?.LoadOrNull() is { AccessToken.Length: > 0 };

    public void AuthorizeWithExistAccount(Action<bool>? onExistAccountAuthSuccess, Action<HttpRequestFailException>? onAuthError)
    {
        if (LoadOrReport(onExistAccountAuthSuccess, onAuthError) is not { } account)
            return;

        Tokens.Introspect(account, reply =>
        {
            if (IsActive(reply))
                onExistAccountAuthSuccess?.Invoke(IsAuthorized());
            else
                RefreshExistAccountForce(onExistAccountAuthSuccess, onAuthError);
        }, error => onAuthError?.Invoke(error));
    }

    public void RefreshExistAccountForce(Action<bool>? onExistAccountAuthSuccess, Action<HttpRequestFailException>? onAuthError)
    {
        if (LoadOrReport(onExistAccountAuthSuccess, onAuthError) is { } account)
            Tokens.Refresh(account, onExistAccountAuthSuccess, onAuthError);
    }

    public void RequestAccessToken(Action<string> onToken, Action<Exception> onError) => AuthorizeWithExistAccount(
        _ => Callback.Report(() => Tokens.Loader.Load().AccessToken, onToken, onError), onError);

    public void BrowserAuthorized(string redirectUri, string scope, string state, string codeChallenge)
    {
        var query = new WebForm()
            .Add("client_id", Tokens.MetaData.ApplicationId)
            .Add("response_type", "code")
            .Add("redirect_uri", redirectUri)
            .Add("scope", scope)
            .Add("code_challenge_method", "S256")
            .Add("code_challenge", codeChallenge)
            .Add("state", state);
        var page = $"{EnvironmentConfig.HttpHostUrl}/oauth/authorize?{query.EncodedText}";
        Tokens.MetaData.AuthenticateSession.OpenURL(page, redirectUri);
    }

    public void RegisterCode(string oauthCode, string redirectUri, string codeVerifier, Action<bool>? onRegistered) =>
        Tokens.ExchangeCode(oauthCode, redirectUri, codeVerifier, isStored =>
        {
            SignInCount += isStored ? 1 : 0;
            onRegistered?.Invoke(isStored);
        });

    public void Logout() => File.Delete(PathUtil.OAuthFilePath);

    public void AuthorizedRequest(
        string requestPath, HTTPMethods methods, IHttpParam? param, IReadOnlyDictionary<string, string>? headers,
        Action<IWebResponse>? onSuccess, Action<float>? onProgress, Action<HttpRequestFailException>? onError)
    {
        var connection = CreateAuthorizedHttpConnection(requestPath, methods, param, headers);
        connection.OnSuccess = response => onSuccess?.Invoke(response);
        connection.OnDownloadProgress = progress => onProgress?.Invoke(progress);
        connection.OnError = error => onError?.Invoke(error);
        connection.RequestAsync(ServiceConnection.DefaultTimeout);
    }

    public IHttpConnection CreateAuthorizedHttpConnection(
        string requestPath, HTTPMethods methods, IHttpParam? param, IReadOnlyDictionary<string, string>? headers) =>
        ServiceConnection.To(requestPath, methods, param, new ApiHeader(Tokens.Loader.Load().AccessToken, headers));

    public void OnCompleteBrowseAuthorize() => Tokens.MetaData.AuthenticateSession.CleanUp();

    private static bool IsActive(IWebResponse reply)
    {
        try
        {
            return ServiceJson.Read<IntrospectResult>(reply.Text).active;
        }
        catch (JsonException error)
        {
            Log.Exception(new JsonException("Failed to parse auth response json", error));
            return false;
        }
    }

    /// <summary>
    /// Gives the stored token, or tells the callbacks why there is none. A file that cannot be read is deleted.
    /// </summary>
    private IOAuthAccount? LoadOrReport(Action<bool>? onSuccess, Action<HttpRequestFailException>? onError)
    {
        if (tokens is null)
        {
            onError?.Invoke(new HttpRequestFailException(NotInitialized));
            return null;
        }

        try
        {
            if (tokens.Loader.IsLoadable)
                return tokens.Loader.Load();
        }
        catch (Exception error)
        {
            Log.Exception(error);
            Callback.Run(Logout);
            onError?.Invoke(new HttpRequestFailException(error.Message));
            return null;
        }

        onSuccess?.Invoke(false);
        return null;
    }

    private sealed record IntrospectResult(bool active);
}
