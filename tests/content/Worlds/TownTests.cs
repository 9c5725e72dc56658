/*
 * Plays through the town world in the running program and checks what its user would notice: the
 * arrival, the slopes, the things to use and the swing. The first test drives RunningProgram
 * itself, because it watches the entry while that is still going on; the others begin with a
 * Visitor, whose constructor has finished the entry. A test sets input, steps the host by frames
 * and then reads positions, so the order of these calls matters. Waiting one second means 60
 * steps, and the helpers Use, Leave and LookFrom step frames as well.
 */
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Studio.Player;

namespace Kelvo.Content.Tests;

public sealed class TownTests
{
    [Fact]
    public void The_arrival_flies_in_without_a_leap_and_ends_in_the_tutorial_with_Tavo_ahead()
    {
        using var app = RunningProgram.AtHome();
        app.Host.Resize(1100, 800);
        app.BeginEntry(Visitor.Town);
        // Distances are compared only from here on, so whatever the camera does before the
        // timeline has passed 0.05 does not count as a leap.
        app.Host.StepUntil(() => Scene.Find("/Arrival")?.GetComponent<TimelineDirector>() is { Time: > 0.05 });
        var camera = Scene.FindComponent<Studio.World.SceneController>()!.CameraManager.MainCamera;
        for (var frame = 0; !app.CurrentStage.isInteractable; frame++)
        {
            var before = camera.Transform.Position;
            app.Host.Step();
            // The limit holds for a single frame: 0.2 in one of 60 frames a second is a speed of
            // 12 a second.
            Assert.InRange(Vector3.Distance(before, camera.Transform.Position), 0, 0.2f);
            // This also ends the loop if the stage never becomes interactable. The last frame let
            // through is 180, so at most six pictures are kept, numbered 0 to 5.
            Assert.InRange(frame, 0, 3 * 60);
            if (frame % 36 == 0)
                app.Keep($"../worlds/arrival-{frame / 36}");
        }

        app.Settle();
        Assert.True(app.Stage.Tutorial.IsVisible);
        var tavo = camera.WorldToScreen(Scene.Find("/People/Tavo")!.Transform.Position + Vector3.UnitY);
        Assert.InRange(tavo.Z, 3, 7);
        // The offset from the middle is divided by the height, not the width, so the limit does
        // not depend on the shape of the window. In a picture 800 high it is 200 pixels to either
        // side.
        Assert.InRange((tavo.X - camera.Target!.Width / 2f) / camera.Target.Height, -0.25f, 0.25f);
        Assert.Null(Scene.Find("/Arrival"));
        Assert.Empty(app.Errors);
    }

    [Fact]
    public void The_stairs_and_the_ramp_are_walked_evenly_without_taking_off_and_one_stands_on_a_tread()
    {
        using var visitor = new Visitor(Visitor.Town, CharacterType.Male);
        var model = visitor.Player.VRMObject!.Transform;
        (Vector3 Low, Vector3 High)[] ways =
        [
            (new(-3.4f, 0, -0.2f), new(-7.2f, 1.2f, -0.2f)), (new(-3.6f, 0, 0.9f), new(-7, 1.2f, -1.2f)),
            (new(-5.85f, 0, 9.6f), new(-5.85f, 1.2f, 3.1f)),
        ];
        foreach (var (low, high) in ways)
        {
            foreach (var strength in (float[])[1, 0.4f])
            {
                visitor.Player.Transform.Position = low + 0.002f * Vector3.UnitY;
                Walk(high, strength);
                Walk(low, strength);
            }
        }

        // On the straight line between the ends of the first way, x = -5.2 lies 1.8 of 3.8 along
        // and so about 0.57 up. After a second the model has to rest at 0.45, on the tread under
        // that line, and not on the slope itself.
        visitor.Player.Transform.Position = new Vector3(-5.2f, 0.57f, 0);
        visitor.Wait(1);
        Assert.Equal(0.45f, model.Position.Y, 0.005f);

        // Walks on from wherever the player is, so the way down begins where the way up ended.
        void Walk(Vector3 goal, float strength)
        {
            visitor.Wait(1);
            var way = (goal - visitor.Position) with { Y = 0 };
            List<Vector2> heights = [];
            // The product turns negative once the player passes the goal, so the walk ends even if
            // it misses the exact point to one side.
            while (Vector3.Dot(goal - visitor.Position, way) > 0)
            {
                visitor.Steer(way, strength);
                heights.Add(new Vector2(model.Position.Y, visitor.Camera.Position.Y));
                Assert.Equal(ControlMode.Ground, visitor.Player.PlayerController.Mode);
                // Reckons with a speed of 5 at full strength, then allows a fifth more and 6
                // frames. A way of 3.8 may take 60 frames at strength 1, and 142 at 0.4.
                Assert.InRange(heights.Count, 0, 1.2f * 60 * way.Length() / (5 * strength) + 6);
            }

            visitor.Stage.Move(Vector3.Zero);

            // The changes of vertical speed from frame to frame: the model's, and the camera's, which bobs with the head.
            var jolts = heights.Skip(2).Select((height, i) => Vector2.Abs(height - 2 * heights[i + 1] + heights[i]) * 60);
            // The largest is taken for each component by itself, so the two numbers may stem from
            // different frames. Heights of 0, 0.01 and 0.03 in a row give a jolt of 0.01 * 60 =
            // 0.6. With fewer than three heights there is no jolt, and Aggregate throws.
            var worst = jolts.Aggregate(Vector2.Max);
            Assert.InRange(worst.X, 0, 1);
            Assert.InRange(worst.Y, 0, 2.2f);
        }
    }

    [Fact]
    public void What_can_be_held_pressed_read_and_bumped_into_answers()
    {
        using var visitor = new Visitor(Visitor.Town);
        List<Picture> pictures = [visitor.Look()];

        var telescope = Scene.Find("/Scenery/Telescope")!.Transform;
        var onStand = telescope.Position;
        visitor.Use("HoldTelescope");
        var head = visitor.Player.Owner.GetComponent<Animator>()!.GetBone(HumanBone.Head)!.Transform.Position;
        Assert.InRange(Vector3.Distance(head, telescope.Position), 0.05f, 0.2f);
        pictures.Add(visitor.LookFrom(head + 1.5f * visitor.Player.Transform.Right + visitor.Player.Transform.Forward, head));
        visitor.Leave();
        Assert.Equal(onStand, telescope.Position);

        // These are the lights expected after each press in turn; null means that none are shown.
        foreach (var beams in (string?[])["Cool", "Party", null, "Warm"])
        {
            visitor.Use("StageButton");
            var shown = Scene.Find("/Scenery")!.GetComponentsInTree<Renderer>()
                .Where(part => part.Name.StartsWith("StageLights", StringComparison.Ordinal));
            // "StageLightsCool" is cut to "Cool". SingleOrDefault throws if two sets of lights are
            // shown at once, and gives null if there are none.
            Assert.Equal(beams, shown.SingleOrDefault()?.Name["StageLights".Length..]);
            visitor.Use("Stage");
            pictures.Add(visitor.Look());
            visitor.Leave();
        }

        var lantern = Scene.Find("/Scenery/Lanterns/Cast/Lantern1")!.Transform;
        var onTable = lantern.Position;
        visitor.Use("LanternButton");
        pictures.Add(visitor.LookFrom(onTable + new Vector3(1.5f, 1, 3.5f), onTable + Vector3.UnitY, 50));
        visitor.Wait(4);
        pictures.Add(visitor.LookFrom(onTable + new Vector3(1.5f, 1, 3.5f), onTable + 2.5f * Vector3.UnitY, 60));
        // The press lies about 6.2 seconds back by now: one in Use, 0.6 in each of the two
        // LookFrom calls, and the 4 waited. Fifteen seconds later the same lantern must be exactly
        // where it began.
        Assert.True(lantern.Position.Y > 3);
        visitor.Wait(15);
        Assert.Equal(onTable, lantern.Position);

        var petals = Scene.Find("/Scenery/Petals")!.FindChild("Cast")!;
        var tree = Scene.Find("/Scenery/OldTree")!.Transform;
        Assert.True(visitor.Approach(tree, () => petals.IsActive, distance: 2));
        visitor.Wait(1.5f);
        pictures.Add(visitor.LookFrom(tree.Position + new Vector3(-3, 1.4f, -5), tree.Position + 2 * Vector3.UnitY, 50));

        Assert.True(visitor.Approach(Visitor.Spot("Poster").Transform, () => visitor.Stage.ShowPopupPanel, distance: 2));
        visitor.App.Keep("../worlds/poster");
        visitor.Stage.Popup.Buttons[0].OpenUrl();
        // OpenedPage takes the single opened address, so this also fails if anything else opened a
        // page during the visit.
        Assert.Equal(new Uri(visitor.App.Services.Address, "/models?locale=en"), visitor.OpenedPage);

        foreach (var person in visitor.Places.Figures)
        {
            // The offset is turned by the figure's yaw, so that each one is seen from the same
            // side of itself, whichever way it faces in the world.
            var ahead = Vector3.Transform(new Vector3(0.2f, 1.3f, 3.5f), MathUtil.Euler(0, person.Yaw.Degrees, 0));
            pictures.Add(visitor.LookFrom(person.Position + ahead, person.Position + 0.9f * Vector3.UnitY));
        }

        foreach (var from in (Vector3[])[new(22, 6, 14), new(18, 3, -22), new(-20, 12, -20), new(-22, -1, 12), new(0, 16, 22)])
            pictures.Add(visitor.LookFrom(from, 2 * Vector3.UnitY, 50));

        visitor.Keep("things", columns: 3, pictures);
        Assert.Empty(visitor.App.Errors);
    }

    [Fact]
    public void The_swing_carries_its_rider_within_a_narrow_view_and_a_jump_flies_over_the_roofs()
    {
        using var visitor = new Visitor(Visitor.Town);
        var swing = Scene.Find("/Scenery/Swing")!.Transform;
        visitor.Use("Swing");
        // The rider's place is kept in the swing's own coordinates. Turned back into the world's
        // later, it tells where the rider has to be however far the swing has moved meanwhile.
        var onBoard = swing.InverseTransformPoint(visitor.Position);
        visitor.Host.Resize(420, 760);
        visitor.App.Settle();
        var head = visitor.Player.Owner.GetComponent<Animator>()!.GetBone(HumanBone.Head)!.Transform;
        List<float> acrossTheView = [];
        for (var i = 0; i < 8; i++)
        {
            visitor.Wait(0.4f);
            acrossTheView.Add(visitor.Controller.CameraManager.MainCamera.WorldToViewport(head.Position).X);
        }

        // Without this the next check would also pass for a swing that hangs still.
        Assert.True(acrossTheView.Max() - acrossTheView.Min() > 0.2f);
        Assert.All(acrossTheView, x => Assert.InRange(x, 0.15f, 0.85f));
        Assert.InRange(Vector3.Distance(swing.TransformPoint(onBoard), visitor.Position), 0, 0.001f);
        visitor.Leave();

        // A bare object with the tag of another player, put on the swing by the call itself
        // instead of by walking there. It must be held at the same point of the board as the
        // visitor was.
        var member = new SceneObject("Member") { Tag = Studio.StageTags.MultiPlayer };
        Visitor.Spot("Swing").GetComponent<Studio.World.InteractionSpot>()!.UseInteractionRpc(member);
        visitor.Wait(0.5f);
        Assert.InRange(Vector3.Distance(swing.TransformPoint(onBoard), member.Transform.Position), 0, 0.001f);
        member.DestroyNow();

        visitor.Player.Transform.Position = visitor.Places.Spawn[0].Position;
        // The button stays down for three seconds. Half a second after its release the player must
        // still be flying, above a height of 10.
        visitor.Stage.Jump(true);
        visitor.Wait(3);
        visitor.Stage.Jump(false);
        visitor.Wait(0.5f);
        Assert.Equal(ControlMode.Fly, visitor.Player.Owner.GetComponent<PlayerController>()!.Mode);
        Assert.True(visitor.Position.Y > 10);
    }
}
