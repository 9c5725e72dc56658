using System.Net;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http.Features;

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

    /// <summary>Asks the system once for each connection.</summary>
    private static bool IsStranger(HttpContext context)
    {
        var known = context.Features.GetRequiredFeature<IConnectionItemsFeature>().Items;
        if (!known.TryGetValue(nameof(IsStranger), out var isStranger))
        {
            var line = context.Connection;
            isStranger = known[nameof(IsStranger)] = SocketOwner.IsOurs(
                new(line.RemoteIpAddress!, line.RemotePort), new(line.LocalIpAddress!, line.LocalPort)) is false;
        }

        return isStranger is true;
    }

    private string? FaultOf(HttpContext context)
    {
        if (!options.IsShared)
        {
            // Any web page can point a name of its own at loopback, but the browser then sends that name.
            if (!IsLoopback(context.Request.Host.Host))
                return "Private services answer only under a loopback address.";

            // Nor does a cookie prove who asks, since browsers send it to every port of this machine.
            return IsStranger(context) ? "Private services answer only the user who runs them." : null;
        }

        return context.Request.IsHttps || context.Connection.LocalIpAddress is not { } own || IPAddress.IsLoopback(own)
            ? null
            : "Shared services speak plain HTTP on loopback only. Use https.";
    }
}
