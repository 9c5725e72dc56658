/*
 * Tests how a world and the visitors in its room see each other. Enter brings up the world and its
 * player, whom visitors know as Hinata, and Join adds a visitor with a scripted puppet. CopyOf
 * gives what the world shows of a visitor, PuppetOf what a visitor holds of the world's player, so
 * a test changes one end and waits with Until for the other. Where a test needs furniture it sets
 * Furnish before Enter, and whatever a visitor did before Enter must reach the world as a late
 * joiner.
 */
using System.Text.Json.Nodes;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Camera;
using Kelvo.Studio.World.Network;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Tests;

public sealed class RoomPlayerTests : WorldRoomTest
{
    [Fact]
    public void Members_see_each_other_arrive_change_models_walk_and_emote()
    {
        // Bob is there before the world enters, so the player arrives as a guest: at (-2, 0, 0),
        // with the 170 degrees that GuestYaws gives.
        var bob = Join("Bob");
        Furnish = setting =>
        {
            setting.GuestYaws = [170];
            setting.LookTarget = new LookTarget();
        };
        Enter(multiplay: true, Invitation);
        AssertNear(new Vector3(-2, 0, 0), Player.Position, within: 0.05f);
        AssertNear(MathUtil.Euler(0, 170, 0), Player.Rotation, 0.01f);
        Assert.Equal(170, View.EulerAngles.Y, 0.5f);
        var copy = CopyOf("Bob")!;
        var animator = copy.PlayerAnimator.Animator;
        Assert.Equal("Placeholder", copy.VRMObject!.Name);
        Assert.Equal(StageTags.MultiPlayer, copy.Owner.Tag);
        Assert.Same(Animations.MaleAnimation.controller, animator.Controller);

        Until(() => bob.PuppetOf("Hinata") is { License: not null, Type: (int)CharacterType.Female });
        // Keeps the controller that was in use at the moment the placeholder was destroyed. It has
        // to be the male one still, because the controller may change only together with the
        // model.
        AnimatorController? last = null;
        copy.OnModelDestroyed.AddListener(_ => last = animator.Controller);
        bob.Own!.License = OwnLicense;
        bob.Own.Type = (int)CharacterType.Female;
        Until(() => copy.VRMObject.Name != "Placeholder");
        Assert.Same(Animations.MaleAnimation.controller, last);
        Assert.Same(Animations.FemaleAnimation.controller, animator.Controller);

        var foot = animator.GetBone(HumanBone.LeftFoot)!.Transform;
        // The bone must belong to the new model, or the waits for the moving foot below would
        // watch a skeleton that is no longer shown.
        Assert.True(foot.Owner.IsWithin(copy.VRMObject));
        bob.Own.Transform.Position = new Vector3(-1, 0, -2);
        bob.Own.Animator.SetBool("OnGround", true);
        bob.Own.Animator.SetFloat("Forward", 1);
        bob.Own.Animator.SetFloat("Pace", 1);
        // The copy stands at Z -2, so a foot beyond -2.3 and later one above -1.85 lie on both
        // sides of the body. A frozen pose could not satisfy both waits.
        Until(() => copy.Transform.Position == bob.Own.Transform.Position && foot.Position.Z < -2.3f);
        Until(() => foot.Position.Z > -1.85f);
        // Aims one unit above the copy's origin, at the body and not at the floor under it. The
        // corner of the view, tried next, must select nobody.
        var chest = World.camera!.WorldToViewport(copy.Transform.Position + Vector3.UnitY).AsVector2();
        Assert.Equal("Bob", World.SelectPlayer(chest)?.NickName);
        Assert.Null(World.SelectPlayer(Vector2.One));

        var seenByBob = bob.PuppetOf("Hinata")!;
        Player.Owner.GetComponent<EmotionController>()!.PlayEmote("pose-cat", AnimationLayers.Emote, 0);
        // The emote travels twice, as a call that starts it and as streamed state, and both have
        // to arrive.
        Until(() => seenByBob.Calls.Contains("play pose-cat 0 2 True") && seenByBob.Emote == "pose-cat");
        // Walking must end the emote for Bob as well: his puppet loses the Emote state while its
        // position and Forward value show the walk.
        World.Move(Vector3.UnitY * 0.5f);
        Until(() => seenByBob is { Emote: null, Transform.Position.Z: < -1 } && seenByBob.Animator.GetFloat("Forward") > 0.3f);
        // Nothing has been reported so far, which lets the wait below demand that Events holds
        // exactly one "load".
        Assert.Empty(Events);

        var firstLicense = OwnLicense;
        World.ReplaceModel(Character.SelectedModel!.kelvoHubId!);
        Until(() => Events is ["load"] && seenByBob.License != firstLicense);
        // Holds on to the model shown now, since copy.VRMObject will point to its successor by the
        // time the old one is checked.
        var shown = copy.VRMObject;
        bob.Own.License = seenByBob.License;
        Until(() => !shown.IsAlive && copy.VRMObject is not null);
    }

    [Fact]
    public void Nobody_arrives_where_a_member_did_who_has_stayed()
    {
        var first = Join("Bob");
        var second = Join("Eve");
        first.Room.Disconnect();
        // One member is left, as many as when a guest is placed at (-2, 0, 0) in the test above. A
        // place chosen by the number of members would therefore put the player on top of Eve.
        Until(() => second.Room.Players.Count == 1);

        Enter(multiplay: true, Invitation);

        Assert.True(Vector3.Distance(new Vector3(-2, 0, 0), Player.Position) > 1, "That is Eve's place.");
    }

    [Fact]
    public void Who_changes_again_during_a_download_moves_in_the_way_of_the_model_that_comes()
    {
        Enter(multiplay: true, Invitation);
        Until(() => OwnLicense is not null);
        var own = Join("Bob").Own!;
        // Keeps the first download open until SetResult, so that the second change of licence and
        // type arrives while it is still running.
        var held = new TaskCompletionSource();

        // The licence itself is looked up by its owner too, whenever somebody comes.
        App.Services.Faults.Hold($"/api/download_licenses/{OwnLicense}/download", held.Task);
        Wear(OwnLicense!, CharacterType.Female);
        Wear("next", CharacterType.Male);
        held.SetResult();

        var copy = CopyOf("Bob")!;
        Until(() => copy.VRMObject!.Name != "Placeholder");
        // The type streamed last is Male. A copy that looked at the type when the model arrived,
        // and not when its download began, would have the male controller here.
        Assert.Same(Animations.FemaleAnimation.controller, copy.PlayerAnimator.Animator.Controller);

        // The pose goes with the licence, so its arrival shows that the licence has been read.
        void Wear(string license, CharacterType type)
        {
            own.License = license;
            own.Type = (int)type;
            // A step along X makes the awaited pose a new one. Without it the second call would
            // find the old pose equal and return before its licence had arrived.
            own.Transform.Position += Vector3.UnitX;
            Until(() => CopyOf("Bob")?.Transform.Position == own.Transform.Position);
        }
    }

    [Fact]
    public void A_late_joiner_sees_who_sits_and_gets_the_chair_when_they_have_gone()
    {
        var bob = Join("Bob");
        bob.Own!.View!.CallBuffered("UseInteractionRpc", "Chair");
        bob.Own.Emote = "sit";
        bob.Own.Type = (int)CharacterType.Female;
        bob.Own.Animator.SetBool("OnGround", true);
        // Bob's own puppet records the call when it comes back, so the call is buffered before the
        // world enters.
        Until(() => bob.Own.Calls.Count == 1);
        InteractionSpot chair = null!;
        Furnish = setting =>
        {
            chair = AddChair(setting, new Vector3(-2, 0, 0));
            chair.Owner.AddComponent<SeatedAction>();
        };
        Enter(multiplay: true, Invitation);
        var copy = CopyOf("Bob")!;
        var hips = copy.PlayerAnimator.Animator.GetBone(HumanBone.Hips)!.Transform;
        // Low hips show that the copy sits, though it learned of the chair from a buffered call.
        // The taken chair must not be on offer to the player.
        Until(() => hips.Position.Y < 0.65f);
        Assert.False(chair.IsValid);

        bob.Own.Emote = "pose-hips";
        Until(() => copy.Owner.GetComponent<EmotionController>()!.ShownEmote == "pose-hips");
        // Gives the copy sixty steps in which it could wrongly rise: another emote changes the
        // pose, but without a release the member stays on the seat.
        Host.Step(60);
        Assert.InRange(hips.Position.Y, 0, 0.65f);

        var cy = Join("Cy");
        // Bob sends no release, so his departure alone has to free the chair.
        bob.Room.Disconnect();
        Until(() => chair.IsValid);
        chair.ExecuteInteraction();
        // Jumping makes the player get up, which is what sends the release that Cy waits for.
        World.Jump(true);
        Until(() => cy.PuppetOf("Hinata")?.Calls.Contains("release Chair") == true);
        Assert.Equal(["use Chair", "release Chair"], cy.PuppetOf("Hinata")!.Calls.Where(call => call.EndsWith("Chair")));
        // The player entered before Cy, so the role of host passes to the player when Bob goes.
        Assert.True(Controller.Room.LocalPlayer!.IsHost);
    }

    [Fact]
    public void A_member_can_take_only_one_seat_at_a_time_and_no_button()
    {
        InteractionSpot chair = null!, stool = null!, button = null!;
        Furnish = setting =>
        {
            chair = AddChair(setting);
            stool = AddChair(setting, new Vector3(3, 0, 0));
            stool.Name = "Stool";
            // The button gets a trigger like the one IsTaken reads on the chairs, so that all
            // three spots can be checked alike.
            button = new SceneObject("Button", setting.Owner).AddComponent<RepeatableInteractionSpot>();
            button.Owner.AddComponent(new BoxCollider { IsTrigger = true });
        };
        Enter(multiplay: true, Invitation);

        var eve = Join("Eve").Own!.View!;
        // No release is sent in between. Chair is taken first, Button gives it up without being
        // taken itself, and Stool is taken last, so Stool alone may be occupied at the end.
        foreach (var spot in (string[])["Chair", "Button", "Stool"])
            eve.CallBuffered("UseInteractionRpc", spot);

        Until(() => IsTaken(stool));
        Assert.False(IsTaken(chair));
        eve.CallBuffered("UseInteractionRpc", "Button");
        Until(() => !IsTaken(stool));
        Assert.False(IsTaken(button));

        // Reads occupation from the trigger: its centre is moved off zero while somebody has the
        // spot and is back at zero afterwards.
        static bool IsTaken(InteractionSpot spot) => spot.Owner.GetComponent<BoxCollider>()!.Center != Vector3.Zero;
    }

    [Fact]
    public void Hearts_reach_a_late_joiner_and_do_not_outlast_a_kiss_that_was_replaced_before_its_echo()
    {
        var bob = Join("Bob");
        // Emote and costume are set as state before the world enters, with no call to start them,
        // so the hearts must follow from the state alone.
        bob.Own!.Emote = "pose-kiss";
        bob.Own.Costume = "costume-enter";
        Enter(multiplay: true, Invitation);
        var hearts = CopyOf("Bob")!.Owner.FindChild(PlayerCostume.ObjectName)!;
        Until(() => hearts.IsActive);
        bob.Own.Emote = null;
        bob.Own.Costume = "Plain";
        Until(() => !hearts.IsActive);

        // The kiss has come back, but has not yet asked for its hearts.
        var emotes = Player.Owner.GetComponent<EmotionController>()!;
        var seenByBob = bob.PuppetOf("Hinata")!;
        emotes.PlayLayerAnimation("pose-kiss", 0, AnimationLayers.Emote.index, useFadeLayer: true);
        emotes.PlayEmote("pose-cat", AnimationLayers.Emote, 0);
        // Lets the animator take in both requests without any time passing.
        emotes.Animator.Update(0);
        Until(() => seenByBob.Calls.Contains("play costume-exit 0.25 3 False") && seenByBob.Costume == "Plain");
    }

    [Fact]
    public void A_member_whose_capsule_rests_on_the_edge_of_a_step_is_seen_standing_on_the_ground()
    {
        var bob = Join("Bob");
        Enter(multiplay: true, Invitation);
        // The step begins at X 1.05 and is 0.15 high. With its centre at X 1 the capsule touches
        // the edge, yet its middle is over the ground, so Bob must see height 0 while the player
        // itself stays between 0.1 and 0.15.
        Solids.Box(new Vector3(1.05f, 0, -1), new Vector3(2, 0.15f, 1));
        Player.Position = new Vector3(1, 0.145f, 0);

        Until(() => bob.PuppetOf("Hinata")?.Transform.Position is { X: > 0.99f, Y: < 0.005f });
        Assert.InRange(Player.Position.Y, 0.1f, 0.15f);
    }

    [Fact]
    public void A_hostile_member_gets_one_player_one_download_at_a_time_and_one_warning()
    {
        Furnish = setting => AddChair(setting);
        Enter(multiplay: true, Invitation);
        Until(() => OwnLicense is not null);
        var eve = Join("Eve");
        var own = eve.Own!;
        // Eve now owns two objects, but the count of children below allows for the player and one
        // copy.
        eve.Spawn().License = "second";
        own.View!.CallBuffered("UseInteractionRpc", "WorldSetting");
        own.View.CallBuffered("ReleaseInteractionRpc", "Nowhere");
        own.Type = 7;
        own.Emote = "nothing";
        // As parts of a path these ids would lead to another address instead of naming a licence.
        foreach (var id in (string[])["", ".", ".."])
            Stream(id);

        Assert.Equal(1, LicensesOfOthers());
        Assert.Equal(2, Player.Owner.Parent!.Children.Count);

        var held = new TaskCompletionSource();
        App.Services.Faults.Hold("/api/download_licenses/a", held.Task);
        Stream("a");
        Until(() => LicensesOfOthers() == 2);
        // While "a" is held, further ids must not start requests of their own, so the count stays
        // at 2.
        Stream("b");
        Stream("c");
        Assert.Equal(2, LicensesOfOthers());

        // The licence can be looked up but its model breaks off after 5000 bytes, which makes the
        // loading itself fail.
        App.Services.Faults.Answer($"/api/download_licenses/{OwnLicense}/download", 200, Vrm[..5000]);
        own.License = OwnLicense;
        var failures = 0;
        CopyOf("Eve")!.OnModelLoadError.AddListener(_ => failures++);
        held.SetResult();
        Until(() => failures == 2);
        // Two loads failed but one line tells of it. Eve came after the world had entered, so her
        // arrival is reported too, unlike Bob's in the tests where he was there first.
        Assert.Equal(["2 in the room", "no model: Failed to load other characters."], Events);
        Assert.Equal("Placeholder", CopyOf("Eve")!.VRMObject!.Name);
        Assert.True(Controller.CurrentInteraction!.IsValid);

        // The player's own is looked up for whoever comes.
        int LicensesOfOthers() => Requests("/api/download_licenses/") - Requests($"/api/download_licenses/{OwnLicense}");

        // The pose goes with the licence, so its arrival shows that the licence has been read.
        void Stream(string id)
        {
            own.License = id;
            own.Transform.Position += Vector3.UnitX;
            Until(() => CopyOf("Eve")?.Transform.Position == own.Transform.Position);
        }
    }

    [Fact]
    public void A_model_that_asks_much_is_shown_to_its_owner_and_refused_from_another_member()
    {
        var heavy = RawGlb.Parse(Vrm);
        // Fifty more nodes draw the same mesh again, so the work of showing the model grows while
        // the file hardly does.
        for (var i = 0; i < 50; i++)
            heavy["nodes"].AsArray().Add(JsonNode.Parse("""{"mesh": 0}"""));

        GetVrm = (give, _) => give(heavy.ToBytes());
        var bob = Join("Bob");
        Enter(multiplay: true, Invitation);
        Until(() => OwnLicense is not null);
        World.ReplaceModel(Character.SelectedModel!.kelvoHubId!);
        WaitFor("load");

        // Bob wears the licence of the model that has just loaded for its owner, so the refusal
        // depends on whose model it is.
        bob.Own!.License = OwnLicense;
        Until(() => Events.Count > 1);
        Assert.Equal(["load", "no model: Failed to load other characters."], Events);
        Assert.Equal("Placeholder", CopyOf("Bob")!.VRMObject!.Name);
    }

    [Fact]
    public void The_pool_makes_only_what_was_registered_once()
    {
        var pool = new RegisteredTemplatePool(Animations);
        // The pool goes by the object's name, so a second object called "Player" is refused
        // although it is another instance.
        pool.Register(new SceneObject("Player"));
        Assert.Throws<ArgumentException>(() => pool.Register(new SceneObject("Player")));
        var refusal = Assert.Throws<InvalidOperationException>(() => pool.Instantiate("Bomb", default, Quaternion.Identity));
        Assert.Equal("Bomb not registered.", refusal.Message);
    }
}
