/*
 * Sends a player through the worlds by the stage's own input and checks that they stay within
 * bounds, out of the solids and in sight of the camera. The wandering is random but seeded, and it
 * checks after each frame; the other walks go to chosen points and then turn the camera all round
 * with LookRound. The last test walks nowhere: it compares the component types found in both
 * worlds with those that the program defines.
 */
using Kelvo.Engine;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Content.Tests;

public sealed class WanderTests
{
    [Theory]
    [InlineData(Visitor.Town, 1, 150)]
    [InlineData(Visitor.Atelier, 2, 100)]
    public void Whoever_runs_jumps_and_flies_about_is_never_stuck_lost_or_behind_a_wall(string world, int seed, int legs)
    {
        using var visitor = new Visitor(world);
        var random = new Random(seed);
        var places = visitor.Places;
        // Min and Max sort the corners, whichever of them holds the smaller coordinate. Below, the
        // box reaches half a unit under the height of the fall, which leaves a falling player some
        // room before they are brought back.
        var low = Vector3.Min(places.Bounds.Min, places.Bounds.Max) with { Y = places.Fall.Below - 0.5f };
        var high = Vector3.Max(places.Bounds.Min, places.Bounds.Max);
        Vector3[] starts =
        [
            .. places.Spawn.Select(place => place.Position),
            .. places.Figures.Select(person => person.Position + new Vector3(0, 0.6f, 1)),
        ];
        for (var leg = 0; leg < legs; leg++)
        {
            // Left alone a flight would soon be far from everything.
            if (leg % 10 == 0)
            {
                // A start may touch a solid, from which the next physics steps free the player.
                visitor.Player.Transform.Position = starts[random.Next(starts.Length)];
                visitor.Wait(0.3f);
            }

            // The way is the world's: the camera sways with the breath, whose phase depends on how long the world took to load.
            float heading = random.Next(360);
            var swipe = new Vector2(random.Next(-15, 16), random.Next(-5, 6));
            // In about one leg of four the jump button is held for the first 0 to 24 frames.
            var jumpFrames = random.Next(4) == 0 ? random.Next(25) : 0;
            for (var frame = random.Next(30, 120); frame > 0; frame--)
            {
                // The count runs on below zero, so after the held frames each further one passes
                // false and keeps the button released.
                visitor.Stage.Jump(jumpFrames-- > 0);
                visitor.Stage.SetSwipe(swipe);
                // The heading turns along with the swipe, by at most 1.5 degrees a frame, so the
                // player runs in curves.
                heading += swipe.X / 10;
                visitor.Steer(Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(0, heading, 0)));
                var at = $"in leg {leg} at {visitor.Position}";
                // Clamping changes a position that is outside on any axis, so equality means that
                // it is within the box on all three.
                Assert.True(Vector3.Clamp(visitor.Position, low, high) == visitor.Position, $"Out of bounds {at}.");
                Assert.True(visitor.Depth() < 0.12f, $"In a solid {at}.");
                Assert.False(visitor.IsCameraInWall, $"The camera is in a wall {at}.");
            }

            // The check itself walks the player about, and the next leg goes on from where that
            // ended, unless it begins at a new start.
            Assert.True(CanLeave(visitor), $"Stuck in leg {leg} at {visitor.Position}.");
        }

        Assert.Empty(visitor.App.Errors);
    }

    [Theory]
    [InlineData(Visitor.Town, 2.8f, -10.1f, "Bench2a")]
    [InlineData(Visitor.Atelier, 0, 4, "WindowSeat4")]
    [InlineData(Visitor.Atelier, 1.6f, -3.4f, "Music")] // beside the ladder
    public void Whoever_has_a_wall_behind_them_is_seen_from_all_sides(string world, float x, float z, string seat)
    {
        using var visitor = new Visitor(world);
        visitor.Player.Transform.Position = new Vector3(x, 0.1f, z);
        LookRound(visitor, "the wall");
        visitor.Use(seat);
        LookRound(visitor, seat);
    }

    [Fact]
    public void Whoever_walks_into_the_corners_of_the_town_is_seen_from_all_sides()
    {
        using var visitor = new Visitor(Visitor.Town);
        (Vector3 From, Vector3 To)[] ways =
        [
            (new(-3, 0, 2.4f), new(-6.3f, 0, 2)), // between the stairs and the ramp
            (new(-3, 0, -2.6f), new(-6.3f, 0, -2.6f)), // between the stairs and the slide
            (new(-7.5f, 0, 7), new(-7.5f, 0, 4.9f)), // below the terrace, on either side
            (new(-8, 0, -7.5f), new(-8, 0, -5.5f)),
            (new(4.5f, 0, 12.4f), new(2.5f, 0, 13)), // behind the stage
            (new(0, 0.45f, 10), new(0, 0.45f, 12)), // at the stage's back wall
            (new(-8.5f, 0, -7), new(-9.5f, 0, -9)), // at either end of the row of houses
            (new(9, 0, -5.5f), new(9.6f, 0, -7.3f)),
            (new(-11.5f, 1.2f, 2.5f), new(-12.5f, 1.2f, 4)), // beside the café
        ];
        foreach (var (from, to) in ways)
        {
            visitor.Player.Transform.Position = from + 0.01f * Vector3.UnitY;
            // Getting there is not required. The walk gives up after 90 frames, since a wall may
            // hold the player short of the point, and the view is then checked from wherever they
            // stand.
            for (var frame = 0; frame < 90 && Vector3.Distance(visitor.Position, to) > 0.15f; frame++)
                visitor.Steer(to - visitor.Position);

            visitor.Stage.Move(Vector3.Zero);
            LookRound(visitor, $"{visitor.Position}");
        }
    }

    [Fact]
    public void Nobody_walks_off_the_town_and_whoever_dives_below_it_is_brought_back()
    {
        using var visitor = new Visitor(Visitor.Town);
        var controller = visitor.Player.Owner.GetComponent<PlayerController>()!;

        // Without flight a gap in the wall shows as a fall.
        controller.IsFlyable = false;
        // Walks outwards in 120 directions from a circle of radius 11, on which neighbouring
        // starts are about 0.58 apart.
        for (var degrees = 0; degrees < 360; degrees += 3)
        {
            var way = Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(0, degrees, 0));
            visitor.Player.Transform.Position = way * 11 + 0.05f * Vector3.UnitY;
            visitor.Stage.Move(Vector3.Zero);
            // A start inside a solid says nothing about the wall, so that direction is left out.
            if (visitor.Depth() > 0)
                continue;

            for (var frame = 0; frame < 100; frame++)
            {
                visitor.Steer(way);
                Assert.True(visitor.Position.Y > -0.05f, $"There is a gap near {visitor.Position}.");
            }
        }

        // This point is 25 away from the middle. Within three seconds the player has to fall and
        // be put back at the first spawn place.
        visitor.Player.Transform.Position = new Vector3(20, 1, 15);
        visitor.Stage.Move(Vector3.Zero);
        visitor.Wait(3);
        Assert.InRange(Vector3.Distance(visitor.Places.Spawn[0].Position, visitor.Position), 0, 0.1f);
    }

    [Fact]
    public void Between_them_the_worlds_use_every_kind_of_spot_zone_action_and_timeline()
    {
        Type[] families = [typeof(IWorldAction), typeof(IRpcAction), typeof(PlayerTrigger), typeof(ITimeControl)];
        // Starts with the concrete types of the four families, adds five that are named one by
        // one, and then loses those found in either world. What is left is used by neither, and
        // the failure lists it.
        HashSet<Type> unused =
        [
            .. typeof(WorldSetting).Assembly.GetTypes().Where(type => !type.IsAbstract && families.Any(type.IsAssignableTo)),
            typeof(ChristmasOnly), typeof(PhotoModeActivityToggle), typeof(Rotate), typeof(KinematicRotate),
            typeof(Studio.World.TimeLine.TimelineFixedStep),
        ];
        foreach (var world in (string[])[Visitor.Town, Visitor.Atelier])
        {
            using var visitor = new Visitor(world);
            // The exact type counts, so a derived component does not cover its base. Inactive
            // objects are searched too.
            unused.ExceptWith(Visitor.All<Engine.Scenes.Component>().Select(component => component.GetType()));
        }

        Assert.Empty(unused);
    }

    private static void LookRound(Visitor visitor, string place)
    {
        for (var turn = 0; turn < 12; turn++)
        {
            // At the quarter of a degree a pixel that WalkTests reckons with, this is 30 degrees,
            // and twelve swipes make a full circle.
            visitor.Stage.SetSwipe(new Vector2(120, 0));
            visitor.Wait(0.7f);
            // A camera whose mask lacks the player's layer does not draw the player, even if
            // nothing stands in between.
            var seen = visitor.Controller.CameraManager.MainCamera.CullingMask;
            Assert.True((seen & Layers.Mask(StageLayers.Player)) != 0, $"Hidden at {place} after {turn + 1} turns.");
        }
    }

    /// <summary>Tries eight directions, on foot.</summary>
    private static bool CanLeave(Visitor visitor)
    {
        var start = visitor.Position;
        // Each direction gets 40 frames. Steps of 135 degrees lead through 0, 135, 270, 45, 180,
        // 315, 90 and 225, so all eight are tried, and each attempt turns sharply away from the
        // one before.
        for (var frame = 0; frame < 8 * 40 && !HasLeft(); frame++)
            visitor.Steer(Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(0, frame / 40 * 135, 0)));

        return HasLeft();

        // Height is left out, so that hopping or sinking on the spot does not count as leaving.
        bool HasLeft() => ((visitor.Position - start) with { Y = 0 }).Length() >= 0.5f;
    }
}
