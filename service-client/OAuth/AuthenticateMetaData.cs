namespace KelvoSDK.OAuth;

/// <summary>Holds what the login needs of the <see cref="SDKConfiguration"/>.</summary>
public sealed class AuthenticateMetaData(string applicationId, string secret, string tokenPassword, IAuthenticateSession session)
{
    public string ApplicationId => applicationId;

    public string Secret => secret;

    public string TokenPassword => tokenPassword;

    public IAuthenticateSession AuthenticateSession => session;
}
