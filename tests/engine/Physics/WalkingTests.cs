/*
 * Drives characters through scenes of boxes and through a town mesh, and checks where they end up
 * and whether they keep to the ground. Start places a walker with interpolation off, so that its
 * Transform shows the pose of the last step; WalkOnGround steps it and fails at the first step in
 * the air. Rambler and Leaning act inside the physics update, so what they do depends on steps and
 * not on frames. A step is 0.02 seconds and the walker's radius 0.2, which explains many of the
 * limits.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using static Kelvo.Testing.Solids;

namespace Kelvo.Engine.Tests.Physics;

public sealed class WalkingTests : PhysicsTest
{
    [Fact]
    public void Seams_between_boxes_cost_no_speed()
    {
        for (var z = -1; z < 20; z++)
        {
            Box(new(-1, -1, z), new(1, 0, z + 1));
            // These walls stand at x = 0.2 and touch the walker from the start. As its direction
            // leans into them, it rubs along their seams while crossing those of the ground.
            Box(new(0.2f, 0, z), new(1, 2, z + 1));
        }

        var walker = Start(Vector3.Zero, new Vector3(0.1f, 0, 1));
        Step(20);
        var before = walker.Transform.Position.Z;
        Step(100);
        Assert.InRange(walker.Transform.Position.Z - before, 9.9f, 10);
    }

    [Theory]
    [InlineData(0.15f, 1)]
    [InlineData(0.15f, 5)]
    [InlineData(0.28f, 0.5f)]
    [InlineData(0.28f, 5)]
    public void Stairs_are_walked_up_and_down_without_leaving_the_ground(float rise, float speed)
    {
        Floor();
        for (var i = 1; i <= 6; i++)
            Box(new(-1, 0, 0.7f + i * 0.3f), new(1, i * rise, 8));

        var walker = Start(Vector3.Zero, Vector3.UnitZ, speed);
        WalkOnGround(walker, seconds: 3.5f / speed + 0.1f);
        Assert.InRange(walker.Transform.Position.Z, 3.4f, 4);
        Assert.InRange(walker.Transform.Position.Y - 6 * rise, 0, 0.0011f);

        walker.MoveDirection = -Vector3.UnitZ;
        WalkOnGround(walker, seconds: 3.5f / speed + 0.3f);
        Assert.InRange(walker.Transform.Position.Y, 0, 0.0011f);
    }

    [Theory]
    [InlineData(0.35f, 1)]
    [InlineData(0.35f, 10)]
    [InlineData(0.45f, 5)]
    public void What_is_higher_than_a_step_is_a_wall(float height, float speed)
    {
        Floor();
        Box(new(-1, 0, 1), new(1, height, 2));
        var walker = Start(Vector3.Zero, Vector3.UnitZ, speed);
        WalkOnGround(walker, seconds: 2);
        // The wall begins at z = 1, so a walker of radius 0.2 stops at 0.8. The lowest wall is
        // 0.35 high and the highest stair 0.28, so the step limit lies between them.
        AssertNear(new Vector3(0, 0, 0.8f), walker.Transform.Position, 3e-3f);
        Assert.Equal(0, walker.Movement!.ForwardSpeed, 1e-3f);
    }

    [Theory]
    [InlineData(1.65f, 0)]
    [InlineData(1.8f, 0)]
    [InlineData(1.68f, 0.03f)]
    public void A_doorway_that_is_just_high_enough_is_walked_through(float lintel, float threshold)
    {
        Floor();
        Box(new(-1, lintel, 1), new(1, 3, 1.3f));
        // With a threshold of 0.03 the opening is 1.68 - 0.03 = 1.65 high, as tight as in the
        // first row.
        Box(new(-1, -0.5f, 1), new(1, threshold, 1.3f));
        var walker = Start(Vector3.Zero, Vector3.UnitZ, speed: 2);
        WalkOnGround(walker, seconds: 1);
        Assert.InRange(walker.Transform.Position.Z, 1.9f, 2.1f);
    }

    [Theory]
    [InlineData(0.25f)]
    [InlineData(0.32f)]
    [InlineData(0.39f)]
    public void A_character_that_hangs_in_a_crack_stands_there_and_can_jump_out(float width)
    {
        Box(new(-5, -2, -9), new(5, 0, 0));
        Box(new(-5, -2, width), new(5, 0, 9));
        // Each width is less than the walker's diameter of 0.4, so it hangs on both edges with
        // nothing beneath it. The start is 0.01 off the middle.
        var walker = Start(new Vector3(0, 0.5f, width / 2 + 0.01f), Vector3.Zero);
        Step(40);
        WalkOnGround(walker, seconds: 0.2f);

        walker.MoveDirection = Vector3.UnitZ;
        walker.Jump = true;
        Step(50);
        Assert.InRange(walker.Transform.Position.Z, 3, 6);
    }

    [Theory]
    [InlineData(40, true)]
    [InlineData(55, false)]
    public void Only_slopes_within_the_limit_are_climbed_even_by_jumping(float degrees, bool isClimbed)
    {
        Floor();
        var slope = Box(new(-2, -1, -30), new(2, 0, 30));
        slope.Transform.Position = new Vector3(0, 0, 3);
        slope.Transform.EulerAngles = new Vector3(-degrees, 0, 0);
        var walker = Start(Vector3.Zero, Vector3.UnitZ);
        for (var i = 0; i < 30; i++)
        {
            // Letting go in the odd rounds makes each even one a fresh press, as holding does not
            // jump again.
            walker.Jump = i > 10 && i % 2 == 0;
            Step(5);
        }

        // On the steep slope 1.2 allows for one jump, which is 1 high, and a little more; gaining
        // height jump by jump would exceed it.
        Assert.InRange(walker.Transform.Position.Y, isClimbed ? 6 : 0, isClimbed ? 20 : 1.2f);
    }

    [Fact]
    public void No_speed_takes_a_character_through_a_thin_wall()
    {
        Box(new(-50, -50, 0), new(50, 50, 0.1f));
        var random = new Random(1);
        for (var i = 0; i < 50; i++)
        {
            var walker = Start(new Vector3(0, 0, -1 - random.NextSingle()), Vector3.UnitZ, speed: 50);
            // At speed 50 a step covers 1 unit, ten times the wall's thickness. The velocity is
            // set as well, so that the walker need not gather speed on the way.
            walker.Movement!.MaxLateralSpeed = 50;
            walker.Movement.Velocity = new Vector3(random.Next(-9, 9), 0, 50);
            Step(5);
            Assert.InRange(walker.Transform.Position.Z, -0.21f, -0.2f);
            walker.Owner.DestroyNow();
        }
    }

    [Fact]
    public void A_press_between_two_steps_jumps_to_the_height_and_holding_does_not_jump_again()
    {
        Floor();
        var walker = Start(Vector3.Zero, Vector3.Zero);
        // Pressed and released before any step runs: the press has to be remembered until the next
        // one.
        walker.Jump = true;
        walker.Jump = false;
        Assert.Equal(1, Highest(50), 0.01f);

        // The button now stays down: the first 50 steps contain the one jump and the landing, and
        // the next 50 must stay at 0.
        walker.Jump = true;
        Step(50);
        Assert.Equal(0, Highest(50), 0.01f);

        float Highest(int steps) => Enumerable.Range(0, steps).Max(_ =>
        {
            Step();
            return walker.Transform.Position.Y;
        });
    }

    [Fact]
    public void A_character_falls_off_a_ledge_and_is_carried_by_what_it_lands_on()
    {
        Box(new(-1, 0, -1), new(1, 2, 1));
        var disc = Box(new(-5, -1, -5), new(5, 0, 5));
        var walker = Start(new Vector3(0, 2, 0), Vector3.UnitZ, speed: 1);
        Step(120);
        walker.MoveDirection = Vector3.Zero;
        Step(5);
        var landed = walker.Transform.Position;
        Assert.True(walker.IsGrounded && landed.Y < 0.01f);

        for (var degrees = 1; degrees <= 90; degrees++)
        {
            disc.Transform.EulerAngles = new Vector3(0, degrees, 0);
            Step();
        }

        // A quarter turn about y carries +z to +x, so a walker that stood at (0, 0, z) must now be
        // at (z, 0, 0).
        AssertNear(new Vector3(landed.Z, 0, 0), walker.Transform.Position, 0.01f);
    }

    [Fact]
    public void A_disabled_movement_holds_the_character_where_it_is_put()
    {
        Floor();
        var walker = Start(Vector3.Zero, Vector3.UnitZ);
        Step(10);
        var seat = new Vector3(3, 0.5f, 3);
        walker.Movement!.Enabled = false;
        walker.Transform.Position = seat;
        Step(10);
        Assert.Equal(seat, walker.Transform.Position);

        // The direction is still forward from Start. Once it is cleared, the walker only drops
        // from the seat to the floor.
        walker.MoveDirection = Vector3.Zero;
        walker.Movement.Enabled = true;
        Step(20);
        AssertNear(seat with { Y = 0 }, walker.Transform.Position, 2e-3f);
    }

    [Fact]
    public void A_movement_that_is_disabled_before_its_first_frame_holds_the_character_too()
    {
        var walker = Start(Vector3.UnitY, Vector3.Zero);
        walker.Movement!.Enabled = false;
        Step(10);
        Assert.Equal(Vector3.UnitY, walker.Transform.Position);
    }

    [Theory]
    [InlineData(0.44f, 0, 6)]
    [InlineData(4, 60, 60)]
    public void A_character_leans_over_only_where_it_has_the_room(float width, float least, float most)
    {
        // A gap of 0.44 leaves 0.02 on either side of the walker, so it can tilt by only a few
        // degrees; a gap of 4 lets it reach the full 60.
        Box(new(-9, 0, -9), new(-width / 2, 9, 9));
        Box(new(width / 2, 0, -9), new(9, 9, 9));
        var walker = Start(new Vector3(0, 4, 0), Vector3.Zero);
        walker.Movement!.UsesGravity = false;
        walker.Owner.AddComponent<Leaning>();
        Step(30);
        Assert.InRange(MathUtil.Angle(walker.Transform.Up, Vector3.UnitY), least - 0.1f, most + 0.1f);
        var capsule = walker.Owner.GetComponent<CapsuleCollider>()!;
        Assert.DoesNotContain(
            PhysicsWorld.OverlapSphere(capsule.Bounds.Center, 1),
            other => other != capsule && PhysicsWorld.ComputePenetration(capsule, other, out _, out _));
    }

    [Fact]
    public void Characters_do_not_walk_through_each_other()
    {
        Floor();
        var first = Start(Vector3.Zero, Vector3.UnitZ);
        var second = Start(new Vector3(0.05f, 0, 2), -Vector3.UnitZ);
        for (var i = 0; i < 60; i++)
        {
            Step();
            // Only the horizontal distance counts, so climbing over the other fails as well; 0.399
            // is two radii less a millimetre.
            Assert.InRange(((first.Transform.Position - second.Transform.Position) with { Y = 0 }).Length(), 0.399f, 20);
        }
    }

    [Fact]
    public void Frames_between_the_steps_move_evenly_and_a_written_position_holds_at_once()
    {
        Floor();
        // Walker is used and not Start, which would turn interpolation off: there are 2.4 of these
        // frames to a step, and each must still advance by 5/120.
        var walker = Walker(Vector3.Zero);
        walker.MoveDirection = Vector3.UnitZ;
        Host.Step(60, 1f / 120);
        for (var i = 0; i < 30; i++)
        {
            var before = walker.Transform.Position.Z;
            Host.Step(1, 1f / 120);
            Assert.Equal(5f / 120, walker.Transform.Position.Z - before, 1e-3f);
        }

        walker.Transform.Position = new Vector3(20, 0, 0);
        Host.Step(1, 1f / 120);
        // The walk goes on after the write, by 0.1 in a step, hence the tolerance of 0.11.
        AssertNear(new Vector3(20, 0, 0), walker.Transform.Position, 0.11f);
    }

    [Fact]
    public void The_same_walk_ends_in_the_same_place_at_20_and_at_120_frames_a_second()
    {
        Mesh(TownMesh());
        AssertNear(Walk(20), Walk(120), 1e-3f);

        Vector3 Walk(int framesPerSecond)
        {
            var rambler = Ramble(seed: 3);
            // A frame at 20 a second may run past the thousandth step. LastPosition is no longer
            // written then, so both walks are compared at the same step.
            rambler.StepsLeft = 1000;
            while (rambler.StepsLeft > 0)
                Host.Step(1, 1f / framesPerSecond);

            rambler.Owner.DestroyNow();
            return rambler.LastPosition;
        }
    }

    [Fact]
    public void A_hundred_thousand_random_steps_through_the_town_never_sink_into_it_and_never_hang_in_the_air()
    {
        var town = Mesh(TownMesh());
        Assert.InRange(town.Solids.Length, 50, 150);
        var rambler = Ramble(seed: 1);
        var capsule = rambler.Owner.GetComponent<CapsuleCollider>()!;
        var visited = new HashSet<(int, int)>();
        var movement = rambler.Owner.GetComponent<CharacterMovement>()!;
        var stepsInAir = 0;
        for (var i = 0; i < 100_000; i++)
        {
            Step();
            var position = rambler.Transform.Position;
            stepsInAir = movement.IsGrounded ? 0 : stepsInAir + 1;
            Assert.True(stepsInAir < 200, $"Step {i} has been in the air for four seconds, at {position}.");
            visited.Add(((int)position.X, (int)position.Z));
            // Solids that are not the town's, such as the walker's own capsule, count as a gap of
            // 0. A negative gap is a depth, allowed up to a millimetre.
            foreach (var solid in SolidTree.Find(capsule.Bounds, Layers.Everything, withTriggers: false, []))
            {
                var gap = solid.Collider == town ? capsule.Solids[0].Shape.SeparationFrom(solid.Shape).Distance : 0;
                Assert.True(gap > -0.001f, $"Step {i} ends {-gap} m deep, at {position}.");
            }
        }

        // A rambler that got stuck would pass the checks above without testing much, so it must
        // have seen at least 400 different squares.
        Assert.InRange(visited.Count, 400, 2000);
    }

    private static Rambler Ramble(int seed)
    {
        var walker = Walker(Rambler.Spawn);
        walker.Movement!.Body.Interpolates = false;
        return walker.Owner.AddComponent(new Rambler(walker, new Random(seed)));
    }

    private CharacterController Start(Vector3 position, Vector3 direction, float speed = 5)
    {
        var walker = Walker(position, speed);
        walker.Movement!.Body.Interpolates = false;
        walker.MoveDirection = direction;
        return walker;
    }

    private void WalkOnGround(CharacterController walker, float seconds)
    {
        for (var i = 0; i < seconds / Time.PhysicsStep; i++)
        {
            Step();
            Assert.True(walker.IsGrounded, $"In the air at {walker.Transform.Position}.");
        }
    }

    /// <summary>Leans to the side by three degrees a step, up to 60.</summary>
    private sealed class Leaning : Component, IPhysicsUpdate
    {
        public void PhysicsUpdate()
        {
            // From 57 degrees one more turn gives 60. Comparing with 59 keeps a rounded 59.99 from
            // adding another three.
            if (MathUtil.Angle(Transform.Up, Vector3.UnitY) < 59)
                Transform.Rotation *= MathUtil.Euler(0, 0, 3);
        }
    }

    /// <summary>Turns and jumps at random, by the step, and starts again when it has fallen off the town.</summary>
    private sealed class Rambler(CharacterController walker, Random random) : Component, IPhysicsUpdate
    {
        public static Vector3 Spawn => new(1, 0, 5.2f);

        public int StepsLeft { get; set; } = int.MaxValue;

        public Vector3 LastPosition { get; private set; }

        public void PhysicsUpdate()
        {
            if (StepsLeft-- > 0)
                LastPosition = Transform.Position;
            if (Transform.Position.Y < -2.5f)
                Transform.Position = Spawn;
            // The draws are made by the step in a fixed order, so a seed gives the same walk at
            // any frame rate; adding or moving one changes the turns and jumps after it. On
            // average a turn comes every 40 steps and a jump every 100.
            if (random.Next(40) == 0)
                walker.MoveDirection = Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(0, random.Next(360), 0));

            walker.Jump = random.Next(100) == 0;
        }
    }
}
