using System.Net;

namespace Kelvo.LocalServices;

/// <summary>Turns away the requests that came by a road which the services do not trust.</summary>
internal sealed class Gate(ServiceOptions options)
{
    public Task Check(HttpContext context, RequestDelegate next)
    {
        context.Response.Headers.XContentTypeOptions = "nosniff";
        return FaultOf(context) is { } fault
            ? Results.Text(fault, statusCode: StatusCodes.Status403Forbidden).ExecuteAsync(context)
            : next(context);
    }

    private static bool IsLoopback(string host) =>
        host.Equals("localhost", StringComparison.OrdinalIgnoreCase)
        || (IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));

    private string? FaultOf(HttpContext context)
    {
        if (!options.IsShared)
        {
            // Any web page can point a name of its own at loopback, but the browser then sends that name.
            return IsLoopback(context.Request.Host.Host) ? null : "Private services answer only under a loopback address.";
        }

        return context.Request.IsHttps || context.Connection.LocalIpAddress is not { } own || IPAddress.IsLoopback(own)
            ? null
            : "Shared services speak plain HTTP on loopback only. Use https.";
    }
}
