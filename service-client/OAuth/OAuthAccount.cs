/*
 * Carries one login's tokens between the service and the disk. TokenClient parses a reply with
 * FromJson, fills in a refresh token if the reply lacks one, and calls Save; OAuthLoader later
 * decrypts the file and comes back through FromJson.
 */
using System.Diagnostics.CodeAnalysis;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using KelvoSDK.Crypt;

namespace KelvoSDK.OAuth;

/// <summary>The token endpoint's reply and the token file hold this record in the same JSON.</summary>
public sealed class OAuthAccount : IOAuthAccount
{
    /// <summary>
    /// A missing or null field reads as "", so TokenClient can test the length without a null
    /// check.
    /// </summary>
    [AllowNull, JsonPropertyName("access_token")]
    public string AccessToken { get => field ?? ""; set; }

    [AllowNull, JsonPropertyName("token_type")]
    public string TokenType { get => field ?? ""; set; }

    [AllowNull, JsonPropertyName("refresh_token")]
    public string RefreshToken { get => field ?? ""; set; }

    [AllowNull, JsonPropertyName("scope")]
    public string Scope { get => field ?? ""; set; }

    [JsonPropertyName("expires_in")]
    public long ExpiresIn { get; set; }

    [JsonPropertyName("created_at")]
    public long CreatedAt { get; set; }

    public DateTime CreatedAtDateTime => DateTimeOffset.FromUnixTimeSeconds(CreatedAt).LocalDateTime;

    /// <summary>
    /// With CreatedAt 1000 and ExpiresIn 3600 this is second 4600, in local time to match
    /// DateTime.Now in IsExpired.
    /// </summary>
    public DateTime ExpiresAtDateTime => DateTimeOffset.FromUnixTimeSeconds(CreatedAt + ExpiresIn).LocalDateTime;

    public bool IsExpired => DateTime.Now > ExpiresAtDateTime;

    /// <returns>Null when the text is no such record, which is logged.</returns>
    public static OAuthAccount? FromJson(string json)
    {
        try
        {
            return ServiceJson.Read<OAuthAccount>(json);
        }
        catch (JsonException)
        {
            // The parser's own message may quote a token.
            Log.Exception(new JsonException("Failed to parse account json"));
            return null;
        }
    }

    public void Save(string path, IEncryptable encryptor)
    {
        // Claim must come first: it removes another issuer's token and writes the note without
        // which OAuthLoader counts the file as missing.
        TokenIssuer.Claim(path);
        // OAuthLoader decodes with ASCII too, so both must change together.
        SafeFile.ReplaceSecret(path, encryptor.EncryptBinary(Encoding.ASCII.GetBytes(ServiceJson.Write(this))));
    }
}
