namespace Kelvo.LocalServices;

/// <summary>Ends a request that the services will not carry out. Each service tells it to the caller in its own form.</summary>
public sealed class Refusal(int status, string code, string message, string? field = null) : Exception(message)
{
    public int Status => status;

    public string Code => code;

    /// <summary>The request's field that was wrong, if it was one.</summary>
    public string? Field { get; } = field;

    /// <summary>
    /// True for those made here, whose codes are the sharing service's; other services have words of their own.
    /// </summary>
    public bool IsGeneral => code.StartsWith("COMMON_", StringComparison.Ordinal);

    /// <summary>Also the answer for what exists but is not the caller's to see.</summary>
    public static Refusal NotFound(string what) => new(404, "COMMON_NOT_FOUND", $"There is no such {what}.");

    public static Refusal Forbidden(string message) => new(403, "COMMON_FORBIDDEN", message);

    public static Refusal SignInRequired() => new(401, "COMMON_SIGNED_IN_REQUIRED", "The access token is missing or stale.");

    public static Refusal Invalid(string field, string fault) =>
        new(400, "COMMON_INVALID_PARAMETER", $"\"{field}\" {fault}.", field);

    public static Refusal Malformed(string message) => new(400, "COMMON_BAD_REQUEST", message);

    public static Refusal TooLarge(string message) => new(413, "COMMON_TOO_LARGE", message);

    public static Refusal AccountFull(string message) => new(413, "COMMON_ACCOUNT_FULL", message);
}
