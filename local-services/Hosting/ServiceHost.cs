using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;

namespace Kelvo.LocalServices;

/// <summary>All services behind one address. Tests and measures run it inside their own process.</summary>
public sealed partial class ServiceHost : IDisposable
{
    private readonly WebApplication web;
    private readonly ServiceOptions options;
    private readonly OAuthService oauth;
    private readonly RoomService rooms;

    private ServiceHost(WebApplicationBuilder builder, ServiceOptions options)
    {
        this.options = options;
        Records = new Records(options);
        oauth = new OAuthService(options, Records);

        // Routes that take files allow more.
        builder.WebHost.ConfigureKestrel(server => server.Limits.MaxRequestBodySize = 256 << 10);
        web = builder.Build();
        web.Use(new Gate(options).Check);
        web.Use(Faults.Intercept);
        web.Use(new BrowserSessions(Records).RedeemTicket);
        if (!options.IsShared)
            Clients.Map(web, Records.Key);

        var content = Path.GetFullPath(options.ContentFolder);
        var routes = new Routes(web, options.OnError);
        var api = new ApiRoutes(routes, Records);
        var site = new SiteRoutes(routes, Records);
        new ContentService(content).Map(routes);
        oauth.Map(routes, site);
        new AccountService(Records).Map(api);
        new SharingService(Records, content).Map(api);
        new PictureService(Records.Pictures).Map(routes);
        new BackendService(options, Records, content).Map(routes);
        rooms = new RoomService(Records, web.Lifetime);
        rooms.Map(routes);
        new SiteService(options, Records).Map(routes, site);
        web.Use(site.AnswerUnknown);
    }

    public Uri Address => new(web.Urls.Single());

    /// <summary>Where a window says that it is there.</summary>
    public Uri ConnectAddress => new(Address, Clients.Path);

    /// <summary>What private services take in place of a password.</summary>
    public string Key => Records.Key.Text;

    public Records Records { get; }

    /// <inheritdoc cref="ServiceOptions.TitleData"/>
    public IDictionary<string, string> TitleData => options.TitleData;

    public ClientTracker Clients { get; } = new();

    public Faults Faults { get; } = new();

    /// <summary>Starts private services with the default options.</summary>
    public static ServiceHost Start(string contentFolder, string? recordsFolder = null) =>
        Start(new ServiceOptions(contentFolder, recordsFolder));

    /// <summary>
    /// Returns once it listens on loopback. It starts and stops on the thread pool, whatever context the caller has.
    /// </summary>
    public static ServiceHost Start(ServiceOptions options)
    {
        try
        {
            return Task.Run(() => StartOnLoopback(options)).GetAwaiter().GetResult();
        }
        catch (Exception error) when (options.Port != 0 && error is (IOException or SocketException))
        {
            return Start(options with { Port = 0 });
        }
    }

    /// <summary>Runs shared services, with ASP.NET Core's usual settings, until the process is told to end.</summary>
    internal static async Task Serve(string contentFolder, string[] arguments)
    {
        var folder = new ConfigurationBuilder().AddCommandLine(arguments).Build()["data"] ?? Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
            "Kelvo Services");
        folder = Directory.CreateDirectory(folder).FullName;
        var builder = WebApplication.CreateBuilder(new WebApplicationOptions { Args = arguments, ContentRootPath = folder });

        // Below this level each request's address is logged, and some addresses hold a ticket or a licence.
        builder.Logging.AddFilter("Microsoft.AspNetCore", LogLevel.Warning);
        var options = new ServiceOptions(contentFolder, Path.Combine(folder, "records")) { IsShared = true };
        using var host = new ServiceHost(builder, options.With(builder.Configuration));
        host.Records.Database.Open().Dispose();
        await host.web.StartAsync();
        host.WarmUp();
        await host.web.WaitForShutdownAsync();
    }

    /// <summary>Publishes the content's samples, unless that is done. Services that a test hosts have none until then.</summary>
    public void PublishSamples() => new SamplePublisher(Records, options).Publish();

    /// <summary>
    /// Opens the database, publishes the samples and tidies up, all while the window is still busy with itself.
    /// </summary>
    internal void WarmUp() => Task.Run(() =>
    {
        try
        {
            Records.Accounts.Find(AccountName.OfficialId);
            PublishSamples();
            Records.Versions.RemoveEarlier();
            Records.Artworks.RemoveAbandoned();
        }
        catch (Exception error)
        {
            options.OnError(error);
        }
    });

    /// <summary>Breaks off the requests that are still open.</summary>
    public void Dispose() => Task.Run(async () =>
    {
        await web.StopAsync(new CancellationToken(canceled: true));
        await web.DisposeAsync();
        rooms.Dispose();
        Records.Dispose();
    }).GetAwaiter().GetResult();

    private static ServiceHost StartOnLoopback(ServiceOptions options)
    {
        // The empty builder reads no settings from the environment, so none can move the services off loopback.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        builder.WebHost.UseKestrelCore().ConfigureKestrel(server => server.Listen(IPAddress.Loopback, options.Port));
        if (!options.IsShared)
            builder.Services.AddSingleton<SocketTransportFactory>().AddSingleton<IConnectionListenerFactory, PrivateTransport>();

        builder.Services.AddRoutingCore().AddSingleton<IHostLifetime, OwnedLifetime>();
        var host = new ServiceHost(builder, options);
        try
        {
            host.web.Start();
            return host;
        }
        catch
        {
            host.Dispose();
            throw;
        }
    }

    /// <summary>Leaves the process's signals to whoever owns the host.</summary>
    private sealed class OwnedLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
