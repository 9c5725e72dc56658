/*
 * Puts a client that ignores the rules into a room with well-behaved ones and checks that only its
 * own standing suffers. Ada and Bob join as ordinary visitors with puppets, while Eve speaks to
 * the hub through a raw connection and can send any arguments. Since messages take time to arrive,
 * the tests wait with Until for a visible effect before they compare calls, owners and events.
 */
using System.Diagnostics;
using System.Net.WebSockets;
using Microsoft.AspNetCore.SignalR.Client;

namespace Kelvo.Tests;

public sealed class HostileMemberTests : RoomsTest
{
    /// <summary>
    /// The name is followed by a position of three numbers and a rotation of four, here the
    /// identity.
    /// </summary>
    private static readonly byte[] Puppet = Values("Puppet", 0f, 0f, 0f, 0f, 0f, 0f, 1f);

    [Fact]
    public void Bad_objects_states_and_calls_change_nothing_and_are_logged_once()
    {
        var ada = Join("Ada");
        var bob = Join("Bob");
        var eve = JoinRaw("Eve");

        // 1 is the id that Ada and Bob gave their objects, and 2 is Bob's number.
        Say(eve, "Stream", 1, State(5f));
        Say(eve, "Call", 1, Values("Sit", "floor"), true);
        Say(eve, "Destroy", 1);
        Say(eve, "Kick", 2);
        Say(eve, "Create", 2, Values("Bomb", 0f, 0f, 0f, 0f, 0f, 0f, 1f));
        // A position that is not a number and a rotation of four zeros, which cannot be
        // normalised, must not become objects. Nor must 6, which is well formed but Eve's fifth
        // object where a visitor may have four.
        Say(eve, "Create", 3, Values("Puppet", float.NaN, 0f, 0f, 0f, 0f, 0f, 1f));
        Say(eve, "Create", 4, Values("Puppet", 0f, 0f, 0f, 0f, 0f, 0f, 0f));
        Say(eve, "Create", 5, Puppet);
        Say(eve, "Create", 6, Puppet);
        // The last entry is a MessagePack header for a text of almost 4 GB with nothing behind it,
        // so a reader must not reserve memory by the length it is told.
        foreach (var state in new[] { State(float.NaN), State(1e30f), State(2e4f), State("far"), [], [0xdb, 255, 255, 255, 255] })
            Say(eve, "Stream", 5, state);

        Say(eve, "Call", 5, Values("Sit", new string('a', 600)), false);
        object?[][] calls = [["Unmarked"], ["DestroyNow"], ["Sit"], ["Sit", 1], ["Sit", null], ["Play", "a", 1, 1, true], [null]];
        // The valid call comes last on purpose: once it has arrived, the ones sent before it have
        // been dealt with, and the list of calls shows whether any got through.
        foreach (var call in calls.Append(["Sit", "stool"]))
            Say(eve, "Call", 5, Values(call), false);

        Until(() => bob.PuppetOf("Eve")?.Calls.Count > 1 && ada.PuppetOf("Eve")?.Calls.Count > 1);
        Host.Step(30);
        Assert.Equal(["started", "Eve on stool"], bob.PuppetOf("Eve")!.Calls);
        Assert.Equal(Vector3.Zero, bob.PuppetOf("Eve")!.Transform.Position);
        Assert.Equal(["Ada", "Bob", "Eve"], bob.Owners);
        Assert.Equal(["started"], bob.PuppetOf("Ada")!.Calls);
        Assert.Equal(Vector3.UnitY, bob.PuppetOf("Ada")!.Transform.Position);
        // Ada's and Bob's clients log to the same host, so two warnings mean one for each of them,
        // however many bad messages came.
        Assert.Equal(2, Host.Entries.Count(entry => entry.Level == LogLevel.Warning));
    }

    [Fact]
    public void A_flood_is_thinned_out_or_ends_its_sender_and_the_buffer_keeps_the_newest()
    {
        var ada = Join("Ada");
        var clock = Stopwatch.StartNew();
        var eve = JoinRaw("Eve");
        Say(eve, "Create", 1, Puppet);
        for (var i = 0; i < 150; i++)
            Say(eve, "Call", 1, Values("Sit", $"{i}"), true);

        var bob = Join("Bob");
        Until(() => bob.PuppetOf("Eve")?.Calls[^1] == "Eve on 149");
        // Calls[0] is "started". From 22 to 149 there are 128 calls, the newest that the buffer
        // keeps for those who join later.
        Assert.Equal("Eve on 22", bob.PuppetOf("Eve")!.Calls[1]);

        // The list is fetched before the flood because Eve's puppet can no longer be looked up
        // once she has been put out.
        var calls = ada.PuppetOf("Eve")!.Calls;
        Flood(eve, isBuffered: false);
        Flood(eve, isBuffered: true);
        Until(() => ada.Events.Contains("-Eve") && bob.Events.Contains("-Eve"));
        // The 150 calls from before and a burst of 300 make the lower bound. The upper one grows
        // with the time since before Eve joined, so a slow run cannot exceed it.
        Assert.InRange(calls.Count, 450, 500 + 170 * clock.Elapsed.TotalSeconds);

        ada.Own.View!.Call("Sit", "chair");
        Until(() => bob.PuppetOf("Ada")!.Calls.Contains("Ada on chair"));
    }

    [Fact]
    public void A_message_that_is_too_large_ends_its_sender()
    {
        var ada = Join("Ada");
        var eve = JoinRaw("Eve");
        // The task is dropped because the send may fail when the connection ends, which is the
        // expected outcome.
        _ = eve.SendAsync("Create", 1, new byte[40_000]);
        Until(() => ada.Events.Contains("-Eve"));
    }

    [Fact]
    public void Arrays_nested_as_deep_as_a_message_allows_do_not_end_the_services()
    {
        var ada = Join("Ada");
        // This is a hub invocation written by hand: an array of six with type, headers, id,
        // target, arguments and streams. The 4000 bytes of 0x91 each open an array of one element,
        // so the arguments nest that deep.
        byte[] call = [0x96, 1, 0x80, 0xc0, .. Values("Kick"), .. Enumerable.Repeat((byte)0x91, 4000), 0, 0x90];
        using var socket = new ClientWebSocket { Options = { Proxy = null } };
        socket.Options.SetRequestHeader("Authorization", $"Bearer {Services.SignIn("Eve").AccessToken}");
        var attack = Task.Run(async () =>
        {
            await socket.ConnectAsync(new Uri($"ws://{Services.Address.Authority}/api/rooms"), default);
            byte[] bytes =
            [
                .. "{\"protocol\":\"messagepack\",\"version\":1}\u001e"u8,
                (byte)(call.Length | 0x80), (byte)(call.Length >> 7), .. call,
                1, 0xc1,
            ];
            await socket.SendAsync(bytes, WebSocketMessageType.Binary, true, CancellationToken.None);
            while (socket.State == WebSocketState.Open)
                await socket.ReceiveAsync(bytes, CancellationToken.None);
        });

        Until(() => attack.IsCompleted);
        // A stack overflow cannot be caught in .NET and would take the whole process down, so a
        // further visitor getting in shows that the services still run.
        Join("Bob");
        Assert.Equal(["Ada", "Bob"], ada.Owners);
    }

    /// <summary>
    /// Only x varies, so a state is refused for that value alone. It is an object so that a text
    /// can stand where a number belongs.
    /// </summary>
    private static byte[] State(object x) => Values(0, x, 0f, 0f, 0f, 0f, 0f, 1f, 0f, 0f, null);

    /// <summary>
    /// Nothing is awaited: the sends pile up as fast as they can, and those left when the
    /// connection ends may fail unnoticed.
    /// </summary>
    private static void Flood(HubConnection connection, bool isBuffered)
    {
        for (var i = 0; i < 10_000; i++)
            _ = connection.SendAsync("Call", 1, Values("Sit", "flood"), isBuffered);
    }
}
