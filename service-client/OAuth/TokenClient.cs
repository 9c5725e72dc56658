using Kelvo.Engine;
using KelvoSDK.Crypt;
using KelvoSDK.Networking;

namespace KelvoSDK.OAuth;

/// <summary>Speaks to the token endpoints, and keeps the token file in step with their answers.</summary>
internal sealed class TokenClient
{
    private readonly RijndaelEncryption cipher;

    // A refresh token is good for one use, so all who want to use the same one wait for one exchange.
    private readonly Dictionary<string, List<Waiter>> refreshes = [];

    public TokenClient(AuthenticateMetaData metaData)
    {
        MetaData = metaData;
        cipher = new RijndaelEncryption(metaData.TokenPassword);
        Loader = new OAuthLoader(PathUtil.OAuthFilePath, cipher);
    }

    public AuthenticateMetaData MetaData { get; }

    public OAuthLoader Loader { get; }

    /// <summary>A file that cannot be read is logged, and left alone.</summary>
    public IOAuthAccount? LoadOrNull()
    {
        try
        {
            return Loader.IsLoadable ? Loader.Load() : null;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return null;
        }
    }

    public void Introspect(IOAuthAccount account, ResponseComplete onReply, ResponseError onError) =>
        Post("/oauth/introspect", ClientForm().AddParam("token", account.AccessToken), onReply, onError);

    public void ExchangeCode(string code, string redirectUri, string codeVerifier, Action<bool> onDone)
    {
        var issuer = EnvironmentConfig.Issuer;
        var form = ClientForm()
            .AddParam("grant_type", "authorization_code")
            .AddParam("code", code)
            .AddParam("redirect_uri", redirectUri)
            .AddParam("code_verifier", codeVerifier);
        Post("/oauth/token", form, reply => onDone(issuer == EnvironmentConfig.Issuer && Store(reply, "")), _ => onDone(false));
    }

    public void Refresh(IOAuthAccount account, Action<bool>? onDone, Action<HttpRequestFailException>? onError)
    {
        var sent = account.RefreshToken;
        if (!refreshes.TryGetValue(sent, out var waiters))
        {
            var form = ClientForm().AddParam("grant_type", "refresh_token").AddParam("refresh_token", sent);
            Post("/oauth/token", form, reply => EndRefresh(sent, reply, null), error => EndRefresh(sent, error.Response!, error));
            waiters = [];
            refreshes.Add(sent, waiters);
        }

        waiters.Add(new Waiter(onDone, onError));
    }

    private static void Post(string path, ApiRequestParam form, ResponseComplete onReply, ResponseError onError)
    {
        var connection = ServiceConnection.To(path, HTTPMethods.Post, form, null);
        connection.OnSuccess = onReply;
        connection.OnError = onError;
        connection.RequestAsync(ServiceConnection.DefaultTimeout);
    }

    private ApiRequestParam ClientForm() =>
        new ApiRequestParam().AddParam("client_id", MetaData.ApplicationId).AddParam("client_secret", MetaData.Secret);

    private void EndRefresh(string sent, IWebResponse reply, HttpRequestFailException? error)
    {
        refreshes.Remove(sent, out var waiters);
        var tell = Settle(sent, reply, error);
        foreach (var waiter in waiters!)
            Callback.Run(waiter, tell);
    }

    /// <summary>Brings the file up to date, and returns what each waiter is to be told.</summary>
    private Action<Waiter> Settle(string sent, IWebResponse reply, HttpRequestFailException? error)
    {
        // After a logout or another sign-in, the answer is about a login that is no more.
        var stored = LoadOrNull();
        if (stored?.RefreshToken != sent)
            return waiter => waiter.OnDone?.Invoke(stored is not null);

        if (error is null)
        {
            var isStored = Store(reply, sent);
            return waiter => waiter.OnDone?.Invoke(isStored);
        }

        if (reply.StatusCode is >= 400 and < 500)
            Callback.Run(Loader.OAuthFile, File.Delete);

        return waiter => waiter.OnError?.Invoke(error);
    }

    /// <param name="oldRefreshToken">Stays in use when the reply brings no new one, as RFC 6749 allows.</param>
    private bool Store(IWebResponse reply, string oldRefreshToken)
    {
        if (OAuthAccount.FromJson(reply.Text) is not { AccessToken.Length: > 0 } account)
            return false;

        if (account.RefreshToken.Length == 0)
            account.RefreshToken = oldRefreshToken;

        try
        {
            account.Save(Loader.OAuthFile, cipher);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error);
            return false;
        }
    }

    private sealed record Waiter(Action<bool>? OnDone, Action<HttpRequestFailException>? OnError);
}
