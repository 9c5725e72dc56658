/*
 * Tests the room client against running services, through visitors that write down each callback
 * in Events. Join returns when the members see each other, while Connect returns at once and
 * serves for attempts that are meant to fail or to push somebody out. Many tests compare the whole
 * list of events, so the order counts and an extra callback fails them too. Tests that clear
 * Events do so just before the step whose callbacks they examine.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Network;

namespace Kelvo.Tests;

public sealed class RoomTests : RoomsTest
{
    [Fact]
    public void A_room_takes_four_of_one_version_and_keeps_to_itself()
    {
        var members = Array.ConvertAll(["Ada", "Bob", "Cy", "Di"], name => Join(name));
        // Eve's room has places left. Gus asks for that one, so his version is the only thing that
        // can keep him out, whereas Flo meets four members in the park.
        var elsewhere = Join("Eve", "beach");
        var fifth = Connect("Flo");
        var newer = Connect("Gus", "beach", version: "2");
        Until(() => fifth.Events.Count == 2 && newer.Events.Count == 2);

        // Ada was first and hears the others come. Di finds all four present, herself included,
        // and hears of no arrivals.
        Assert.Equal(["ready", "joined 1", "+Bob", "+Cy", "+Di"], members[0].Events);
        Assert.Equal(["ready", "joined 4"], members[3].Events);
        Assert.Equal(["ready", "failed 32765"], fifth.Events);
        Assert.Equal(["ready", $"failed {JoinFailure.OtherVersionOrRegion}"], newer.Events);
        Assert.Equal(["Eve"], elsewhere.Owners);
        // Cy's list of players must have the order of joining, including those who came before
        // him.
        Assert.Equal(members.Select(member => member.Room.UserId), members[2].Room.Players.Select(player => player.UserId));
        Assert.Equal(["Cy"], members[2].Room.Views.Where(view => view.IsMine).Select(view => view.Player!.NickName));
        Assert.Matches("^[a-z]+$", members[0].Room.Region);
    }

    [Fact]
    public void A_copy_follows_its_owners_pose_parameters_and_state_and_goes_with_it()
    {
        var ada = Join("Ada");
        var bob = Join("Bob");
        var copy = bob.PuppetOf("Ada")!;
        var animator = copy.Owner.GetComponent<Animator>()!;
        ada.Own.Transform.Position = new Vector3(1, 2, 3);
        ada.Own.Transform.Rotation = MathUtil.Euler(new Vector3(0, 90, 0));
        ada.Own.Owner.GetComponent<Animator>()!.SetFloat("Forward", 0.5f);
        ada.Own.Owner.GetComponent<Animator>()!.SetBool("OnGround", true);
        // Text beyond ASCII shows that the streamed string keeps its characters. Bob sets no
        // licence, and his must arrive as null and not as an empty string.
        ada.Own.License = "ライセンス";

        Until(() => copy.Transform.Position == new Vector3(1, 2, 3) && animator.GetFloat("Forward") is > 0.49f and <= 0.5f);
        // A yaw of 90 degrees turns the forward axis onto X, so its X part becomes 1.
        Assert.Equal(1, copy.Transform.Forward.X, 1e-3f);
        // A bool parameter reads as 1 through GetFloat when it is true.
        Assert.Equal(1, animator.GetFloat("OnGround"));
        Assert.Equal("ライセンス", copy.License);
        Assert.Null(ada.PuppetOf("Bob")!.License);

        ada.Own.Owner.Destroy();
        Until(() => !copy.IsAlive);
    }

    [Fact]
    public void A_late_joiner_gets_the_buffered_calls_of_those_who_are_still_there_in_order()
    {
        var ada = Join("Ada");
        var bob = Join("Bob");
        bob.Own.View!.CallBuffered("Sit", "sofa");
        ada.Own.View!.CallBuffered("Sit", "chair");
        // This call is not buffered: Bob is present and gets it, but Cy, who comes later, must
        // not.
        ada.Own.View.Call("Play", "wave", 2f, 2, true);
        ada.Own.View.CallBuffered("Sit", "bench");
        // Four entries are "started" and Ada's three calls.
        Until(() => ada.Own.Calls.Count == 4 && bob.PuppetOf("Ada")!.Calls.Count == 4);
        Assert.Equal(["started", "Ada on chair", "wave 2 2 True", "Ada on bench"], bob.PuppetOf("Ada")!.Calls);
        // Calls may be made on one's own object only, so Bob's attempt through his copy of Ada
        // throws.
        Assert.Throws<InvalidOperationException>(() => bob.PuppetOf("Ada")!.View!.Call("Sit", "floor"));
        bob.Room.Disconnect();
        // Bob must be gone from the room before Cy joins, otherwise his "sofa" would rightly be
        // replayed.
        Until(() => ada.Events.Contains("-Bob"));

        var cy = Join("Cy");
        Until(() => cy.PuppetOf("Ada")!.Calls.Contains("Ada on bench"));

        Assert.Equal(["started", "Ada on chair", "Ada on bench"], cy.PuppetOf("Ada")!.Calls);
        Assert.Equal(["Ada", "Cy"], cy.Owners);
        Assert.DoesNotContain(Host.Entries, entry => entry.Level == LogLevel.Warning);
    }

    [Fact]
    public void Leaving_on_purpose_ends_all_objects_reports_only_the_disconnection_and_passes_the_host_on()
    {
        var ada = Join("Ada");
        var bob = Join("Bob");
        // ToList collects the views while the room still has them. A lazy query would run after
        // the disconnection and find Ada's list changed.
        var objects = ada.Room.Views.Append(bob.PuppetOf("Ada")!.View!).ToList();
        Assert.False(bob.Room.LocalPlayer!.IsHost);
        ada.Events.Clear();

        ada.Room.Disconnect();
        // The second call must do nothing, so "ByThisClient" stands once in Events and no "left
        // with" comes before it.
        ada.Room.Disconnect();

        Assert.False(ada.Room.InRoom);
        Until(() => bob.Events.Contains("-Ada"));
        Assert.Equal(["ByThisClient"], ada.Events);
        Assert.DoesNotContain(objects, view => view.IsAlive);
        var cy = Join("Cy");
        // Kick succeeds for the host alone, so this shows that Bob has taken over from Ada.
        Assert.True(bob.Room.Kick(bob.Room.Players[1]));
        Until(() => !cy.Room.InRoom);
    }

    [Fact]
    public void A_kicked_member_is_put_out_stays_connected_and_may_come_back()
    {
        var ada = Join("Ada");
        var bob = Join("Bob");
        Assert.False(bob.Room.Kick(bob.Room.Players[0]));
        bob.Events.Clear();

        ada.Room.Kick(ada.Room.Players[1]);
        Until(() => bob.Events.Count == 2 && ada.Events.Contains("-Bob"));

        // The objects still exist when the visitor hears that it has left, hence 2. It is then
        // ready again but does not rejoin by itself.
        Assert.Equal(["left with 2 objects", "ready"], bob.Events);
        Assert.Empty(bob.Owners);
        // The connection outlived the kick, so Connect refuses until Disconnect has been called.
        Assert.False(bob.Room.Connect());
        bob.Room.Disconnect();
        bob.Connect();
        Until(() => ada.Owners is ["Ada", "Bob"] && bob.Owners is ["Ada", "Bob"]);
    }

    [Fact]
    public void An_account_that_joins_again_takes_the_place_of_its_old_connection()
    {
        var ada = Join("Ada");
        var old = Join("Bob");
        var again = Connect("Bob");
        // Ada's five events are "ready", "joined 1" and the three compared below.
        Until(() => again.Room.InRoom && !old.Room.InRoom && ada.Events.Count == 5);
        Assert.Equal(["+Bob", "-Bob", "+Bob"], ada.Events[2..]);
    }

    [Fact]
    public void Services_that_are_killed_end_the_room_fail_a_join_and_take_everybody_back_when_they_return()
    {
        // The services run as a separate program here, so that killing it cuts the connections
        // without a farewell.
        StartProcess();
        var ada = Join("Ada");
        var bob = Join("Bob");
        ada.Chat.Connect();
        Until(() => ada.Heard.Count == 2);
        ada.Events.Clear();

        KillProcess();
        Until(() => ada.Events.Contains("ConnectionLost") && bob.Events.Contains("ConnectionLost") && ada.Heard.Count == 3);
        // The room is left first and the loss of the connection reported after it.
        Assert.StartsWith("left with", ada.Events[^2]);
        Assert.Equal("(lost)", ada.Heard[^1]);
        Assert.Empty(ada.Owners);

        ada.Connect();
        // Connect has cleared the events, so these two belong to the failed attempt.
        Until(() => ada.Events.Count == 2);
        Assert.Equal([$"failed {JoinFailure.NoConnection}", "ConnectionLost"], ada.Events);

        StartProcess();
        ada.Connect();
        bob.Connect();
        Until(() => ada.Owners is ["Ada", "Bob"] && bob.Owners is ["Ada", "Bob"]);
    }
}
