using KelvoSDK.OAuth;

namespace KelvoSDK;

/// <summary>Says who the program is to the service, what it asks for, and how a user signs in.</summary>
/// <param name="tokenPassword">Encrypts the token file.</param>
/// <param name="session">Stands for the browser.</param>
public sealed class SDKConfiguration(string applicationId, string secret, string tokenPassword, IAuthenticateSession session)
{
    /// <param name="openUrl">Shows the user the sign-in page at the address that it is given.</param>
    public SDKConfiguration(string applicationId, string secret, string tokenPassword, Action<string> openUrl)
        : this(applicationId, secret, tokenPassword, new AuthenticateSessionDefault(openUrl))
    {
    }

    /// <summary>The redirect address of the sign-in. The program sets it before the browser opens.</summary>
    public string AndroidUrlScheme { get; set; } = "";

    /// <summary>The redirect address that another platform would use; nothing here reads it.</summary>
    public string IOSUrlScheme { get; set; } = "";

    public ScopeKind Scope { get; set; }

    public AuthenticateMetaData AuthenticateMetaData { get; } = new(applicationId.Trim(), secret.Trim(), tokenPassword, session);

    /// <summary>Words <see cref="Scope"/> for OAuth. A scope that is not asked for still leaves its separator.</summary>
    public string JoinScope() => string.Join(
        ' ',
        Scope.Multiplay ? "multiplay" : "",
        Scope.Upload ? "upload" : "",
        Scope.kelvo_studio ? "kelvo_studio" : "",
        Scope.Default ? "default" : "",
        Scope.Heart ? "heart" : "").TrimEnd();

    /// <summary>Each flag that is set asks for the scope of its name.</summary>
    public struct ScopeKind
    {
        public bool Multiplay;
        public bool Upload;
        public bool kelvo_studio;
        public bool Default;
        public bool Heart;

        public static ScopeKind All =>
            new() { Multiplay = true, Upload = true, kelvo_studio = true, Default = true, Heart = true };
    }
}
