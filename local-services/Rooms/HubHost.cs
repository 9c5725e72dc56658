using System.Diagnostics;
using Microsoft.AspNetCore.Http.Connections;

namespace Kelvo.LocalServices;

/// <summary>Runs SignalR in a container and a pipeline of its own, so that the services start without it.</summary>
internal sealed class HubHost : IDisposable
{
    private readonly ServiceProvider provider;
    private readonly RequestDelegate pipeline;

    public HubHost(IHostApplicationLifetime lifetime)
    {
        var services = new ServiceCollection();
        services.AddLogging().AddMetrics().AddSingleton(lifetime).AddSingleton(_ => new DiagnosticListener("Kelvo.Rooms"));
        services.AddSingleton<RoomDirectory>();
        services.AddSignalR(hub =>
        {
            hub.MaximumReceiveMessageSize = RoomLimits.MessageBytes;
            hub.SupportedProtocols = ["messagepack"];
        }).AddMessagePackProtocol();
        provider = services.BuildServiceProvider();
        pipeline = new ApplicationBuilder(provider).UseRouting().UseEndpoints(endpoints =>
        {
            endpoints.MapHub<RoomHub>(RoomService.RoomsPath, hub => hub.Transports = HttpTransportType.WebSockets);
            endpoints.MapHub<ChatHub>(RoomService.ChatPath, hub => hub.Transports = HttpTransportType.WebSockets);
        }).Build();
    }

    public Task Serve(HttpContext context)
    {
        // Routing leaves a request alone that has an endpoint already.
        context.SetEndpoint(null);
        return pipeline(context);
    }

    public void Dispose() => provider.Dispose();
}
