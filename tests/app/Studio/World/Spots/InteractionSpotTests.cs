/*
 * Puts players on usable spots such as chairs, swings and a photo booth, and checks pose, place,
 * camera and whether the spot is offered again. Things are built first, then Enter or
 * EnterWithChair swaps them for loaded copies, so later steps look objects up by name. The local
 * player acts through Use and Controller, while other members take and free a spot through the Rpc
 * methods. Sitting changes shared state (player, camera, trigger), so many tests end by checking
 * that this state was put back, or kept for an avatar left behind.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Physics;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Tests;

public sealed class InteractionSpotTests : SpotTest
{
    /// <summary>
    /// At z 4.7 the seat is still inside the chair's trigger, which reaches from z 3 to 5.
    /// </summary>
    private static readonly Vector3 Seat = There + new Vector3(0, 0, 0.7f);
    private static readonly Vector3 Lens = new(5, 3, 9);
    /// <summary>
    /// Eight metres along x is well clear of a volume at There, which reaches one metre to each
    /// side.
    /// </summary>
    private static readonly Vector3 Aside = new(8, 0, 0);

    /// <summary>
    /// Looked up on each use, because the spot built before Enter is destroyed and a loaded copy
    /// takes its place.
    /// </summary>
    private InteractionSpot Chair => Find<InteractionSpot>("Chair");

    [Fact]
    public void A_chair_seats_the_player_inside_a_solid_until_a_step_takes_them_back_out()
    {
        EnterWithChair();
        // Measured before sitting, so the later bounds are shares of this avatar's own height and
        // not fixed metres.
        var standing = BoneOf(Player, HumanBone.Hips).Position.Y;

        Use("Chair");
        Run(1);

        AssertNear(Seat, Player.Transform.Position, 0.001f);
        Assert.InRange(BoneOf(Player, HumanBone.Hips).Position.Y, 0.3f * standing, 0.8f * standing);
        // The seat is turned half round and faces -Z, so knees that point the right way have a
        // smaller z than the seat.
        Assert.True(BoneOf(Player, HumanBone.LeftLowerLeg).Position.Z < Seat.Z - 0.1f, "The knees should face as the seat does.");
        AssertNear(Lens, CameraPosition, 0.001f);
        Assert.False(Chair.IsValid);

        // A move of zero length is enough to end the sitting, so the player should come back to
        // There and not to a place further on.
        Controller.Move(Vector3.Zero);
        Run(1);

        AssertNear(There, Player.Transform.Position, 0.02f);

        // An idle motion lifts the hips by some centimetres.
        Assert.InRange(BoneOf(Player, HumanBone.Hips).Position.Y, 0.9f * standing, 1.1f * standing);
        AssertStandsFree();
        Assert.True(Chair.IsValid);
    }

    [Fact]
    public void A_photo_spot_outlasts_a_jump_and_no_other_spot_is_offered_until_it_ends()
    {
        Volume("Booth", There, new InteractionSpot { playerState = PlayerState.PhotoSpot });
        Volume("Other", Aside, new InteractionSpot());
        Enter();
        var booth = Use("Booth");

        Controller.Jump(false);
        // The player now stands in the volume of Other, yet the booth has to remain the current
        // interaction.
        GoTo(Aside);
        Assert.Equal(PlayerState.PhotoSpot, Player.PlayerState);
        Assert.Same(booth, Controller.CurrentInteraction);

        booth.CancelInteraction();
        // The player was already inside Other when the booth ended, so it goes out and in again to
        // make a fresh entry.
        GoTo(Vector3.Zero);
        GoTo(Aside);
        Assert.Equal(PlayerState.Normal, Player.PlayerState);
        Assert.Equal("Other", Controller.CurrentInteraction!.Name);
    }

    [Theory]
    [InlineData(false, "sit")]
    [InlineData(true, "None")]
    public void An_emote_that_ends_leads_back_to_that_of_the_spot_and_one_that_a_jump_cancels_does_not(
        bool isCancelled, string next)
    {
        Volume("Booth", There, new InteractionSpot { playerState = PlayerState.PhotoSpot }, Sitting());
        Enter();
        Use("Booth");
        Player.Owner.GetComponent<EmotionController>()!.PlayEmote("yes", AnimationLayers.Emote, 0.25f);
        // Half a second outlasts the fade of 0.25 s, so the emote is surely the current state
        // before the case splits.
        Run(0.5f);
        Assert.Equal("yes", PlayingEmote);

        if (isCancelled)
            Controller.Jump(false);

        // Long enough for the emote to end by itself in the first case, where the spot's "sit"
        // must follow; after a jump nothing may follow.
        Run(5);
        Assert.Equal(next, PlayingEmote);
    }

    [Fact]
    public void Whoever_poses_on_a_seat_does_so_sitting_on_every_client()
    {
        Volume("Chair", There, new InteractionSpot { playerState = PlayerState.Chair }, Sitting(), new SeatedAction());
        Enter();
        var member = Member(Aside);
        // With the same animator controller, both figures have the same states for the emotes
        // played below.
        member.PlayerAnimator.Animator.Controller = Player.PlayerAnimator.Animator.Controller;
        PlayerCore[] players = [Player, member];
        Use("Chair");
        // The member stands at Aside, outside the trigger, and is seated by this call alone.
        Chair.UseInteractionRpc(member.Owner);
        Pose();
        // A thigh that hangs straight down gives 0 degrees and a level one 90, so this range means
        // sitting and the later 0 to 20 means standing.
        Assert.All(players, player => Assert.InRange(Thigh(player), 60, 100));

        Controller.Move(Vector3.Zero);
        Chair.ReleaseInteractionRpc(member.Owner);
        Pose();
        Assert.All(players, player => Assert.InRange(Thigh(player), 0, 20));

        // Starts the pose on both players before time runs, then waits past the fade so that the
        // angles are read from the settled pose.
        void Pose()
        {
            foreach (var player in players)
                player.Owner.GetComponent<EmotionController>()!.PlayEmote("pose-hips", AnimationLayers.Emote, 0.25f);

            Run(1);
        }

        // The angle to a standing one's.
        static float Thigh(PlayerCore player) => MathUtil.Angle(
            BoneOf(player, HumanBone.LeftLowerLeg).Position - BoneOf(player, HumanBone.LeftUpperLeg).Position, -Vector3.UnitY);
    }

    /// <summary>
    /// Runs with the carrying action off and on. Both cases share one range, whose lower bound of
    /// 0.54 fails an avatar that sinks by what its legs lack.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Short_legs_hang_from_a_seat_and_do_not_sink_into_it(bool isSwing)
    {
        Volume(
            "Chair", There, new InteractionSpot { playerState = PlayerState.Chair }, Sitting(), new SeatedAction(),
            new CarryAction { Seat = Thing("Seat", There).Transform, Enabled = isSwing });
        Enter();

        Use("Chair");

        // Legs of the usual length bring the hips to 0.56 m, and these to 0.52 m.
        Assert.InRange(BoneOf(Player, HumanBone.Hips).Position.Y, 0.54f, 0.57f);
    }

    [Fact]
    public void Changing_the_avatar_on_a_chair_ends_the_sitting_with_its_camera_once_the_next_has_come()
    {
        EnterWithChair();
        string? lastEmote = null;
        // Reads the emote at the moment the old model goes, which proves that the sitting lasted
        // through the loading of the next one.
        Player.OnModelDestroyed.AddListener(_ => lastEmote = PlayingEmote);
        Use("Chair");

        ReplaceAvatar(CharacterType.Male);

        // The controller's name shows that the new type was applied and that the check is not made
        // on the old avatar.
        Assert.Equal(("sit", "MalePlayer"), (lastEmote, Player.PlayerAnimator.Animator.Controller!.Name));
        AssertStandsFree();
        AssertNear(There, Player.Transform.Position, 0.02f);
        Assert.True(Chair.IsValid);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void An_avatar_left_on_a_chair_keeps_it_and_gets_its_camera_back_on_the_return(bool isReplacedMeanwhile)
    {
        EnterWithChair();
        // The tuple is filled from left to right, so the sitter is read before PlaceAvatar changes
        // anything.
        var (sitter, other) = (Controller.CurrentVRM!, PlaceAvatar(Aside));
        Use("Chair");
        Player.Owner.GetComponent<EmotionController>()!.PlayEmote("yes", AnimationLayers.Emote, 0.25f);
        Run(0.5f);

        // True only while a replacement is awaited; without one the wait below ends at once.
        var isDue = isReplacedMeanwhile;
        Player.OnModelInitialized.AddListener(model => (sitter, isDue) = (model, false));
        // The loading is only begun here, so the new model arrives after the player has switched
        // to the other avatar.
        if (isReplacedMeanwhile)
            BeginReplacing();

        Controller.SelectModel(other);
        Host.StandStillUntil(() => !isDue);
        // This moves the avatar now in control, and must not make the one left on the chair stand
        // up.
        Controller.Move(Vector3.Zero);
        Run(5);
        // PlayingEmote would read the player's present avatar, so the sitter's own animator is
        // asked. Its "yes" has ended by now and must have led back to "sit".
        Assert.Equal("sit", sitter.GetComponent<Animator>()!.GetState(AnimationLayers.Emote.index).Name);

        // Moves the camera off its place, so the last check passes only if the return puts it back
        // at Lens and does not merely show it.
        Find("Lens").Transform.Position += Vector3.One;
        GoTo(There);
        AssertStandsFree();
        // The player is inside the trigger with another avatar, but the one left behind still
        // holds the chair.
        Assert.False(Chair.IsValid);

        Controller.SelectModel(sitter);
        Run(3);
        Assert.Equal(PlayerState.Chair, Player.PlayerState);
        AssertNear(Seat, Player.Transform.Position, 0.01f);
        AssertNear(Lens, CameraPosition, 0.001f);
    }

    [Fact]
    public void An_avatar_left_on_a_swing_goes_on_swinging_and_its_player_does_not()
    {
        Volume(
            "Swing", There, new InteractionSpot { playerState = PlayerState.Chair }, Sitting(), new SeatedAction(),
            new CarryAction { Seat = Thing("Seat", There).Transform });
        Enter();
        var seat = Find("Seat").Transform;
        var (sitter, other) = (Controller.CurrentVRM!, PlaceAvatar(Aside));
        Use("Swing");
        // The offset is taken once the sitter is in place, so the check holds wherever on the seat
        // the action puts it.
        var overSeat = sitter.Transform.Position - seat.Position;

        Controller.SelectModel(other);
        // The seat moves after the switch: the sitter has to follow it, while the player stays at
        // Aside with the other avatar.
        seat.Position += Vector3.One;
        Run(0.1f);

        AssertNear(seat.Position + overSeat, sitter.Transform.Position, 0.001f);
        AssertNear(Aside, Player.Transform.Position, 0.02f);
    }

    [Fact]
    public void Deleting_an_avatar_left_on_a_chair_frees_the_chair_without_fetching_the_player()
    {
        EnterWithChair();
        var (sitter, other) = (Controller.CurrentVRM!, PlaceAvatar(Aside));
        Use("Chair");
        Find("Lens").Transform.Position += Vector3.One;
        Controller.SelectModel(other);

        Controller.DeleteModel(sitter);
        Run(0.1f);

        // Had the deletion ended the sitting through the player, the player would have been
        // brought to the chair.
        AssertNear(Aside, Player.Transform.Position, 0.02f);
        // Use asserts that the spot is offered, so this call is also the check that the chair is
        // free.
        Use("Chair");
        AssertNear(Lens, CameraPosition, 0.001f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_spot_that_a_member_has_taken_is_freed_when_they_go_and_by_nobody_else(bool isShownAtFirst)
    {
        EnterWithChair();
        var (member, stranger) = (Member(Aside), Member(-Aside));
        GoTo(There);

        // In the second case the call arrives while the chair is inactive, and the claim must
        // still count once it is shown.
        Chair.Owner.IsActive = isShownAtFirst;
        Chair.UseInteractionRpc(member.Owner);
        Chair.Owner.IsActive = true;
        // A release by someone who does not hold the spot has to be ignored.
        Chair.ReleaseInteractionRpc(stranger.Owner);
        Run(0.1f);
        Assert.False(Chair.IsValid);

        // The member goes without a release, so the spot must notice the loss of its holder by
        // itself.
        member.Owner.Destroy();
        Run(0.1f);
        Assert.True(Chair.IsValid);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Two_who_take_a_spot_at_once_keep_it_until_both_have_left(int firstToLeave)
    {
        var thing = Thing("Thing").AddComponent(new ParentConstraint { Weight = 0 });
        var seat = Thing("Seat", Seat).Transform;
        Volume(
            "Chair", There, new InteractionSpot(), new CarryAction { Seat = seat },
            new ParentConstraintAction { Constraint = thing, DestBone = HumanBone.Head });
        Enter();
        PlayerCore[] members = [Member(Aside), Member(-Aside)];
        // With 0 leaving first, member 1 stays, and the other way round; the order of arrival must
        // not decide who keeps the spot.
        var stays = members[1 - firstToLeave];
        Array.ForEach(members, member => Chair.UseInteractionRpc(member.Owner));

        Chair.ReleaseInteractionRpc(members[firstToLeave].Owner);
        members[firstToLeave].Transform.Position = Aside;
        // Moved after the first has left, so only a member who is still carried can end up at
        // -There.
        Find("Seat").Transform.Position = -There;
        GoTo(There);

        Assert.False(Chair.IsValid);
        AssertNear(-There, stays.Transform.Position, 0.001f);
        // The constrained thing must follow the head of the one who stays, even if the other was
        // the last to take the spot.
        AssertNear(BoneOf(stays, HumanBone.Head).Position, Find("Thing").Transform.Position, 0.05f);

        stays.Owner.Destroy();
        Run(0.1f);
        Assert.True(Chair.IsValid);
    }

    [Fact]
    public void A_chair_that_is_left_before_its_trigger_has_gone_is_offered_again()
    {
        EnterWithChair();
        // Use is avoided here because it runs half a second after the start, and this test needs
        // the leaving to come in the same frame.
        GoTo(There);
        // Starts as true because GoTo has already raised the entry before the listeners are added.
        var isOffered = true;
        Controller.WorldEvents.OnEnterInteractionEvent.AddListener(Show);
        Controller.WorldEvents.OnExitInteractionEvent.AddListener(Show);

        // The button is pressed with a walking key still held.
        Chair.ExecuteInteraction();
        Controller.Move(Vector3.Zero);
        Run(0.2f);

        Assert.True(isOffered);

        // The last event decides the value, as it would for a button; a null spot fails the
        // pattern and counts as not offered.
        void Show(InteractionSpot spot) => isOffered = spot is { IsValid: true, isExecuting: false };
    }

    [Fact]
    public void The_camera_of_a_seat_goes_with_a_player_that_is_destroyed_on_it()
    {
        EnterWithChair();
        Use("Chair");

        Player.Owner.Destroy();
        Run(0.1f);

        Assert.False(Find("Lens").IsActive);
        Assert.False(Chair.isExecuting);
        // This is the centre that Volume gave the trigger, so whatever sitting does to it must
        // have been undone.
        Assert.Equal(Vector3.UnitY, Find<BoxCollider>("Chair").Center);
    }

    [Fact]
    public void A_seat_is_not_taken_by_a_player_whose_avatar_is_still_to_come()
    {
        EnterWithChair();
        Player.PlayerVrmReplacer.UnloadModel();
        GoTo(There);
        // Called directly, since Use would also assert that the spot is offered, which is not the
        // question here.
        Chair.ExecuteInteraction();
        Assert.Equal((false, PlayerState.Normal), (Chair.isExecuting, Player.PlayerState));

        ReplaceAvatar();
        // Shows that the refused attempt left nothing behind that blocks the chair.
        Use("Chair");
    }

    [Fact]
    public void Other_members_and_placed_avatars_set_off_no_spot()
    {
        EnterWithChair();

        // Both figures stand inside the trigger while the player stays at the origin, outside it.
        Member(There);
        PlaceAvatar(There);
        Run(0.1f);

        Assert.Null(Controller.CurrentInteraction);
    }

    [Fact]
    public void A_badly_set_spot_is_named_in_the_log_and_its_other_actions_work()
    {
        Volume("Stool", There, new InteractionSpot(), new TransformAction(), new LightAction(), Sitting());
        Enter();
        // The errors come from loading, before anyone uses the spot, and each of the three carries
        // its name in quotes.
        Assert.Equal(3, Host.Errors.Count(error => error.Text.Contains("\"Stool\"")));
        // Dispose fails a test that leaves errors in the log, so the expected ones are cleared
        // once counted.
        Host.ClearLog();

        Use("Stool");

        Assert.Equal("sit", PlayingEmote);
    }

    /// <summary>
    /// Makes a new action per call, so that each spot gets a component of its own.
    /// </summary>
    private static EmoteAction Sitting() => new() { ExcuteClipName = "sit" };

    /// <summary>
    /// Builds the full chair: pose, place and camera. The seat's box reaches from 5 mm below its
    /// origin to 0.445 m above it (0.22 ± 0.225), so a seated player is inside it.
    /// </summary>
    private void EnterWithChair()
    {
        var seat = Thing("Seat", Seat, new BoxCollider { Center = new(0, 0.22f, 0), Size = new(0.45f) }).Transform;
        seat.LocalEulerAngles = new Vector3(0, 180, 0);
        Volume(
            "Chair", There, new InteractionSpot { playerState = PlayerState.Chair }, Sitting(),
            new TransformAction { TargetTransform = seat, Pivot = TransformAction.PositionPivot.BoundsBottom },
            new VirtualCameraAction { VirtualCamera = Thing("Lens", Lens).AddComponent(new VirtualCamera { Priority = 0 }) });
        Enter();
    }

    /// <summary>
    /// Waits first, so callers can assert right after the act that ends the sitting. The capsule
    /// must be solid again, or the player would pass through things.
    /// </summary>
    private void AssertStandsFree()
    {
        Run(3);
        Assert.Equal(PlayerState.Normal, Player.PlayerState);
        Assert.False(Player.Owner.GetComponent<CapsuleCollider>()!.IsTrigger);
        Assert.True(Vector3.Distance(Lens, CameraPosition) > 1, "The seat's camera is still shown.");
    }
}
