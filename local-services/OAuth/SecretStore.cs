using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Kelvo.LocalServices;

/// <summary>The kinds of secret, whose numbers are stored. One kind is never taken for another.</summary>
internal enum SecretKind
{
    Code = 1,
    AccessToken = 2,
    RefreshToken = 3,
    Ticket = 4,
    BrowserSession = 5,
    BackendSession = 6,
}

/// <summary>What a secret stands for.</summary>
internal sealed class Grant
{
    /// <summary>An account, or for a back-end session a player.</summary>
    public required string HolderId { get; init; }

    public Scopes Scopes { get; init; }

    public string? RedirectUri { get; init; }

    public string? Challenge { get; init; }
}

/// <summary>Hands out codes, tokens, tickets and sessions, and keeps only their hashes.</summary>
internal sealed class SecretStore(Database database)
{
    private const string Live = "Hash = @hash AND Kind = @kind AND ExpiresAt > @now";

    public static TimeSpan LifeOf(SecretKind kind) => kind switch
    {
        SecretKind.Code => TimeSpan.FromMinutes(5),
        SecretKind.AccessToken => TimeSpan.FromHours(1),
        SecretKind.RefreshToken => TimeSpan.FromDays(365),
        SecretKind.Ticket => TimeSpan.FromMinutes(1),
        _ => TimeSpan.FromDays(30),
    };

    /// <summary>This is also the S256 method of PKCE.</summary>
    public static string Hash(string secret) => Base64Url.EncodeToString(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    public string Issue(SecretKind kind, Grant grant)
    {
        var secret = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));
        var hash = Hash(secret);
        var life = (long)LifeOf(kind).TotalSeconds;
        database.Execute(
            """
            DELETE FROM Secrets WHERE ExpiresAt <= @Now;
            INSERT INTO Secrets VALUES (@hash, @kind, @HolderId, @Scopes, @RedirectUri, @Challenge, @Now + @life)
            """,
            new { hash, kind, grant.HolderId, grant.Scopes, grant.RedirectUri, grant.Challenge, database.Now, life });
        return secret;
    }

    public Grant? Find(SecretKind kind, string? secret) => Query($"SELECT * FROM Secrets WHERE {Live}", kind, secret);

    /// <summary>Finds a secret and spends it. Of several callers at the same time only one gets it.</summary>
    public Grant? Take(SecretKind kind, string? secret) => Query($"DELETE FROM Secrets WHERE {Live} RETURNING *", kind, secret);

    private Grant? Query(string sql, SecretKind kind, string? secret) =>
        secret is null ? null : database.Find<Grant>(sql, new { hash = Hash(secret), kind, now = database.Now });
}
