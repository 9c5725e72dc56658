using System.Globalization;
using Microsoft.AspNetCore.Http.Features;

namespace Kelvo.LocalServices;

/// <summary>What the services share in answering requests.</summary>
internal static class HttpContextExtensions
{
    /// <summary>The address at which the services were asked, without a last "/". No record holds it.</summary>
    public static string Origin(this HttpContext context) => $"{context.Request.Scheme}://{context.Request.Host}";

    public static string Route(this HttpContext context, string name) => (string)context.GetRouteValue(name)!;

    /// <summary>The query's last field of that name; null when it is missing or empty.</summary>
    public static string? Query(this HttpContext context, string name) =>
        context.Request.Query[name] is [.., { Length: > 0 } value] ? value : null;

    public static long? Number(this HttpContext context, string name) => context.Query(name) switch
    {
        null => null,
        var text when long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) => number,
        _ => throw Refusal.Invalid(name, "must be a whole number"),
    };

    public static string? BearerToken(this HttpContext context) =>
        $"{context.Request.Headers.Authorization}".Split(' ') is [var scheme, var token]
        && scheme.Equals("Bearer", StringComparison.OrdinalIgnoreCase)
            ? token
            : null;

    public static void AllowBody(this HttpContext context, long bytes) =>
        context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = bytes;

    /// <summary>Keeps the request open until the client or the host ends it.</summary>
    public static async Task UntilAborted(this HttpContext context) =>
        await Task.Delay(Timeout.Infinite, context.RequestAborted).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
}
