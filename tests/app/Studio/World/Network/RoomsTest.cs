/*
 * Gives room tests a scene, services on a temporary folder and visitors that connect to them.
 * Connect and Join create visitors for the current address, OpenRaw and JoinRaw make bare
 * connections under the test's control, and Until moves scene and chats forward until a condition
 * holds. StartProcess redirects later connections to a separate program, which KillProcess can end
 * abruptly. Dispose takes everything down and then checks the log.
 */
using System.Buffers;
using System.Diagnostics;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Network;
using Kelvo.LocalServices;
using MessagePack;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Kelvo.Tests;

/// <summary>Runs the real services, and any number of clients in one scene. An error in the log fails the test.</summary>
public abstract class RoomsTest : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("kelvo-");
    private readonly List<Visitor> visitors = [];
    private readonly List<HubConnection> rawConnections = [];
    /// <summary>
    /// Starts as the address of the services in this process and is replaced by StartProcess.
    /// </summary>
    private Uri address;
    private Process? process;

    protected RoomsTest()
    {
        Services = ServiceHost.Start(folder.FullName, RecordsFolder);
        address = Services.Address;
    }

    protected TestHost Host { get; } = new();

    protected ServiceHost Services { get; }

    private string RecordsFolder => Path.Combine(folder.FullName, "records");

    public void Dispose()
    {
        // The errors are fetched before the host goes but asserted last, so a failure leaves
        // neither a process nor the folder behind.
        var errors = Host.Errors;
        Host.Dispose();
        // Runs on the thread pool, so that no continuation can need the thread that is blocked in
        // Wait.
        rawConnections.ForEach(connection => Task.Run(() => connection.DisposeAsync().AsTask()).Wait());
        KillProcess();
        Services.Dispose();
        folder.Delete(recursive: true);
        Assert.Empty(errors);
    }

    protected static byte[] Values(params object?[] values)
    {
        var bytes = new ArrayBufferWriter<byte>();
        // Writes the values one after another with no array around them.
        foreach (var value in values)
            MessagePackSerializer.Serialize(bytes, value);

        return bytes.WrittenSpan.ToArray();
    }

    /// <summary>From now on visitors go to the services' own program, which has the same records and a new port.</summary>
    protected void StartProcess()
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Kelvo.LocalServices.dll");
        // Port 0 lets the system pick a free port, which is then read from the program's output.
        var start = new ProcessStartInfo("dotnet", [program, "shared", folder.FullName, "--data", folder.FullName])
        {
            RedirectStandardOutput = true,
            ArgumentList = { "--urls", "http://127.0.0.1:0" },
        };
        process = Process.Start(start)!;
        // Lines are read lazily, so reading stops at the one wanted. If the program ends early,
        // empty strings follow and First throws after twenty lines.
        var lines = Enumerable.Range(0, 20).Select(_ => process.StandardOutput.ReadLine() ?? "");
        address = new Uri(lines.First(line => line.Contains("listening on")).Split(' ')[^1]);
    }

    protected void KillProcess()
    {
        process?.Kill();
        // Kill returns before the process has ended, and the process must have let go of the
        // folder before Dispose deletes it.
        process?.WaitForExit();
        process?.Dispose();
        // Makes a second call harmless, as when a test has killed the program and Dispose calls
        // this again.
        process = null;
    }

    protected Visitor Connect(string name, string room = "park", string version = "1")
    {
        var token = Services.SignIn(name).AccessToken;
        // The address is passed as a function, so a visitor made earlier can reach a program that
        // was started later on another port.
        var visitor = new Visitor(new RoomSettings(() => address, version, (give, _) => give(token)), name, room);
        visitors.Add(visitor);
        visitor.Connect();
        return visitor;
    }

    /// <summary>Returns when all who are in that room see each other.</summary>
    protected Visitor Join(string name, string room = "park")
    {
        var visitor = Connect(name, room);
        // Checks both directions for each visitor in the room, the new one included: after Ada,
        // Bob's Join waits for Ada's copy of Bob, Bob's copy of Ada and Bob's own puppet.
        Until(() => visitor.Room.InRoom && visitors.Where(other => other.Room.RoomName == room)
            .All(other => other.PuppetOf(name) is not null && visitor.PuppetOf(other.Room.NickName) is not null));
        return visitor;
    }

    protected void Until(Func<bool> condition) => Host.StepUntil(() =>
    {
        // Chats advance with each step. The condition is then tried for up to 2 ms, possibly many
        // times, so it must have no side effects.
        visitors.ForEach(visitor => visitor.Chat.Update());
        return SpinWait.SpinUntil(condition, 2);
    });

    /// <summary>Opens a connection that says whatever the test likes.</summary>
    protected HubConnection OpenRaw(string name, string path)
    {
        var token = Services.SignIn(name).AccessToken;
        var connection = new HubConnectionBuilder().AddMessagePackProtocol()
            .WithUrl(new Uri(address, path), HttpTransportType.WebSockets, http =>
            {
                // Negotiation can be skipped because WebSockets is the sole transport allowed
                // here.
                http.SkipNegotiation = true;
                http.Headers["Authorization"] = $"Bearer {token}";
                http.WebSocketConfiguration = socket => socket.Proxy = null;
            }).Build();
        rawConnections.Add(connection);
        Task.Run(() => connection.StartAsync()).Wait();
        return connection;
    }

    /// <summary>
    /// Makes a member that has no objects in the room and hears nothing unless the test adds
    /// handlers.
    /// </summary>
    protected HubConnection JoinRaw(string name)
    {
        var connection = OpenRaw(name, "/api/rooms");
        Say(connection, "Connect", null, "1");
        Say(connection, "JoinOrCreate", "park", 4, name);
        return connection;
    }

    /// <summary>Returns when the service has dealt with it.</summary>
    protected static void Say(HubConnection connection, string method, params object?[] arguments) =>
        Task.Run(() => connection.InvokeCoreAsync(method, arguments)).Wait();
}
