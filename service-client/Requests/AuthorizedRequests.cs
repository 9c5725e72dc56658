using Kelvo.Engine;
using KelvoSDK.Networking;
using KelvoSDK.OAuth;

namespace KelvoSDK;

/// <summary>
/// Sends a call with the stored token. After a 401 it refreshes the token and sends again, once, but never as another user.
/// </summary>
public abstract class ApiRequestBase<T>(string requestPath, ResponseConverterBase<T> converter)
    : ApiRequest<T>(requestPath, converter)
{
    public IAuthentication Authenticate { get; set; } = Authentication.Instance;

    /// <exception cref="OAuthLoader.OAuthLoadFailException">Nobody is signed in; no callback follows.</exception>
    public override void SendRequest(Action<T, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError)
    {
        var signIn = Authenticate.SignInCount;
        Send(Connect(), onSuccess, onError, onUnauthorized: () => RefreshAndResend(signIn, onSuccess, onError));
    }

    private IHttpConnection Connect() => Authenticate.CreateAuthorizedHttpConnection(RequestPath, Methods, Params, Headers);

    private void RefreshAndResend(int signIn, Action<T, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError)
    {
        Authenticate.RefreshExistAccountForce(hasToken =>
        {
            // Somebody else may have signed in meanwhile, or another caller that waited for the same refresh has just logged out.
            if (hasToken && signIn == Authenticate.SignInCount)
                Callback.Report(Connect, connection => Send(connection, onSuccess, onError), _ => ReportNoToken());
            else
                ReportNoToken();
        }, error => onError?.Invoke(ApiErrorFormat.Unknown(error.Message)));

        void ReportNoToken() => onError?.Invoke(ApiErrorFormat.Of("AUTHORIZED_ERROR", "Authorize Request Fail"));
    }
}

/// <summary>Asks, as the user, for a record or a list.</summary>
public sealed class GenericDataRequest<T>(string requestPath)
    : ApiRequestBase<T>(requestPath, new GenericDataResponseConverter<T>());

/// <summary>Asks, as the user, for a file.</summary>
public sealed class ByteRequest(string requestPath) : ApiRequestBase<byte[]>(requestPath, new ByteResponseConverter());
