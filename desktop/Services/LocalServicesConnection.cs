using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace Kelvo.Desktop;

/// <summary>
/// This window's hold on the local services, which run as a process of their own for as long as any window has one. Should
/// they die, it starts them again; only what is asked for in between fails.
/// </summary>
public sealed class LocalServicesConnection : IDisposable
{
    private static readonly TimeSpan LongestStart = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan PauseBetweenRestarts = TimeSpan.FromSeconds(3);
    private static readonly Uri Nowhere = new("http://127.0.0.1:0/");

    private static (Launch Launch, Task<HttpResponseMessage> Joining)? ahead;

    private readonly CancellationTokenSource release = new();

    private LocalServicesConnection(HttpResponseMessage openRequest, Launch launch)
    {
        Address = AddressOf(openRequest);
        _ = Hold(openRequest, launch);
    }

    /// <summary>Beside a published program, or else where a build leaves it for all programs in <c>artifacts/bin</c>.</summary>
    public static string BuiltContentFolder { get; } =
        Path.Combine(AppContext.BaseDirectory, "content") is var published && Directory.Exists(published)
            ? published
            : Path.GetFullPath("../../../content", AppContext.BaseDirectory);

    /// <summary>Holds the accounts, the uploads and the key. Every build that uses this data folder finds the same.</summary>
    public static string RecordsFolder => Path.Combine(ServicesFolder, "records");

    /// <summary>
    /// Leads nowhere while the services are down, and changes when another program has taken their port meanwhile.
    /// </summary>
    public Uri Address { get; private set; }

    private static string ServicesFolder => Path.Combine(DesktopSettings.Current.DataFolder, "services");

    /// <summary>Finds the services that hand out <paramref name="contentFolder"/>, or starts them.</summary>
    public static void Open(string contentFolder, Action<LocalServicesConnection> onSuccess, Action<Exception> onError)
    {
        var launch = LaunchFor(contentFolder);
        var joining = ahead?.Launch == launch ? ahead.Value.Joining : Task.Run(() => FindOrStart(launch));
        ahead = null;
        Background.Run(async () => new LocalServicesConnection(await joining, launch), onSuccess, onError);
    }

    /// <summary>
    /// Begins the work of the next <see cref="Open"/>, which also reports its failure. It needs no host, so the services can
    /// start while the first page is built.
    /// </summary>
    public static void OpenAhead(string contentFolder)
    {
        var launch = LaunchFor(contentFolder);
        ahead = (launch, Task.Run(() => FindOrStart(launch)));
    }

    /// <summary>One for each content folder, so that builds which share a data folder do not share their services.</summary>
    public static string StateFolderFor(string contentFolder) =>
        Path.Combine(ServicesFolder, $"{Hash128.Of(Encoding.UTF8.GetBytes(Path.GetFullPath(contentFolder)))}");

    /// <summary>How to start the program of the services, which lies beside this one.</summary>
    public static ProcessStartInfo ServicesProgram(params string[] arguments)
    {
        // Windows does not look for the ending of a program that is named with its folder.
        var ending = OperatingSystem.IsWindows() ? ".exe" : "";
        var program = Path.Combine(AppContext.BaseDirectory, "Kelvo.LocalServices");
        var bringsRuntime = File.Exists(Path.Combine(AppContext.BaseDirectory, "System.Private.CoreLib.dll"));
        if (bringsRuntime)
            return new(program + ending, arguments);

        // The runtime that runs this program is there, while another, or none, may be where the system looks for one.
        var dotnet = Path.GetFullPath("../../../dotnet" + ending, RuntimeEnvironment.GetRuntimeDirectory());
        return new(dotnet, [program + ".dll", .. arguments]);
    }

    public void Dispose() => release.Cancel();

    private static Launch LaunchFor(string contentFolder) =>
        new(Path.GetFullPath(contentFolder), StateFolderFor(contentFolder), RecordsFolder, DesktopSettings.Current);

    private static Uri AddressOf(HttpResponseMessage openRequest) => new(openRequest.RequestMessage!.RequestUri!, "/");

    /// <summary>The services never finish their answer to the open request, so its end is theirs.</summary>
    private async Task Hold(HttpResponseMessage openRequest, Launch launch)
    {
        try
        {
            while (true)
            {
                using (var held = openRequest)
                    await held.Content.CopyToAsync(Stream.Null, release.Token)
                        .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);

                if (release.IsCancellationRequested)
                    return;

                Log.Warning("The local services have ended, and are started again.");
                var lost = Address;

                // Whoever takes their port must not get what is meant for them.
                Address = Nowhere;
                openRequest = await Restart(launch);
                Address = AddressOf(openRequest);
                if (Address != lost)
                    Log.Warning($"The local services had to move from {lost} to {Address}.");
            }
        }
        catch (OperationCanceledException) when (release.IsCancellationRequested)
        {
            // The window has let go while the services were down.
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    /// <summary>Keeps trying, since what stops them may pass, as a full disk does. Only the first failure is logged.</summary>
    private async Task<HttpResponseMessage> Restart(Launch launch)
    {
        for (var isFirst = true; ; isFirst = false)
        {
            try
            {
                return await FindOrStart(launch);
            }
            catch (Exception error) when (error is InvalidOperationException or TimeoutException)
            {
                if (isFirst)
                    Log.Exception(error);
            }

            await Task.Delay(PauseBetweenRestarts, release.Token);
        }
    }

    private static async Task<HttpResponseMessage> FindOrStart(Launch launch)
    {
        Process? started = null;
        try
        {
            for (var waited = Stopwatch.StartNew(); waited.Elapsed < LongestStart; await Task.Delay(25))
            {
                if (await RunningServices.TryJoin(launch.State, launch.Records) is { } openRequest)
                    return openRequest;

                if (started is { HasExited: false })
                    continue;

                if (started is { ExitCode: not 0 })
                    throw new InvalidOperationException(
                        $"The local services could not start. {await started.StandardError.ReadToEndAsync()}");

                // A process that ended well found others in its place, which may have been just about to end.
                started?.Dispose();
                started = Start(launch);
            }

            throw new TimeoutException($"The local services did not answer within {LongestStart.TotalSeconds} seconds.");
        }
        finally
        {
            started?.Dispose();
        }
    }

    private static Process Start(Launch launch)
    {
        var start = ServicesProgram("private", launch.Content, launch.State, launch.Records);
        // The services may outlive this window, and must not keep its terminal or its pipes open.
        start.RedirectStandardInput = true;
        start.RedirectStandardOutput = true;
        start.RedirectStandardError = true;
        start.CreateNoWindow = true;
        start.Environment["KELVO_ClientId"] = launch.Settings.ClientId;
        start.Environment["KELVO_ClientSecret"] = launch.Settings.ClientSecret;
        start.Environment["KELVO_TitleId"] = launch.Settings.TitleId;
        foreach (var (key, value) in launch.Settings.TitleData)
            start.Environment[$"KELVO_TitleData__{key}"] = value;

        return Process.Start(start)!;
    }

    private sealed record Launch(string Content, string State, string Records, DesktopSettings Settings);
}
