using System.Net;
using System.Net.Sockets;

namespace Kelvo.LocalServices;

/// <summary>
/// All services behind one free port of the loopback address. Tests and measures run it inside their own process.
/// </summary>
public sealed class ServiceHost : IDisposable
{
    private readonly WebApplication web;

    private ServiceHost(string contentFolder, int port)
    {
        // The empty builder reads no settings from the environment, so none can move the services off loopback.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        builder.WebHost.UseKestrelCore().ConfigureKestrel(server => server.Listen(IPAddress.Loopback, port));
        builder.Services.AddRoutingCore().AddSingleton<IHostLifetime, OwnedLifetime>();
        web = builder.Build();
        web.Use(Faults.Intercept);
        Clients.Map(web);
        new ContentService(Path.GetFullPath(contentFolder), () => Address).Map(web);
        web.Start();
    }

    public Uri Address => new(web.Urls.Single());

    /// <summary>Where a window says that it is there.</summary>
    public Uri ConnectAddress => new(Address, Clients.Path);

    public string Key { get; } = Guid.NewGuid().ToString("N");

    /// <summary>What the back-end hands out; changes show at once.</summary>
    public IDictionary<string, string> TitleData { get; } = new Dictionary<string, string>();

    public ClientTracker Clients { get; } = new();

    public Faults Faults { get; } = new();

    /// <summary>Returns once it listens. It starts and stops on the thread pool, whatever context the caller has.</summary>
    /// <param name="preferredPort">Taken if it is free; 0 for any.</param>
    public static ServiceHost Start(string contentFolder, string? recordsFolder = null, int preferredPort = 0)
    {
        try
        {
            return Task.Run(() => new ServiceHost(contentFolder, preferredPort)).GetAwaiter().GetResult();
        }
        catch (Exception error) when (preferredPort != 0 && error is (IOException or SocketException))
        {
            return Start(contentFolder, recordsFolder);
        }
    }

    /// <summary>Breaks off the requests that are still open.</summary>
    public void Dispose() => Task.Run(async () =>
    {
        await web.StopAsync(new CancellationToken(canceled: true));
        await web.DisposeAsync();
    }).GetAwaiter().GetResult();

    /// <summary>Leaves the process's signals to whoever owns the host.</summary>
    private sealed class OwnedLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
