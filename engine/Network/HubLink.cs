/*
 * Carries messages between a SignalR hub and the thread that calls Dispatch. Handlers are
 * registered with On; then Open asks for a token and starts Hold on the thread pool, which
 * connects and keeps the hub until closed completes. Arrivals, the opening and failures alike go
 * through Queue into inbox, and Dispatch runs them in order. Close completes closed, which both
 * stops Dispatch and lets Hold dispose the hub.
 */
using System.Collections.Concurrent;
using Kelvo.Engine.Hosting;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Kelvo.Engine.Network;

/// <summary>
/// One connection to a hub. It is opened on the thread pool, and all that it hears waits for <see cref="Dispatch"/>.
/// Once it is closed or lost it reports nothing more.
/// </summary>
internal sealed class HubLink(Action onOpened, Action<string> onLost)
{
    private static readonly TimeSpan OpeningTime = TimeSpan.FromSeconds(20);

    /// <summary>
    /// To be filled before Open, as Hold walks it on another thread without a lock. Parameters
    /// tells SignalR which types to read, and the casts in On rely on that.
    /// </summary>
    private readonly List<(string Method, Type[] Parameters, Action<object?[]> Run)> handlers = [];
    private readonly ConcurrentQueue<(Action<object?[]> Run, object?[] Arguments)> inbox = new();
    /// <summary>
    /// Completed by Close. Its continuation runs asynchronously, so the hub is not disposed inside
    /// the caller's Close.
    /// </summary>
    private readonly TaskCompletionSource closed = new(TaskCreationOptions.RunContinuationsAsynchronously);
    /// <summary>
    /// Written on the thread pool and read by Send; until it is set, Send drops the message.
    /// </summary>
    private volatile HubConnection? connection;

    public void On(string method, Action run) => handlers.Add((method, [], _ => run()));

    public void On<T>(string method, Action<T> run) => handlers.Add((method, [typeof(T)], a => run((T)a[0]!)));

    public void On<T1, T2>(string method, Action<T1, T2> run) =>
        handlers.Add((method, [typeof(T1), typeof(T2)], a => run((T1)a[0]!, (T2)a[1]!)));

    public void On<T1, T2, T3>(string method, Action<T1, T2, T3> run) =>
        handlers.Add((method, [typeof(T1), typeof(T2), typeof(T3)], a => run((T1)a[0]!, (T2)a[1]!, (T3)a[2]!)));

    public void On<T1, T2, T3, T4>(string method, Action<T1, T2, T3, T4> run) => handlers.Add(
        (method, [typeof(T1), typeof(T2), typeof(T3), typeof(T4)], a => run((T1)a[0]!, (T2)a[1]!, (T3)a[2]!, (T4)a[3]!)));

    public void Open(RoomSettings settings, string path)
    {
        FrameLoop.Ended.AddListener(Close);
        Callback.Report(() => settings.RequestToken(Start, Lose), () => { }, Lose);

        void Start(string token) =>
            Callback.Report(() => new Uri(settings.Address(), path), address => Task.Run(() => Hold(address, token)), Lose);
    }

    /// <summary>Sends keep their order. One that fails is not reported, since the loss of the link will be.</summary>
    public void Send(string method, params object?[] arguments) => _ = connection?.SendCoreAsync(method, arguments);

    public void Dispatch()
    {
        // What arrives meanwhile waits for the next frame.
        for (var count = inbox.Count; count > 0 && !closed.Task.IsCompleted && inbox.TryDequeue(out var message); count--)
            Callback.Run(message, static message => message.Run(message.Arguments));
    }

    public void Close()
    {
        FrameLoop.Ended.RemoveListener(Close);
        closed.TrySetResult();
    }

    private static HubConnection Build(Uri address, string token) => new HubConnectionBuilder()
        .WithUrl(address, HttpTransportType.WebSockets, http =>
        {
            // SignalR allows this only when WebSockets is the sole transport.
            http.SkipNegotiation = true;
            http.Headers["Authorization"] = $"Bearer {token}";
            if (address.IsLoopback)
                http.WebSocketConfiguration = socket => socket.Proxy = null;
        })
        .AddMessagePackProtocol()
        .Build();

    private async Task Hold(Uri address, string token)
    {
        try
        {
            await using var hub = Build(address, token);
            foreach (var (method, parameters, run) in handlers)
                hub.On(method, parameters, arguments => Queue(run, arguments));

            // The error is null when the connection ended without one, hence the fallback text.
            // Disposing the hub after Close can raise this too, but Dispatch no longer runs it.
            hub.Closed += error => Queue(_ => End(error?.Message ?? "The service closed the connection."));
            using var patience = new CancellationTokenSource(OpeningTime);
            // Cancelled after OpeningTime; the exception then reaches the catch and is reported as
            // a loss.
            await hub.StartAsync(patience.Token);
            // Set before onOpened is queued, so that a Send made there finds the hub.
            connection = hub;
            await Queue(_ => onOpened());
            await closed.Task;
        }
        catch (Exception error)
        {
            Lose(error);
        }
    }

    private Task Queue(Action<object?[]> run, params object?[] arguments)
    {
        inbox.Enqueue((run, arguments));
        return Task.CompletedTask;
    }

    private void Lose(Exception error) => Queue(_ => End(error.Message));

    private void End(string reason)
    {
        // Close comes first: whatever still waits in inbox, a second loss included, is then
        // skipped, so onLost runs at most once.
        Close();
        onLost(reason);
    }
}
