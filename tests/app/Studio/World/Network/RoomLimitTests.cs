/*
 * Checks the limits that the services put on an account, a connection and a visitor's objects, and
 * how a client reports settings that fail. Raw connections are used where an ordinary client would
 * not misbehave, and well-behaved visitors watch what gets through. Most waits are for a marker or
 * an event rather than a fixed time, because the services answer on their own schedule.
 */
using System.Buffers;
using System.Diagnostics;
using System.Net.WebSockets;
using Kelvo.Engine.Network;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.AspNetCore.SignalR.Protocol;

namespace Kelvo.Tests;

public sealed class RoomLimitTests : RoomsTest
{
    /// <summary>The bound grows with the time that the test took, so a slow machine cannot break it.</summary>
    [Theory]
    [InlineData("Streamed", 200, 50)]
    [InlineData("Called", 300, 150)]
    [InlineData("Published", 20, 3)]
    public void A_rate_holds_however_often_the_sender_connects_anew(string message, int burst, int perSecond)
    {
        var heard = 0;
        var ada = JoinRaw("Ada");
        var adasChat = OpenRaw("Ada", "/api/chat");
        // Both hubs are listened to, but each case uses only one message name, so just one of the
        // handlers counts.
        ada.On<int, int, byte[]>(message, (_, _, _) => heard++);
        adasChat.On<string, string, byte, byte[]>(message, (_, _, _, _) => heard++);
        Say(adasChat, "Subscribe", "park");

        // The clock starts before the first message, so the time it shows can only be too long and
        // the bound too generous, never too tight.
        var clock = Stopwatch.StartNew();
        for (var visit = 0; visit < 5; visit++)
        {
            // Eve comes five times and sends a full burst each time. If the allowance belonged to
            // the connection, "Streamed" would bring 1000 messages; counted by account it is at
            // most 200 plus 50 a second.
            var eve = JoinRaw("Eve");
            var evesChat = OpenRaw("Eve", "/api/chat");
            Say(eve, "Create", 1, new byte[1]);
            Say(evesChat, "Subscribe", "park");
            // InvokeAsync completes with the service's answer, so the end of the flood means that
            // the messages have been handled. Those over the limit must be dropped without an
            // error, or the wait below would never end.
            Task Send() => message switch
            {
                "Streamed" => eve.InvokeAsync("Stream", 1, new byte[1]),
                "Called" => eve.InvokeAsync("Call", 1, new byte[1], false),
                _ => evesChat.InvokeAsync("Publish", "park", 0, new byte[1]),
            };
            var flood = Task.Run(() => Task.WhenAll(Enumerable.Range(0, burst).Select(_ => Send())));
            Until(() => flood.IsCompletedSuccessfully);
        }

        var most = burst + perSecond * clock.Elapsed.TotalSeconds;
        // Messages on a connection arrive in order, so the entry of "Last" and the answer to
        // "Unsubscribe" come after whatever was sent to Ada before. Only then is the count final.
        TaskCompletionSource[] ends = [new(), new()];
        ada.On<int, string, string>("Entered", (_, _, name) => _ = name == "Last" && ends[0].TrySetResult());
        adasChat.On<string>("Unsubscribed", _ => ends[1].TrySetResult());
        JoinRaw("Last");
        Say(adasChat, "Unsubscribe", "park");
        Until(() => ends.All(end => end.Task.IsCompleted));
        Assert.InRange(heard, burst, most);
    }

    [Fact]
    public void A_client_that_stops_reading_is_put_out_and_the_room_goes_on()
    {
        var ada = Join("Ada");
        using var deaf = new ClientWebSocket { Options = { Proxy = null } };
        deaf.Options.SetRequestHeader("Authorization", $"Bearer {Services.SignIn("Deaf").AccessToken}");
        _ = Task.Run(async () =>
        {
            await deaf.ConnectAsync(new Uri($"ws://{Services.Address.Authority}/api/rooms"), default);
            await Send([.. "{\"protocol\":\"messagepack\",\"version\":1}\u001e"u8]);
            // These two carry no id and so ask for no answer. The question below has one, which
            // makes the service write back to a client that never reads.
            await Send([.. Invocation(null, "Connect", null, "1"), .. Invocation(null, "JoinOrCreate", "park", 4, "Deaf")]);

            // Each answer repeats the long id, which fills the line within moments.
            var question = Invocation(new string('a', 3000), "Stream", 1, null);
            // The loop has no end of its own; it stops when a send fails on the closed connection,
            // and that error is left unobserved.
            while (true)
                await Send(question);
        });

        Until(() => ada.Events.Contains("+Deaf"));
        var bob = Connect("Bob");
        // Deaf never created an object, so the owners show only that the others stay in step. The
        // event tells that Deaf is gone.
        Until(() => ada.Events.Contains("-Deaf") && ada.Owners is ["Ada", "Bob"] && bob.Owners is ["Ada", "Bob"]);

        Assert.Equal(["Ada", "Bob"], ada.Room.Players.Select(player => player.NickName));

        Task Send(byte[] bytes) => deaf.SendAsync(bytes, WebSocketMessageType.Binary, true, CancellationToken.None);
    }

    [Fact]
    public void An_account_has_sixteen_connections_at_most()
    {
        for (var i = 0; i < 16; i++)
            OpenRaw("Eve", "/api/chat");

        // The sixteen are chat connections and the next goes to the rooms, so the limit is shared
        // by both hubs. HTTP status 429 means too many requests. Ada gets in afterwards because
        // the count is kept by account.
        Assert.Contains("429", Assert.Throws<AggregateException>(() => OpenRaw("Eve", "/api/rooms")).Message);
        Join("Ada");
    }

    [Fact]
    public void An_object_that_the_others_would_never_see_is_refused()
    {
        var ada = Join("Ada");
        // Joining already made one object, so three more reach the limit of four and the next one
        // throws at the caller. Bob then sees Ada's four and his own, which makes five.
        for (var i = 0; i < 3; i++)
            ada.Room.Instantiate("Puppet", Vector3.Zero, Quaternion.Identity);

        Assert.Throws<InvalidOperationException>(() => ada.Room.Instantiate("Puppet", Vector3.Zero, Quaternion.Identity));
        var bob = Join("Bob");
        Until(() => bob.Owners.Length == 5);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Settings_that_throw_fail_the_join(bool hasToken)
    {
        var settings = new RoomSettings(
            () => throw new InvalidOperationException("No services."),
            "1",
            (give, _) => give(hasToken ? "token" : throw new IOException("No token.")));
        var ada = new Visitor(settings, "Ada", "park");
        ada.Connect();
        Until(() => ada.Events.Count == 2);
        Assert.Equal(["failed 1", "ConnectionLost"], ada.Events);
    }

    /// <summary>
    /// Uses SignalR's own writer, which also puts the length in front, so the bytes can go straight
    /// to a socket. With a null id the service sends no completion.
    /// </summary>
    private static byte[] Invocation(string? id, string method, params object?[] arguments)
    {
        var bytes = new ArrayBufferWriter<byte>();
        new MessagePackHubProtocol().WriteMessage(new InvocationMessage(id, method, arguments), bytes);
        return bytes.WrittenSpan.ToArray();
    }
}
