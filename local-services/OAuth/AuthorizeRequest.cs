namespace Kelvo.LocalServices;

/// <summary>The checked query of the sign-in page. A bad one is answered in place, and never leads to a redirect.</summary>
internal sealed record AuthorizeRequest(string RedirectUri, Scopes Scopes, string Challenge, string State)
{
    /// <summary>The redirect address of a client that has its user copy the code from the page.</summary>
    public const string ShowCode = "urn:ietf:wg:oauth:2.0:oob";

    public static AuthorizeRequest Read(IQueryCollection query, ServiceOptions options)
    {
        string Field(string name) => $"{query[name]}";

        if (Field("client_id") != options.ClientId)
            throw Refusal.Invalid("client_id", "names no client of these services");

        if (!IsOurs(Field("redirect_uri")))
            throw Refusal.Invalid("redirect_uri", "is not an address of this client");

        if (Field("response_type") != "code")
            throw Refusal.Invalid("response_type", "must be code");

        if (Field("code_challenge_method") != "S256" || Field("code_challenge").Length != 43)
            throw Refusal.Invalid("code_challenge", "must be made by the method S256");

        var scopes = ScopeNames.Parse(Field("scope")) ?? throw Refusal.Invalid("scope", "names an unknown scope");
        return new AuthorizeRequest(Field("redirect_uri"), scopes, Field("code_challenge"), Field("state"));
    }

    public string RedirectWith(string code) => $"{RedirectUri}?code={code}&state={Uri.EscapeDataString(State)}";

    /// <summary>A window listens on whatever port is free, so any port will do (RFC 8252, section 7.3).</summary>
    private static bool IsOurs(string address) =>
        address is "kelvo://signed-in" or ShowCode
        || (Uri.TryCreate(address, UriKind.Absolute, out var uri)
            && uri.Host is "127.0.0.1" or "[::1]"
            && address == $"http://{uri.Host}:{uri.Port}/signed-in");
}
