/*
 * Tests the chat of a room through the visitors' Heard lists, which hold what the chat client
 * reports. JoinChat brings a visitor into the room first and then into its channel, so each list
 * starts with "(in park)" and the visitor's own arrival. Some tests use bare connections to send
 * what the client would not. The log and the services' faults serve to time a step or to disturb a
 * connection.
 */
using System.Collections.Concurrent;
using Kelvo.Studio.World.Network;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.SignalR.Client;

namespace Kelvo.Tests;

public sealed class WorldChatTests : RoomsTest
{
    [Fact]
    public void Members_hear_each_other_and_themselves_and_no_history()
    {
        var ada = JoinChat("Ada");
        ada.Chat.SendMessage("early");
        Until(() => ada.Heard.Count == 3);
        var bob = JoinChat("Bob");
        // The channel has been joined already, so this must bring neither a second "(in park)" nor
        // another announcement.
        bob.Chat.JoinChannel("park");
        bob.Chat.SendMessage("こんにちは");
        // The emoji takes two chars, the 500th and 501st. A cut at 500 would halve it, so the
        // message must end after the 499 before it.
        bob.Chat.SendMessage(new string('あ', 499) + "😀" + new string('a', 50_000));
        Until(() => ada.Heard.Count == 6 && bob.Heard.Count == 4);

        string[] both = ["(Bob came)", "Bob: こんにちは", $"Bob: {new string('あ', 499)}"];
        Assert.Equal(["(in park)", "(Ada came)", "Ada: early", .. both], ada.Heard);
        Assert.Equal(["(in park)", .. both], bob.Heard);
        Assert.Equal(bob.Chat.CurrentChatUserId, ada.PuppetOf("Bob")!.View!.Player!.UserId);
    }

    [Fact]
    public void A_connection_that_is_lost_in_the_room_is_mended_without_a_word_and_brings_what_was_said_meanwhile()
    {
        var connections = new ConcurrentQueue<HttpContext>();
        // Has to be in place before JoinChat. The chat connects after the room, so its request is
        // the last in the queue.
        Services.Faults.Requested += request => connections.Enqueue(request.HttpContext);
        var ada = JoinChat("Ada");
        // An attempt to reconnect meets this answer, so one try is not enough to mend the
        // connection.
        Services.Faults.Answer("/api/chat", 503);

        connections.Last().Abort();
        // Waits until the client has noticed the loss, so that both messages are sent while it is
        // down.
        Until(() => Host.Entries.Any(entry => entry.Text.Contains("[OnDisconnected]")));
        ada.Chat.SendMessage("hello?");
        ada.Chat.SendMessage("back");
        Until(() => ada.Heard.Count > 3);

        // Neither "(lost)" nor a second arrival may appear, and the messages keep their order.
        Assert.Equal(["(in park)", "(Ada came)", "Ada: hello?", "Ada: back"], ada.Heard);
    }

    [Fact]
    public void Leaving_is_reported_once_and_coming_back_is_announced()
    {
        var ada = JoinChat("Ada");
        ada.Heard.Clear();
        // Calls Disconnect from within its own event, which must not report the loss again.
        ada.Chat.OnChatServerDisconnected += ada.Chat.Disconnect;

        ada.Chat.Disconnect();
        ada.Room.Disconnect();
        ada.Connect();
        Until(() => ada.Room.InRoom);
        ada.Chat.Connect();
        Until(() => ada.Heard.Count == 3);

        Assert.Equal(["(lost)", "(in park)", "(Ada came)"], ada.Heard);
    }

    [Fact]
    public void Who_is_not_in_the_room_neither_hears_nor_speaks()
    {
        var ada = JoinChat("Ada");
        JoinRaw("Kicked");
        // Both are signed in, but Stranger has never joined the room and Kicked is in it for now.
        HubConnection[] outsiders = [OpenRaw("Stranger", "/api/chat"), OpenRaw("Kicked", "/api/chat")];
        var overheard = new ConcurrentQueue<string>();
        foreach (var outsider in outsiders)
        {
            outsider.On<string, string, byte, byte[]>("Published", (_, _, _, _) => overheard.Enqueue("message"));
            outsider.On<string, bool>("Subscribed", (_, isGranted) => overheard.Enqueue($"{isGranted}"));
            Say(outsider, "Subscribe", "park");
        }

        Until(() => ada.Room.Players.Count == 2 && overheard.Count == 2);
        ada.Room.Kick(ada.Room.Players[1]);
        Until(() => ada.Room.Players.Count == 1);
        // Tries to speak in both names after the kick. Ada would hear "Eve" arrive if either got
        // through, and her count would exceed 3.
        foreach (var outsider in outsiders)
            Say(outsider, "Publish", "park", UserJoinData.TypeCode, UserJoinData.Serialize(new UserJoinData("park", "Eve")));

        ada.Chat.SendMessage("secret");
        Until(() => ada.Heard.Contains("Ada: secret"));
        // Asks again after the kick. Of four answers the one True is Kicked's first, and a
        // "message" among them would mean that somebody had overheard Ada.
        Array.ForEach(outsiders, outsider => Say(outsider, "Subscribe", "park"));
        Until(() => overheard.Count >= 4);

        Assert.Equal(["False", "False", "False", "True"], overheard.Order());
        Assert.Equal(3, ada.Heard.Count);
    }

    [Fact]
    public void Who_was_kicked_and_comes_back_can_join_the_channel_again()
    {
        var ada = JoinChat("Ada");
        var bob = JoinChat("Bob");
        ada.Room.Kick(ada.Room.Players[1]);
        Until(() => bob.Events[^1] == "ready");
        // A visitor does not rejoin by itself after a kick, so the test does it.
        bob.Room.JoinOrCreate("park", 4);
        // The log line shows that the old subscription has ended. Before that, JoinChannel could
        // take the channel for one already joined.
        Until(() => bob.Room.InRoom && Host.Entries.Any(entry => entry.Text.Contains("[park] unsubscribed")));

        bob.Chat.JoinChannel("park");
        Until(() => ada.Heard.Count(line => line == "(Bob came)") == 2);
    }

    [Fact]
    public void Forged_and_broken_messages_are_skipped_and_a_forged_name_gives_way_to_the_rooms()
    {
        var ada = JoinChat("Ada");
        JoinRaw("Eve");
        var eve = OpenRaw("Eve", "/api/chat");
        Say(eve, "Subscribe", "park");
        Until(() => ada.Room.Players.Count == 2);
        // Carries Eve's real user id but Ada's name. The id fits the sender, so the message
        // counts, and the name shown must be the room's, "Eve".
        var honest = ChatMessageData.Serialize(new ChatMessageData(ada.Room.Players[1].UserId, "Ada", "hello"));

        // Here the user id is Ada's while the connection is Eve's, so the message is dropped.
        Say(eve, "Publish", "park", 66, ChatMessageData.Serialize(new ChatMessageData(ada.Room.UserId, "Ada", "forged")));
        // Nine bytes are cut off the end. The next two are whole but sent under codes that do not
        // belong to a chat message, unlike the 66 that follows them.
        Say(eve, "Publish", "park", 66, honest[..^9]);
        Say(eve, "Publish", "park", 65, honest);
        Say(eve, "Publish", "park", 67, honest);
        Say(eve, "Publish", "park", 66, honest);
        Say(eve, "Publish", "park", 65, UserJoinData.Serialize(new UserJoinData("park", "Ada")));
        // Ada's first two entries are her own arrival, so more than three means that both
        // acceptable messages have come.
        Until(() => ada.Heard.Count > 3);

        Assert.Equal(["Eve: hello", "(Eve came)"], ada.Heard[2..]);
    }

    private Visitor JoinChat(string name)
    {
        var visitor = Join(name);
        visitor.Chat.Connect();
        // The visitor's own announcement comes back through the channel, so hearing it proves that
        // the subscription works.
        Until(() => visitor.Heard.Contains($"({name} came)"));
        return visitor;
    }
}
