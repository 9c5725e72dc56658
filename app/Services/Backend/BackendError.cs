namespace Kelvo.Backend;

/// <summary>The kinds of failure of a back-end call. The first three are found by the client, the rest sent to it.</summary>
public enum BackendErrorCode
{
    ConnectionError,
    InvalidAnswer,
    ServiceUnavailable,
    InvalidRequest,
    NotLoggedIn,
    UnknownTitle,
    CatalogNotFound,
    FunctionNotFound,
    Unknown,
}

/// <summary>Says why a call of the game back-end failed.</summary>
/// <param name="Details">What was wrong with each field of the request, if the back-end said so.</param>
public sealed record BackendError(
    BackendErrorCode Code, string Message, IReadOnlyDictionary<string, IReadOnlyList<string>>? Details = null)
{
    /// <summary>The whole error for the log, with a line for each detail.</summary>
    public string Report =>
        $"{Code}: {Message}" + string.Concat(Details?.Select(pair => $"\n{pair.Key}: {string.Join(' ', pair.Value)}") ?? []);
}
