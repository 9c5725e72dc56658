namespace Kelvo.LocalServices;

/// <summary>The answer of the token endpoint.</summary>
/// <param name="ExpiresIn">The access token's life in seconds.</param>
/// <param name="CreatedAt">In seconds since 1970.</param>
public sealed record Tokens(
    string AccessToken, string TokenType, string RefreshToken, string Scope, long ExpiresIn, long CreatedAt)
{
    /// <summary>Keeps the tokens out of logs.</summary>
    public override string ToString() => nameof(Tokens);
}
