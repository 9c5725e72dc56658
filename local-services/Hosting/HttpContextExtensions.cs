namespace Kelvo.LocalServices;

/// <summary>What the services share in answering requests.</summary>
internal static class HttpContextExtensions
{
    /// <summary>Keeps the request open until the client or the host ends it.</summary>
    public static async Task UntilAborted(this HttpContext context) =>
        await Task.Delay(Timeout.Infinite, context.RequestAborted).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
}
