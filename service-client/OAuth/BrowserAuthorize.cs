using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using Kelvo.Engine;
using Kelvo.Engine.Scenes;
using KelvoSDK.OAuth;

namespace KelvoSDK;

/// <summary>
/// Runs one sign-in with an authorisation code and PKCE. It opens the page, and the program answers with
/// <see cref="OnRedirect"/> or <see cref="OnCancelAuthorize"/>. It stays after a failure, so that a later redirect still counts.
/// </summary>
public sealed class BrowserAuthorize : Component
{
    private readonly SDKConfiguration configuration;
    private readonly string codeVerifier = $"{Guid.NewGuid()}_{Guid.NewGuid()}";
    private readonly string state = Guid.NewGuid().ToString();
    private Action<bool, string>? onRegistered;
    private bool hasSentCode;

    private BrowserAuthorize(SDKConfiguration configuration) => this.configuration = configuration;

    /// <summary>The sign-in that has neither succeeded nor been replaced, if there is one.</summary>
    public static BrowserAuthorize? Current { get => field.OrNull(); private set; }

    public string RedirectUri => configuration.AndroidUrlScheme;

    /// <summary>Replaces <see cref="Current"/> by a sign-in with a new verifier and state.</summary>
    public static BrowserAuthorize GenerateInstance(SDKConfiguration sdkConfig)
    {
        Current?.Owner.DestroyNow();
        Current = LastingObject.With(nameof(BrowserAuthorize), new BrowserAuthorize(sdkConfig));
        return Current;
    }

    public void OpenBrowser(Action<bool> onRegistered) => OpenBrowser((isSuccess, _) => onRegistered(isSuccess));

    /// <param name="onRegistered">Gets true and "", or false and one of <see cref="AuthorizeFailReasons"/>.</param>
    public void OpenBrowser(Action<bool, string> onRegistered)
    {
        this.onRegistered = onRegistered;
        var challenge = Base64Url.EncodeToString(SHA256.HashData(Encoding.UTF8.GetBytes(codeVerifier)));
        Authentication.Instance.BrowserAuthorized(RedirectUri, configuration.JoinScope(), state, challenge);
    }

    /// <summary>Takes the address, with its query, that the sign-in page redirected to.</summary>
    public void OnRedirect(string address)
    {
        if (hasSentCode)
            return;

        var pieces = address.Split('?');
        var query = pieces.Length > 1 ? pieces[^1] : "";
        if (pieces[0] != RedirectUri)
        {
            CallOnRegistered(false, AuthorizeFailReasons.InvalidOAuthCallBackUrl);
        }
        else if (ValueIn(query, "state") != state)
        {
            CallOnRegistered(false, AuthorizeFailReasons.InvalidState);
        }
        else if (ValueIn(query, "code") is not { Length: > 0 } code)
        {
            CallOnRegistered(false, AuthorizeFailReasons.InvalidAuthCode);
        }
        else
        {
            RegisterCode(Uri.UnescapeDataString(code));
            Authentication.Instance.OnCompleteBrowseAuthorize();
        }
    }

    /// <summary>Takes the news that the user gave up. Once a code is on its way, the service's answer decides instead.</summary>
    public void OnCancelAuthorize(string message = AuthorizeFailReasons.CanceledLogin)
    {
        if (hasSentCode)
            return;

        CallOnRegistered(false, message);
        Authentication.Instance.OnCompleteBrowseAuthorize();
    }

    /// <summary>Exchanges a code, from the redirect or pasted by the user, for a stored login.</summary>
    public void RegisterCode(string authCode)
    {
        Authentication.Instance.RegisterCode(authCode, RedirectUri, codeVerifier, isSuccess =>
        {
            hasSentCode = isSuccess;
            if (isSuccess)
                Owner.Destroy();

            CallOnRegistered(isSuccess, isSuccess ? "" : AuthorizeFailReasons.RegisterCodeError);
        });
        hasSentCode = true;
    }

    public void CallOnRegistered(bool isSuccess, string errorMsg) => onRegistered?.Invoke(isSuccess, errorMsg);

    private static string? ValueIn(string query, string key) =>
        query.Split('&').LastOrDefault(pair => pair.StartsWith($"{key}=", StringComparison.Ordinal))?[(key.Length + 1)..];
}
