using Kelvo.Backend;
using KelvoSDK;

namespace Kelvo.Util;

/// <summary>A call that the sharing service has refused, with the service's own code.</summary>
public sealed class HubRefusalException(string? code, string message) : Exception(message)
{
    /// <summary>Whether something failed because the account has no room left.</summary>
    public static bool IsFullAccount(Exception? error) => error is HubRefusalException { Code: "COMMON_ACCOUNT_FULL" }
        || (error is not null && IsFullAccount(error.InnerException));

    public string? Code => code;
}

/// <summary>Turns the errors of the sharing service and of the back-end into exceptions that name the failed call.</summary>
public static class KelvoHubApiUtil
{
    public static Exception WrapApiErrorFormatInException(string calleeName, ApiErrorFormat error) =>
        new HubRefusalException(error.code, MessageOf(calleeName, Describe(error)));

    public static Exception WrapApiErrorFormatInException(string calleeName, BackendError error)
    {
        var details = string.Join('\n', error.Details?.Select(detail => $"{detail.Key}:{string.Join(' ', detail.Value)}") ?? []);
        return new(MessageOf(calleeName, Describe($"{error.Code}", error.Message, details)));
    }

    internal static string Describe(ApiErrorFormat error) => Describe(
        error.code, error.message, string.Join(' ', error.details?.Select(detail => $"{detail.Key}:{detail.Value}") ?? []));

    /// <summary>The error callback of a call, which hands the error on as an exception.</summary>
    internal static Action<ApiErrorFormat> Wrapping(string calleeName, Action<Exception> onFailed) =>
        error => onFailed(WrapApiErrorFormatInException(calleeName, error));

    /// <summary>Sends a request; what that throws at once is reported inside an exception with the message.</summary>
    internal static void Issue(string failureMessage, Action<Exception> onFailed, Action send) =>
        Callback.Report(send, () => { }, error => onFailed(new Exception(failureMessage, error)));

    private static string MessageOf(string calleeName, string description) => $"{calleeName}の呼び出しに失敗しました, {description}";

    private static string Describe(string? code, string? message, string details) =>
        $"code:{code}, message:{message}, details:{details}";
}
