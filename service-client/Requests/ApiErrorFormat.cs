namespace KelvoSDK;

/// <summary>
/// Tells why a call failed. The service's own codes, such as "COMMON_NOT_FOUND", pass unchanged; the client adds
/// "NETWORK_ERROR", "HTTP_ERROR", "JSON_DESERIALIZE_ERROR", "AUTHORIZED_ERROR" and "UNKNOWN_ERROR".
/// </summary>
public struct ApiErrorFormat
{
    public string? code;
    public string? message;
    public Dictionary<string, object?>? details;

    internal static ApiErrorFormat Of(string code, string? message) => new() { code = code, message = message };

    internal static ApiErrorFormat Unknown(string message) => Of("UNKNOWN_ERROR", message);
}

/// <summary>Carries a failed call to a callback that takes exceptions.</summary>
public sealed class ApiRequestFailException(ApiErrorFormat error) : Exception(error.message)
{
    public ApiErrorFormat Error => error;
}
