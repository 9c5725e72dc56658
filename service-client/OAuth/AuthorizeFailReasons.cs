namespace KelvoSDK;

/// <summary>A sign-in in the browser fails with one of these texts.</summary>
public static class AuthorizeFailReasons
{
    public const string CanceledLogin = "canceledLogin";
    public const string UnknownError = "unknownError";
    public const string InvalidOAuthCallBackUrl = "invalidOAuthCallBackUrl";
    public const string InvalidState = "invalidState";
    public const string InvalidAuthCode = "invalidAuthCode";
    public const string RegisterCodeError = "registerCodeError";
}
