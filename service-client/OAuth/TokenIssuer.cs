using System.Text;
using Kelvo.Engine.Files;

namespace KelvoSDK.OAuth;

/// <summary>Notes beside a token file which services issued it, so that no others are ever sent its tokens.</summary>
internal static class TokenIssuer
{
    public static bool IsCurrent(string tokenFile) =>
        File.Exists(NoteOf(tokenFile)) && File.ReadAllText(NoteOf(tokenFile)) == EnvironmentConfig.Issuer;

    /// <summary>
    /// Readies the place for a token of the services in use. A foreign one goes first, lest it pass for theirs.
    /// </summary>
    public static void Claim(string tokenFile)
    {
        if (IsCurrent(tokenFile))
            return;

        var issuer = EnvironmentConfig.Issuer ?? throw new InvalidOperationException("No services are in use to issue a token.");
        if (File.Exists(tokenFile))
            File.Delete(tokenFile);

        SafeFile.Replace(NoteOf(tokenFile), Encoding.UTF8.GetBytes(issuer));
    }

    private static string NoteOf(string tokenFile) => $"{tokenFile}.issuer";
}
