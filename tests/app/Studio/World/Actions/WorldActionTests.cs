/*
 * Runs the actions that a spot can carry out and checks their effect on the scene and on the
 * player, both while the spot is in use and after it is cancelled. Each test places its things
 * first, enters the world, and then works the spot through Use, ExecuteInteraction or
 * CancelInteraction. EnterWith covers the common case of one chair-like spot with all actions on
 * it, while tests that need a repeatable spot set up their own volume.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Tests;

public sealed class WorldActionTests : SpotTest
{
    /// <summary>
    /// This is no remainder: with three entries, 7 gives 0 and not 1, and -5 gives 2 and not 1.
    /// However far an index is out, it lands on the opposite end.
    /// </summary>
    [Theory]
    [InlineData(2, 2)]
    [InlineData(3, 0)]
    [InlineData(7, 0)]
    [InlineData(-1, 2)]
    [InlineData(-5, 2)]
    public void An_index_beyond_either_end_goes_to_the_other(int index, int expected) =>
        Assert.Equal(expected, Studio.World.WorldActions.Util.LoopArrayIndex(index, ["a", "b", "c"]));

    [Fact]
    public void Objects_are_switched_while_a_spot_runs_and_a_row_goes_on_where_it_was_cancelled()
    {
        EnterWith(
            new ActivaterAction { ActivateObjects = [Thing("S")] }, new DisableAction { DisableObjects = [Thing("H")] },
            new ActivateInOrderAction { ActivateObjects = [Thing("A"), Thing("B"), Thing("C"), null] });
        Assert.Equal("H", Shown());

        var spot = Use("Spot");
        Assert.Equal("SA", Shown());

        Action use = spot.ExecuteInteraction, cancel = spot.CancelInteraction;
        // The row stands at A. Use shows B, cancel hides the row and brings H back, and the next
        // use goes on with C instead of starting over. The null entry takes a turn of its own in
        // which none of the row is shown, then A returns.
        Assert.Equal(["SB", "H", "SC", "S", "SA"], new[] { use, cancel, use, use, use }.Select(step =>
        {
            step();
            return Shown();
        }));

        // Lists the active things in the fixed order of these letters, so "SA" means that H, B and
        // C are off.
        string Shown() => string.Concat("SHABC".Where(name => Find($"{name}").IsActive));
    }

    [Fact]
    public void A_button_steps_through_looks_for_good_and_is_never_taken()
    {
        // The neighbour and the canvas use the same material object. The neighbour must still have
        // no picture at the end, so the action may not write into what they share.
        var shared = new RenderMaterial("Kelvo/Unlit");
        Thing("Neighbour", default, new MeshRenderer { Material = shared });
        Volume(
            "Button", There, new RepeatableInteractionSpot { playerState = PlayerState.Chair },
            new EnvironmentColorAction { Colors = [Color.White, Color.Black] },
            new LightAction
            {
                Light = Thing("Lamp").AddComponent<Light>(), Params = [new(2, Color.Black), new(3, Color.Clear)],
            },
            new MaterialAction
            {
                Renderer = Thing("Canvas").AddComponent(new MeshRenderer { Material = shared }),
                Params = [new(new Texture2D(1, 1) { Name = "Sea" }), new(new Texture2D(1, 1) { Name = "Hills" })],
            });
        Enter();
        var lamp = Find<Light>("Lamp");
        var (first, second) = ((Color.White, 2f, Color.Black, "Sea"), (Color.Black, 3f, Color.Clear, "Hills"));

        foreach (var look in new[] { first, second, first })
        {
            // Looks are compared after the cancel, which must not take them back. The third use
            // wraps round to the first look.
            Use("Button").CancelInteraction();
            Assert.Equal(look, (Light.Ambient, lamp.Intensity, lamp.Color, PictureOf("Canvas")!));
        }

        Assert.Null(PictureOf("Neighbour"));
        // The spot names the chair state, yet a repeatable spot leaves the player free.
        Assert.Equal(PlayerState.Normal, Player.PlayerState);

        string? PictureOf(string name) => Find<MeshRenderer>(name).Material!.GetTexture("_MainTex")?.Name;
    }

    [Fact]
    public void Emotes_are_played_in_their_order_or_by_chance()
    {
        AnimationClip[] clips = [PlayerClips.Named("pose-cat"), PlayerClips.Named("sit")];
        Volume("InOrder", There, new RepeatableInteractionSpot(), new EmoteInOrderAction { Animations = clips });
        Volume("ByChance", -There, new RepeatableInteractionSpot(), new EmoteRandomAction { Animations = clips });
        Enter();

        Assert.Equal(["pose-cat", "sit", "pose-cat"], Played("InOrder", times: 3));
        // With even chances, 40 draws miss one of the two clips about twice in a million million
        // runs. The names are sorted because either may come first.
        Assert.Equal(["pose-cat", "sit"], Played("ByChance", times: 40).Distinct().Order());

        IEnumerable<string> Played(string spot, int times) => Enumerable.Range(0, times).Select(_ =>
        {
            Use(spot);
            return PlayingEmote;
        });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_hangs_below_a_scaled_target_and_returns_only_if_asked(bool restores)
    {
        var hook = Thing("Hook", new(3, 9, 3)).Transform;
        hook.LocalScale = new Vector3(2);
        EnterWith(new TransformAction { TargetTransform = hook, RestoreTransform = restores });
        // Reckoned after entering, when the player exists. A capsule 1.5 high would hang at 9 - 4
        // * 1.5 = 3.
        var hanging = new Vector3(3, 9 - 2 * 2 * Player.Owner.GetComponent<CapsuleCollider>()!.Height, 3);

        var spot = Use("Spot");
        AssertNear(hanging, Player.Transform.Position, 0.01f);

        spot.CancelInteraction();
        // Without restoring, the player keeps both the place and the hook's scale of 2. With it,
        // both return to what they were before the use.
        AssertNear(restores ? There : hanging, Player.Transform.Position, 0.01f);
        Assert.Equal(new Vector3(restores ? 1 : 2), Player.Transform.LocalScale);
    }

    [Fact]
    public void A_spot_can_keep_the_players_head_from_turning_to_a_neighbour()
    {
        // The neighbour stands towards positive X, so a head that turns to it gains in Forward.X.
        // That is the value measured below, first with the weight at zero and then after the
        // cancel.
        Thing("Neighbour", There + new Vector3(1.5f, 1.4f, 1), new SphereCollider { IsTrigger = true }).Tag = StageTags.Npc;
        EnterWith(new LookAtAction { LookAtValue = new() { headWeight = 0 } });

        var spot = Use("Spot");
        Run(2);
        var kept = BoneOf(Player, HumanBone.Head).Forward.X;
        spot.CancelInteraction();
        Run(0.2f);

        Assert.True(BoneOf(Player, HumanBone.Head).Forward.X > kept + 0.3f, $"The head stays at {kept}.");
    }

    [Fact]
    public void A_use_starts_an_animator_and_a_timeline_and_its_end_stops_both()
    {
        var states = """{ "layers": [{ "states": [{ "name": "Rest" }, { "name": "Open" }, { "name": "Shut" }] }] }""";
        var door = Thing("Door").AddComponent(new Animator { Controller = AnimatorController.Parse("Door", states) });
        var show = Thing("Show");
        TimelineTrack track = new() { Kind = TrackKind.Activation, Binding = show, Clips = [new() { Duration = 1 }] };
        // The director sits on the object that its own first track switches. After two seconds
        // that track's clip is over, while the nine-second clip keeps the timeline running.
        var director = show.AddComponent(new TimelineDirector { Tracks = [track, new() { Clips = [new() { Duration = 9 }] }] });
        EnterWith(
            new AnimatorAction { TargetAnimator = door, ExcuteClipName = "Open", CancelClipName = "Shut" },
            new TimeLineAction { Director = director });

        // The first round cancels long after the start, the second at once. Coming second, it also
        // shows that both can be started again after a stop.
        foreach (var seconds in (float[])[2, 0])
        {
            var spot = Use("Spot");
            Assert.Equal(("Open", true), States());
            Run(seconds);
            spot.CancelInteraction();
            Run(0.1f);
            Assert.Equal(("Shut", false), States());
        }

        (string, bool) States() => (Find<Animator>("Door").GetState().Name, Find<TimelineDirector>("Show").IsPlaying);
    }

    [Fact]
    public void A_thing_is_in_the_hand_of_whoever_uses_its_spot_also_once_their_own_model_has_come()
    {
        var stand = new Vector3(-3, 1, 3);
        // With a weight of 0 the guitar rests on its stand until a use gives it to a hand.
        var grip = Thing("Guitar", stand).AddComponent(new ParentConstraint { Weight = 0 });
        EnterWith(new ParentConstraintAction { Constraint = grip, DestBone = HumanBone.RightHand });
        var guitar = Find("Guitar").Transform;

        var spot = Use("Spot");
        AssertNear(BoneOf(Player, HumanBone.RightHand).Position, guitar.Position, 0.001f);
        spot.CancelInteraction();
        Host.Step();
        AssertNear(stand, guitar.Position);

        var member = Member(-There);
        spot.UseInteractionRpc(member.Owner);
        // The use began before the member's model was exchanged, so the guitar has to move on to
        // the hand of the new one.
        Redress(member);
        AssertNear(BoneOf(member, HumanBone.RightHand).Position, guitar.Position, 0.001f);

        // The member goes without cancelling, and the guitar must return to its stand all the
        // same.
        member.Owner.Destroy();
        Run(0.1f);
        AssertNear(stand, guitar.Position);
    }

    /// <summary>
    /// The actions share one volume with the spot, so a single use or cancel reaches all of them.
    /// </summary>
    private void EnterWith(params Component[] actions)
    {
        Volume("Spot", There, [new InteractionSpot { playerState = PlayerState.Chair }, .. actions]);
        Enter();
    }
}
