/*
 * Drives a player over boxes and a floor in simulated time and checks the outcome: distance
 * covered, animator state, bone and vertex positions. A test usually loads a model with Wear, sets
 * inputs on Controller, lets time pass with Run or Sample, and then compares. Inputs stay as set
 * until a test changes them, so one test can pass through several phases whose order matters.
 * Sample differs from Run in that it reads a value after each step, which catches what a look at
 * the end would miss. Sixty of these steps count as one second.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class MovementTests : PlayerTest
{
    private static readonly Vector3 Side = new(3.6f, 1.2f, 0.8f);

    private Vector3 Velocity => Controller.Movement!.Velocity;

    /// <summary>
    /// The first second lets the player get up to speed, so the distance covered in the next one is
    /// its speed per second. Forward is that speed as a share of 5, capped at 1: walking at 2.5
    /// gives 0.5, and running at 15 still gives 1.
    /// </summary>
    [Theory]
    [InlineData(false, 1, 5)]
    [InlineData(true, 1, 2.5f)]
    [InlineData(false, 3, 15)]
    public void The_player_reaches_its_speed_and_faces_its_way(bool walksOnly, float factor, float speed)
    {
        Wear();
        Controller.WalkOnly = walksOnly;
        Controller.globalSpeed = factor;
        Controller.MoveDirection = Vector3.UnitX;
        Run(1);
        var start = Position;
        Run(1);

        Assert.Equal(speed, Position.X - start.X, 0.02f);
        Assert.Equal(1, Player.Transform.Forward.X, 0.001f);
        Assert.Equal(MathF.Min(speed / 5, 1), Animator.GetFloat("Forward"), 0.001f);
    }

    /// <summary>
    /// Slip is the speed of the planted toes divided by that of the body. Zero means that the foot
    /// rests on its spot while the body passes over it; the limit lets it drift by 8 percent either
    /// way.
    /// </summary>
    [Theory]
    [InlineData(Girl)]
    [InlineData(Boy)]
    public void The_foot_on_the_ground_holds_it_at_every_speed_and_size(string model)
    {
        Wear(model);
        (float Stick, float Size, float Factor)[] cases =
        [
            (0.1f, 1, 1), (0.2f, 1, 1), (0.35f, 1, 1), (0.5f, 1, 1), (0.75f, 1, 1), (1, 1, 1), (1, 0.4f, 0.4f), (1, 1, 1.5f),
        ];
        var slips = Array.ConvertAll(cases, each =>
        {
            // The cases share one world, so each starts again from the same spot. The fastest
            // covers about 7.5 * 4.75 = 36 metres, in one second of Run and 900 steps of 1/240
            // second, and so ends short of the origin.
            Player.Transform.Position = new Vector3(0, 0.01f, -40);
            Player.Transform.LocalScale = new Vector3(each.Size);
            Controller.globalSpeed = each.Factor;
            Controller.MoveDirection = Vector3.UnitZ * each.Stick;
            Run(1);
            var slip = SpeedOfPlantedToes(each.Size) / Velocity.Z;
            if (each is { Size: 1, Factor: 1, Stick: 0.2f or 0.5f or 1 })
                Film($"{Path.GetFileNameWithoutExtension(model)}-{Velocity.Z:0.0}", 8, () => Host.Step(5), Side);

            return slip;
        });

        Assert.All(slips, slip => Assert.InRange(slip, -0.08f, 0.08f));
    }

    [Theory]
    [InlineData(Girl)]
    [InlineData(Boy)]
    public void A_standing_player_has_its_soles_on_the_ground_blinks_and_does_not_keep_still(string model)
    {
        var worn = Wear(model);
        var blink = 0f;
        var hands = new List<Vector3>();
        for (var frame = 0; frame < 15 * 60; frame++)
        {
            Host.Step();
            // A blink is over quickly, so the highest weight of the 15 seconds is kept instead of
            // the last one.
            blink = MathF.Max(blink, worn.GetComponent<ExpressionSet>()!.GetWeight("blink"));
            hands.Add(Bone(HumanBone.RightHand));
        }

        // Measures the skin as posed, not the bones, so the lowest vertex is the sole itself. It
        // may sink 12 millimetres into the floor or hover 6 above it.
        var lowest = worn.GetComponentsInTree<SkinnedRenderer>().SelectMany(skin => skin.PosedVertices()).Min(vertex => vertex.Y);
        Assert.InRange(lowest, -0.012f, 0.006f);
        Assert.True(blink > 0.9f);
        Assert.True(hands.Max(hand => Vector3.Distance(hand, hands[0])) > 0.02f);
        Assert.StartsWith("idle-", Emotes.NextClipName);
    }

    [Fact]
    public void Hair_swings_behind_the_head_of_a_runner()
    {
        // Takes the lowest bone of the spring chains that hang from the head, which leaves out
        // springs elsewhere on the body.
        var tip = Wear(Girl).GetComponentsInTree<SpringBone>().SelectMany(spring => spring.RootBones)
            .Where(bone => bone!.IsWithin(Animator.GetBone(HumanBone.Head)!))
            .SelectMany(bone => bone!.SelfAndDescendants()).MinBy(bone => bone.Transform.Position.Y)!;
        Controller.MoveDirection = Vector3.UnitZ;
        Run(1);
        // In the head's own space the run itself cancels out and only the swing remains. It has to
        // exceed 2 centimetres, yet stay within half a metre.
        var places = Sample(1, () => Animator.GetBone(HumanBone.Head)!.Transform.InverseTransformPoint(tip.Transform.Position));

        Assert.InRange(places.Max(place => Vector3.Distance(place, places[0])), 0.02f, 0.5f);
    }

    [Theory]
    [InlineData(0.16f, 0.3f, 1)]
    [InlineData(0.16f, 0.3f, 0.3f)]
    [InlineData(0.25f, 0.5f, 0.6f)]
    public void Stairs_are_taken_up_and_down_without_catching_or_jolting(float rise, float tread, float stick)
    {
        Wear();
        // Each box is higher and shorter than the one before, so together they form stairs up and
        // down again. With a tread of 0.3 the first spans Z 2 to 8.8 and the eighth 4.1 to 6.7.
        for (var step = 0; step < 8; step++)
            Solids.Box(new Vector3(-2, 0, 2 + step * tread), new Vector3(2, (step + 1) * rise, 4 + (16 - step) * tread));

        Controller.MoveDirection = Vector3.UnitZ * stick;
        Run(0.3f);
        // At 5 * stick metres per second this time is enough for 6 + 16 * tread metres, which ends
        // beyond the last stair at 4 + 16 * tread.
        var way = Sample((6 + 16 * tread) / (5 * stick), () =>
        {
            // Checked in every step, so that even a moment of falling between two stairs fails the
            // test.
            Assert.Equal("Moving", Animator.GetState().Name);
            return Player.VRMObject!.Transform.Position;
        });
        var moves = way.Zip(way.Skip(1), (from, to) => (to - from) * 60).ToList();
        // The jolt is the largest change of vertical speed from one step to the next. A model that
        // snapped up a stair of 0.16 in a single step would show 0.16 * 60 = 9.6 here.
        var jolt = moves.Zip(moves.Skip(1), (one, next) => MathF.Abs(next.Y - one.Y)).Max();

        Assert.Equal(8 * rise, way.Max(place => place.Y), 0.01f);
        Assert.Equal(0, Position.Y, 0.01f);
        Assert.InRange(moves.Min(move => move.Z), 0.95f * 5 * stick, 5);
        Assert.InRange(jolt, 0, 1);
    }

    [Fact]
    public void A_slope_is_climbed_evenly_and_holds_a_player_who_stops_on_it()
    {
        Wear();
        // The tilt of -25 degrees about X makes the top rise towards positive Z, the way the
        // player walks.
        Solids.Box(new Vector3(-2, -0.5f, -8), new Vector3(2, 0, 12)).Transform.Rotation = MathUtil.Euler(-25, 0, 0);
        Player.Transform.Position = new Vector3(0, 0, -2);
        Controller.MoveDirection = Vector3.UnitZ;
        Run(1.2f);
        var way = Sample(0.5f, () => Player.VRMObject!.Transform.Position);
        var rises = way.Zip(way.Skip(1), (from, to) => (to.Y - from.Y) * 60).ToList();
        Assert.True(rises.Min() > 1.5f && rises.Max() - rises.Min() < 0.1f, string.Join(' ', rises));

        Controller.MoveDirection = Vector3.Zero;
        // The first second is for coming to a stop; only the two after it count as rest, in which
        // the player may not slide by more than a millimetre.
        Run(1);
        var rest = Position;
        Run(2);
        Assert.Equal(0, Vector3.Distance(rest, Position), 0.001f);
        // The ray finds the slope right below the player, and the model's feet are compared with
        // that point rather than with the player's own position.
        Assert.True(PhysicsWorld.Raycast(new Ray(rest, -Vector3.UnitY), out var below, layers: 1));
        Assert.Equal(below.Point.Y, Player.VRMObject!.Transform.Position.Y, 0.002f);
    }

    [Fact]
    public void The_shadow_lies_on_furniture_through_which_the_camera_may_look()
    {
        Wear();
        Solids.Box(new Vector3(-1, 0, -1), new Vector3(1, 0.8f, 1)).Owner.Layer = Layers.Named(StageLayers.Shell);
        Player.Transform.Position = new Vector3(0, 0.81f, 0);
        Run(0.3f);
        Assert.Equal(0.8f, Scene.Find($"/{nameof(SoftShadow)}")!.Transform.Position.Y, 0.02f);
    }

    [Fact]
    public void A_jump_leaves_the_ground_at_once_reaches_a_metre_and_ends_standing()
    {
        Wear(Girl);
        Run(0.5f);
        var states = new List<string>();
        Controller.Jump = true;
        // The two seconds hold the whole jump, landing included. Index 3 is the height after four
        // steps, by when the player has to be over 10 centimetres up.
        var heights = Sample(2, () =>
        {
            states.Add(Animator.GetState().Name);
            return Position.Y;
        });

        Assert.True(heights[3] > 0.1f);
        Assert.Equal(1, heights.Max(), 0.02f);
        // Distinct keeps the order of first appearance, so this checks the sequence of states. The
        // first two samples are left out of it.
        Assert.Equal(["Airborne", "Landing", "Standing"], states.Skip(2).Distinct());

        // Jump is still true from the first leap, so it is released before it is pressed again for
        // the film.
        Controller.Jump = false;
        Controller.Jump = true;
        Film("jump", 8, () => Host.Step(7), new Vector3(3, 1.2f, 2.2f));
    }

    [Fact]
    public void Where_flying_is_allowed_a_ledge_starts_a_flight_that_climbs_hovers_and_lands_upright()
    {
        var model = Wear(Girl);
        Solids.Box(new Vector3(-1, 0, -1), new Vector3(1, 3, 1));
        Player.Transform.Position = new Vector3(0, 3.01f, 0);
        Run(0.3f);
        Controller.IsFlyable = true;
        Controller.MoveDirection = Vector3.UnitZ;
        Film("flight", 8, () => Host.Step(20), Side);
        Assert.Equal((ControlMode.Fly, "Flying"), (Controller.Mode, Animator.GetState().Name));
        Assert.InRange(Position.Y, 2.9f, 4);
        Assert.InRange(Velocity.Z, 7, 8);
        // The model leans forward by two degrees for each metre per second, about 15 degrees at
        // 7.5.
        Assert.Equal(2 * Velocity.Z, model.Transform.LocalEulerAngles.X, 1f);

        Controller.MoveDirection = Vector3.Zero;
        Controller.Jump = true;
        Run(1);
        Assert.Equal(5, Velocity.Y, 0.01f);
        // Letting go of Jump ends the climb but not the flight: the player then hovers, sinking at
        // 2 metres per second at most.
        Controller.Jump = false;
        Run(1);
        Assert.InRange(Velocity.Y, -2, 0);

        Controller.MoveDirection = MathUtil.Normalize(new Vector3(0, -1, 0.5f));
        Host.StepUntil(() => Controller.Mode == ControlMode.Ground);
        Controller.MoveDirection = Vector3.Zero;
        // The mode changes on touching down; the extra time lets the landing play out and the
        // model straighten up.
        Run(1.5f);
        Assert.Equal((ControlMode.Ground, "Standing"), (Controller.Mode, Animator.GetState().Name));
        Assert.Equal(1, model.Transform.Up.Y, 0.0001f);
        Assert.Equal(0, Position.Y, 0.01f);
    }

    [Theory]
    [InlineData(Girl)]
    [InlineData(Boy)]
    public void Whoever_hovers_sinks_softly_until_they_stand(string model)
    {
        Wear(model);
        Controller.IsFlyable = true;
        Controller.Jump = true;
        Run(0.5f);
        Controller.Jump = false;
        var heights = Sample(5, () => Position.Y);
        // Subtracts the later height from the earlier one, so sinking counts as positive.
        var speeds = heights.Zip(heights.Skip(1), (from, to) => (from - to) * 60).ToList();
        Assert.InRange(heights.Max(), 1.5f, 4);
        Assert.InRange(speeds.Max(), 1, 2.5f);
        // The last speed that is not practically zero is the one at touchdown, which has to be
        // gentler than the sinking before it.
        Assert.InRange(speeds.Last(speed => speed > 0.01f), 0, 0.8f);
        Assert.Equal((ControlMode.Ground, "Standing"), (Controller.Mode, Animator.GetState().Name));

        Controller.Jump = true;
        Film($"hop-{Path.GetFileNameWithoutExtension(model)}", 12, () =>
        {
            Host.Step(15);
            // Ends the press after the first 15 steps; in the later calls this changes nothing.
            Controller.Jump = false;
        }, Side);
    }

    [Fact]
    public void Whoever_poses_or_takes_a_photo_in_the_air_stays_there()
    {
        Wear(Girl);
        Controller.IsFlyable = true;
        Controller.Jump = true;
        Run(0.3f);
        Controller.Jump = false;
        Emotes.PlayEmote("pose-peace", AnimationLayers.Emote, 0.2f);
        Run(1);
        var height = Position.Y;
        Run(3);
        Assert.Equal(height, Position.Y, 0.01f);

        // Set before the pose is cancelled, so that there is no step in which neither of them
        // holds the player up.
        Controller.StaysAloft = true;
        Emotes.Cancel(0.2f);
        Run(3);
        Assert.Equal(height, Position.Y, 0.01f);

        Controller.StaysAloft = false;
        Run(4);
        Assert.Equal(0, Position.Y, 0.01f);
    }

    /// <summary>
    /// StaysAloft remains true in both cases, so the player does not come down by mere sinking.
    /// Either it flies 10 degrees downwards while flying stays allowed, or it moves level and the
    /// loss of IsFlyable alone brings it down.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_flight_ends_where_one_flies_down_or_flying_is_no_longer_allowed(bool staysAllowed)
    {
        Wear();
        Controller.IsFlyable = true;
        Controller.StaysAloft = true;
        Controller.Jump = true;
        Run(0.1f);
        Controller.Jump = false;
        Run(3);
        Assert.InRange(Position.Y, 0.5f, 2);

        // A camera behind the player looks down by about this much.
        Controller.IsFlyable = staysAllowed;
        Controller.MoveDirection = Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(staysAllowed ? 10 : 0, 0, 0));
        Run(2);
        Assert.Equal(ControlMode.Ground, Controller.Mode);
        Assert.Equal(0, Position.Y, 0.01f);
    }

    [Fact]
    public void A_flight_gathers_speed_from_that_of_the_run()
    {
        Wear();
        Player.Transform.Position = new Vector3(0, 9, 0);
        Run(0.1f);
        Controller.FlySpeed = 25;
        Controller.IsFlyable = true;

        // Each step closes a sixtieth of the gap to FlySpeed, starting from the running speed of
        // 5: 5 + 20 / 60 = 5.3333, then 5.3333 + 19.6667 / 60 = 5.6611. Sample cuts 0.04 * 60 =
        // 2.4 down to two steps.
        Assert.Equal([5.3333f, 5.6611f], Sample(0.04f, () => MathF.Round(Controller.Speed, 4)));
    }

    [Fact]
    public void A_model_on_a_step_stays_on_it_when_it_is_taken_over()
    {
        var own = Wear();
        Solids.Box(new Vector3(2, 0, -1), new Vector3(4, 0.45f, 1));
        var other = Place(new Vector3(3, 0.45f, 0));
        Player.PlayerVrmSwicher.SwichPlayerVrm(other, own);

        // Looks at every step after the switch, since a model that dropped to the floor and came
        // back would pass a check at the end.
        Assert.All(Sample(0.3f, () => other.Transform.Position.Y), height => Assert.Equal(0.45f, height, 0.005f));
    }

    /// <summary>
    /// The wall reaches X 0.1 and covers the player's place, so a solid one pushes it out to 0.3. A
    /// trigger does not push, and X stays 0. No model is needed, only the capsule.
    /// </summary>
    [Theory]
    [InlineData(false, 0.3f)]
    [InlineData(true, 0)]
    public void A_player_that_starts_inside_a_wall_is_put_out_of_it(bool isTrigger, float x)
    {
        Solids.Box(new Vector3(-2, 0, -2), new Vector3(0.1f, 3, 2), isTrigger);

        Assert.Equal(x, PlayerUtil.GetDisplacePenetrationPosition(Player.Owner.GetComponent<CapsuleCollider>()!).X, 0.005f);
    }

    [Fact]
    public void A_player_stays_where_a_chair_has_put_it_until_it_gets_up()
    {
        Wear();
        Solids.Box(new Vector3(2, 0, -1), new Vector3(4, 0.45f, 1));
        // This point lies inside the box, whose top is at 0.45, so neither the collision nor the
        // walking input may move a seated player. The input is still set when the state returns to
        // Normal, which is why it then walks off.
        var seat = new Vector3(3, 0.3f, 0);
        Player.PlayerState = PlayerState.Chair;
        Player.Transform.Position = seat;
        Controller.MoveDirection = Vector3.UnitZ;
        Run(1);
        Assert.Equal(seat, Position);

        Player.PlayerState = PlayerState.Normal;
        Run(1);
        Assert.True(Position.Z > 4);
    }

    /// <summary>
    /// Steps first and reads afterwards, so the state before the first step is not in the list. The
    /// spread runs the query at once, and a fraction of a step is cut off, whereas Run rounds.
    /// </summary>
    private List<T> Sample<T>(float seconds, Func<T> read) =>
    [
        .. Enumerable.Range(0, (int)(seconds * 60)).Select(_ =>
        {
            Host.Step();
            return read();
        }),
    ];

    /// <summary>The mean speed through the world of toes that are within a centimetre of their lowest.</summary>
    private float SpeedOfPlantedToes(float size)
    {
        // Four times finer than the usual step, since a foot is down only briefly at a run.
        const float Frame = 1 / 240f;
        var left = new List<Vector3>();
        var right = new List<Vector3>();
        for (var i = 0; i < 900; i++)
        {
            Host.Step(1, Frame);
            left.Add(Bone(HumanBone.LeftToes));
            right.Add(Bone(HumanBone.RightToes));
        }

        // The lowest point of the left toes serves both feet, and the centimetre of tolerance
        // shrinks with the model.
        var floor = left.Min(toes => toes.Y) + 0.01f * size;
        // A move counts only if it starts and ends near the floor, which leaves out lifting and
        // setting down. Average throws on an empty sequence, so toes that never stay down fail the
        // test too.
        return left.Zip(left.Skip(1)).Concat(right.Zip(right.Skip(1)))
            .Where(move => move.First.Y < floor && move.Second.Y < floor)
            .Average(move => (move.Second.Z - move.First.Z) / Frame);
    }
}
