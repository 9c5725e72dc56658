/*
 * Loads a SignalR hub with 400 connections in rooms of four and times each state from its sender
 * to the other three. Load calls Visit once for the real services and once for BareHub; Visit
 * starts the server as a child process, joins the members one by one and lets them stream
 * together. The child writes its address and then one token per member to its standard output, and
 * lives until its standard input closes. Sender, number and timestamp travel inside the state, and
 * one Tally per visit collects what arrives.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Kelvo.Engine.Files;
using Kelvo.LocalServices;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Kelvo.Bench;

/// <summary>Measures the delay in 100 full rooms against a hub that only relays, each in a process on loopback.</summary>
internal static class RoomMeasures
{
    private const int Rooms = 100;
    private const int Members = Rooms * 4;
    private const int WarmUpStates = 50;
    private const int States = WarmUpStates + 200;
    /// <summary>
    /// Each state goes to three others and the warm-up is left out: 400 * 3 * 200 = 240,000 delays.
    /// </summary>
    private const int Expected = Members * 3 * (States - WarmUpStates);

    [Measure("rooms")]
    public static void Load(Report report)
    {
        // Result blocks until the visit is over and its process has ended, so the two servers do
        // not compete for the machine.
        var ours = Task.Run(() => Visit(ServeOurs)).Result;
        var floor = Task.Run(() => Visit(ServeBare)).Result;
        report.Count("states lost", Expected - ours.Delays.Count, 0, $"of {Expected}");
        report.Count("states out of order", ours.OutOfOrder, 0, $"of {Expected}");
        report.Note("99th percentile of the delay", FormattableString.Invariant($"{ours.Slow,9:F3} ms / {floor.Slow,9:F3} ms"));
        // Rounded up, so a ratio of 2.001 becomes 201 and is over the limit.
        report.Count("the same against the bare hub", (long)Math.Ceiling(100 * ours.Slow / floor.Slow), 200, "%");
    }

    private static async Task<Tally> Visit(Action serve)
    {
        var start = FreshProcess.Calling(serve);
        start.RedirectStandardInput = true;
        start.RedirectStandardOutput = true;
        using var service = Process.Start(start)!;
        var members = new List<HubConnection>();
        try
        {
            var tally = new Tally();
            var address = new Uri(new Uri(service.StandardOutput.ReadLine()!), "/api/rooms");
            for (var i = 0; i < Members; i++)
                members.Add(await Join(address, service.StandardOutput.ReadLine()!, $"room{i % Rooms}", tally));

            // Select passes the index in the list as the sender's number.
            await Task.WhenAll(members.Select(Stream));
            // Stream ends when the last state is sent, not when it has arrived, so those under way
            // get up to ten seconds. What is still missing then counts as lost in Load.
            SpinWait.SpinUntil(() => tally.Delays.Count >= Expected, TimeSpan.FromSeconds(10));
            return tally;
        }
        finally
        {
            await Task.WhenAll(members.Select(member => member.DisposeAsync().AsTask()));
            service.StandardInput.Close();
            await service.WaitForExitAsync();
        }
    }

    private static async Task<HubConnection> Join(Uri address, string token, string room, Tally tally)
    {
        var member = new HubConnectionBuilder().AddMessagePackProtocol().WithUrl(address, HttpTransportType.WebSockets, http =>
        {
            http.SkipNegotiation = true;
            http.Headers["Authorization"] = $"Bearer {token}";
            http.WebSocketConfiguration = socket => socket.Proxy = null;
        }).Build();
        // Each connection has its own record, since each receiver sees its own sequence of a
        // sender's states.
        var lastOfSender = new Dictionary<int, int>();
        member.On<int, int, byte[]>("Streamed", (_, _, state) => tally.Take(state, lastOfSender));
        await member.StartAsync();
        // InvokeAsync waits until the hub has finished the call, so the member is in its room
        // before anything is streamed.
        await member.InvokeAsync("Connect", "local", "1");
        await member.InvokeAsync("JoinOrCreate", room, 4, "Bench");
        await member.InvokeAsync("Create", 1, new byte[48]);
        return member;
    }

    private static async Task Stream(HubConnection member, int sender)
    {
        // Spreads the senders over the 100 ms period. Room 0 holds members 0, 100, 200 and 300,
        // which start after 0, 25, 50 and 75 ms.
        await Task.Delay(sender * 100 / Members);
        using var timer = new PeriodicTimer(TimeSpan.FromMilliseconds(100));
        for (var number = 0; number < States && await timer.WaitForNextTickAsync(); number++)
        {
            // As large as a player's: pose, seven parameters, a licence.
            var state = new byte[112];
            BitConverter.TryWriteBytes(state, sender);
            BitConverter.TryWriteBytes(state.AsSpan(4), number);
            // Senders and receivers share this process, so Take can measure against the same
            // clock.
            BitConverter.TryWriteBytes(state.AsSpan(8), Stopwatch.GetTimestamp());
            await member.SendAsync("Stream", 1, state);
        }
    }

    private static void ServeOurs()
    {
        using var folders = new ScratchFolders();
        using var services = ServiceHost.Start(folders.Root, Path.Combine(folders.Root, "records"));
        AnnounceAndWait($"{services.Address}", i => services.SignIn($"Bench{i}").AccessToken);
    }

    private static void ServeBare()
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        builder.WebHost.UseKestrelCore().UseUrls("http://127.0.0.1:0");
        builder.Services.AddSignalR().AddMessagePackProtocol();
        using var web = builder.Build();
        web.MapHub<BareHub>("/api/rooms");
        web.Start();
        AnnounceAndWait(web.Urls.Single(), _ => "none");
    }

    private static void AnnounceAndWait(string address, Func<int, string> tokenOf)
    {
        Console.WriteLine(address);
        for (var i = 0; i < Members; i++)
            Console.WriteLine(tokenOf(i));

        // Returns when the parent closes the pipe; only then do the callers dispose their server.
        Console.In.ReadToEnd();
    }

    /// <summary>
    /// Connections call Take at the same time, hence the concurrent queue and the interlocked
    /// counter. Only lastOfSender belongs to a single connection.
    /// </summary>
    private sealed class Tally
    {
        private int outOfOrder;

        /// <summary>
        /// In order of arrival. Slow sorts them and, with all 240,000 there, takes index 237,600.
        /// </summary>
        public ConcurrentQueue<double> Delays { get; } = new();

        public int OutOfOrder => outOfOrder;

        /// <summary>The 99th percentile, in milliseconds.</summary>
        public double Slow => Delays.Order().ElementAt(Delays.Count * 99 / 100);

        public void Take(byte[] state, Dictionary<int, int> lastOfSender)
        {
            var sender = BitConverter.ToInt32(state);
            var number = BitConverter.ToInt32(state, 4);
            // Numbers start at 0, so -1 lets a sender's first state pass. A repeated number counts
            // as out of order, a gap does not.
            if (number <= lastOfSender.GetValueOrDefault(sender, -1))
                Interlocked.Increment(ref outOfOrder);

            lastOfSender[sender] = number;
            if (number >= WarmUpStates)
                Delays.Enqueue(Stopwatch.GetElapsedTime(BitConverter.ToInt64(state, 8)).TotalMilliseconds);
        }
    }

    /// <summary>Answers to the same names as ours, checks nothing and keeps nothing.</summary>
    private sealed class BareHub : Hub
    {
        public void Connect(string region, string version)
        {
        }

        public Task JoinOrCreate(string room, int capacity, string name)
        {
            // SignalR makes a new hub object for each call, so the room is kept with the
            // connection, where Stream finds it.
            Context.Items["room"] = room;
            return Groups.AddToGroupAsync(Context.ConnectionId, room);
        }

        public void Create(int id, byte[] payload)
        {
        }

        public Task Stream(int id, byte[] state) =>
            Clients.OthersInGroup((string)Context.Items["room"]!).SendAsync("Streamed", 0, id, state);
    }
}
