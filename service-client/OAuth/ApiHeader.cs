using KelvoSDK.Networking;

namespace KelvoSDK.OAuth;

/// <summary>Every call of the API carries its version, and the token if there is one; both win over a caller's headers.</summary>
public sealed class ApiHeader : HttpHeader
{
    public const string ApiVersionKey = "X-Api-Version";
    public const string ApiVersion = "3";

    public ApiHeader(IReadOnlyDictionary<string, string>? option) : this(null, option)
    {
    }

    public ApiHeader(string? currentAccessToken, IReadOnlyDictionary<string, string>? option)
    {
        foreach (var (name, value) in option?.AsEnumerable() ?? [])
            Header[name] = value;

        if (currentAccessToken is not null)
            Header["Authorization"] = $"Bearer {currentAccessToken}";

        Header[ApiVersionKey] = ApiVersion;
    }
}
