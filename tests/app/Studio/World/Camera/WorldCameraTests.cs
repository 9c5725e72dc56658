/*
 * Runs the camera inside an entered world and judges it by the view that results. The tests call
 * Enter, place walls as solid boxes, give input through World as a user would, and let Host.Step
 * advance the frames until the view has settled or while every frame is checked. Walls on the
 * Shell layer follow rules of their own, since they are seen from within only. The later tests
 * switch to photo mode, which either takes over the third-person view or steers the virtual camera
 * of a spot.
 */
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Camera;

namespace Kelvo.Tests;

public sealed class WorldCameraTests : SmallWorldTest
{
    [Fact]
    public void A_running_player_keeps_their_place_in_the_picture_at_any_frame_rate()
    {
        Enter();
        var random = new Random(3);
        // The paces are functions so that the last one can draw a new frame time, from 5 to 65 ms,
        // for each frame. The fixed seed makes a failure repeatable.
        Func<float>[] paces = [() => 1f / 144, () => 1f / 60, () => 1f / 23, () => 0.005f + random.NextSingle() * 0.06f];
        foreach (var pace in paces)
        {
            Player.Position = new Vector3(40, 0, 0);
            World.Move(Vector3.UnitX);
            // These frames let the camera catch up with the run, so that only its steady lag is
            // measured and not the start.
            Host.Step(120);
            var leads = new List<float>();
            for (var i = 0; i < 100; i++)
            {
                Host.Step(1, pace());
                leads.Add(View.Position.X - Player.Position.X);
            }

            // A camera that is a step out of time with the player would be off by up to 10 cm.
            Assert.InRange(leads.Max() - leads.Min(), 0, 0.025f);
        }
    }

    [Fact]
    public void No_frame_is_seen_from_behind_a_wall_however_wildly_the_user_turns_beside_it()
    {
        Enter();
        // The face towards the player lies at z = -1, so a view with a smaller z is inside or
        // behind the wall. The pinch of 5 asks for a distance that reaches well past it.
        Solids.Box(new Vector3(-20, 0, -1.1f), new Vector3(20, 30, -1));
        World.SetPinch(5);
        World.Move(Vector3.UnitY);
        var random = new Random(5);
        for (var i = 0; i < 900; i++)
        {
            // The first swipe comes at frame 75, when the camera has had time to settle, and a new
            // one replaces it every 15 frames.
            if (i % 15 == 0 && i > 60)
                World.SetSwipe(new Vector2(random.Next(-1200, 1200), random.Next(-400, 400)));

            Host.Step(1, 0.005f + random.NextSingle() * 0.04f);
            Assert.True(View.Position is { Z: > -1, Y: > 0 }, $"Frame {i} is seen from {View.Position}.");
        }
    }

    [Theory]
    [InlineData(0.3f)]
    [InlineData(0.4f)]
    public void An_avatar_that_the_camera_is_pushed_into_or_close_to_is_hidden(float wallDistance)
    {
        Enter();
        var avatarLayer = Layers.Mask(StageLayers.Player);
        // The box is solid from the wall distance up to z = 1, which leaves the camera only a few
        // decimetres behind the avatar.
        var wall = Solids.Box(new Vector3(-5, 0, wallDistance), new Vector3(5, 5, 1));
        Host.Step(10);
        Assert.Equal(0u, World.camera!.CullingMask & avatarLayer);

        wall.Owner.Destroy();
        // Coming back takes some frames because the camera eases out; the avatar's layer must be
        // in the mask again by then.
        Host.Step(60);
        Assert.Equal(avatarLayer, World.camera.CullingMask & avatarLayer);
    }

    [Theory]
    [InlineData(PlayerState.Normal, 0.8f)]
    [InlineData(PlayerState.Chair, 0.5f)]
    public void Whoever_looks_up_from_close_behind_their_avatar_sees_them(PlayerState state, float distance)
    {
        Enter();
        Controller.PlayerCore!.PlayerState = state;
        // A pinch changes the distance by an amount, so the default is subtracted to arrive at the
        // wanted one: with 2.7 as the default, 0.8 needs a pinch of -1.9.
        World.SetPinch(distance - new Zoom().Distance);
        World.SetSwipe(new Vector2(0, 330));
        Host.Step(90);

        // At 0.15 degrees a unit, the swipe of 330 looks up by 49.5 degrees, which reads as 360 -
        // 49.5 = 310.5 in Euler angles.
        Assert.InRange(View.EulerAngles.X, 305, 315);
        Assert.NotEqual(0u, World.camera!.CullingMask & Layers.Mask(StageLayers.Player));
    }

    [Theory]
    [InlineData(2, 1.7f, 2)]
    [InlineData(0.7f, 1.4f, 1.6f)]
    public void A_wall_that_is_seen_from_within_only_stops_the_camera_unless_it_would_push_it_at_the_avatar(
        float wallDistance, float nearest, float farthest)
    {
        Enter();
        HoldStill();
        Host.Step(200);
        // The settled camera is 2.7 from the point it turns around, so going forward by that much
        // finds the pivot. It has to be measured before the wall goes up.
        var pivot = View.Position + View.Forward * 2.7f;
        var wall = Solids.Box(new Vector3(-9, 0, pivot.Z + wallDistance), new Vector3(9, 5, pivot.Z + wallDistance + 0.2f));
        wall.Owner.Layer = Layers.Named(StageLayers.Shell);
        Host.Step(90);

        // A wall at 2 stops the camera just in front of it. A wall at 0.7 would push it too near
        // to the avatar, so it stays at about 1.5, beyond the wall.
        Assert.InRange(Vector3.Distance(pivot, View.Position), nearest, farthest);
    }

    [Fact]
    public void Photo_mode_takes_over_the_view_goes_with_the_avatar_stops_at_walls_and_gives_the_view_back()
    {
        Enter();
        HoldStill();
        World.SetSwipe(new Vector2(200, -100));
        Host.Step(200);
        var position = View.Position;
        var rotation = View.Rotation;
        World.ChangeCameraMode(CameraMode.Photo);
        // Every frame is compared, not just the last, so that a short jump at the change of mode
        // is caught too.
        for (var i = 0; i < 60; i++)
        {
            Host.Step();
            AssertNear(position, View.Position, within: 1e-3f);
            Assert.Equal(0, MathUtil.Angle(rotation, View.Rotation), 0.06f);
        }

        Assert.Equal(47.2f, World.camera!.FieldOfView, 0.1f);
        var eyes = World.currentVRM!.GetComponent<FirstPerson>()!.EyePoint;
        AssertNear(eyes, Controller.CameraManager.Focus.FocusPoint, within: 0.01f);

        Player.Position += Vector3.UnitX;
        // A single frame is enough here: in photo mode the camera moves along with the avatar at
        // once instead of easing after it.
        Host.Step();
        AssertNear(position + Vector3.UnitX, View.Position, within: 0.01f);
        World.SetPinch(-1);
        Host.Step(90);
        AssertNear(position + Vector3.UnitX + View.Forward, View.Position, within: 0.01f);
        // The pan is far larger than the room below the camera, so the floor has to stop it, a
        // little above zero.
        World.SetPan(new Vector2(0, 5000));
        Host.Step(90);
        Assert.InRange(View.Position.Y, 0.05f, 0.2f);

        World.ChangeCameraMode(CameraMode.ThirdPerson);
        for (var i = 0; i < 120; i++)
        {
            Host.Step();
            Assert.True(View.Position.Y > 0, $"Frame {i} is seen from under the floor.");
        }

        // Only the player's own move of one unit remains; the pinch and the pan of photo mode must
        // leave no trace in the third-person view.
        AssertNear(position + Vector3.UnitX, View.Position, within: 0.1f);
        Assert.Equal(47.2f, World.camera.FieldOfView);
    }

    [Fact]
    public void The_camera_of_a_spot_stays_live_in_photo_mode_is_steered_without_roll_and_stops_at_walls()
    {
        Enter();
        Solids.Box(new Vector3(3, 0, -9), new Vector3(3.1f, 5, 9));
        var spot = new SceneObject("Spot").AddComponent<VirtualCamera>().Transform;
        spot.Position = new Vector3(5, 2, 0);
        // The roll of 20 degrees is there to be dropped. The swipe of 250 then turns the yaw by 20
        // degrees, from 10 to 30.
        spot.EulerAngles = new Vector3(0, 10, 20);
        World.ChangeCameraMode(CameraMode.Photo);
        Host.Step();
        World.SetSwipe(new Vector2(250, 0));
        Host.Step(90);
        AssertNear(new Vector3(5, 2, 0), View.Position);
        Assert.Equal(0, MathUtil.Angle(MathUtil.Euler(0, 30, 0), View.Rotation), 0.1f);

        // At a yaw of 30 degrees, 6 units back would change x by -3, from 5 to 2. The wall ends at
        // 3.1, so the camera must stop just before that.
        World.SetPinch(6);
        Host.Step(90);
        Assert.InRange(View.Position.X, 3.15f, 3.3f);
    }

    [Theory]
    [InlineData(0.05f, "Default")]
    [InlineData(0.3f, StageLayers.Shell)]
    public void The_camera_of_a_photo_stops_at_the_nearer_of_two_walls(float distance, string layerBehind)
    {
        Enter();
        Solids.Box(new Vector3(2, 0, -9), new Vector3(2.1f, 5, 9));
        // The second wall tempts the camera past the first, once as an ordinary wall and once as
        // one that is seen from within only. In both cases the nearer wall has to hold.
        Solids.Box(new Vector3(2.3f, 0, -9), new Vector3(2.4f, 5, 9)).Owner.Layer = Layers.Named(layerBehind);
        var spot = new SceneObject("Spot").AddComponent<VirtualCamera>().Transform;
        spot.Position = new Vector3(2 - distance, 2, 0);
        spot.EulerAngles = new Vector3(0, 90, 0);
        World.ChangeCameraMode(CameraMode.Photo);
        Host.Step();

        World.SetPinch(-9);
        Host.Step(90);

        Assert.InRange(View.Position.X, 1.85f, 2);
    }

    [Fact]
    public void The_camera_of_a_photo_comes_in_through_a_wall_that_is_seen_from_within_only_but_not_out_again()
    {
        Enter();
        Host.Step(200);
        var start = View.Position.Z;
        // The wall stands between the camera and the avatar, so the pinch of -1 leads through it
        // from outside.
        var wall = Solids.Box(new Vector3(-9, 0, start - 0.5f), new Vector3(9, 5, start - 0.3f));
        wall.Owner.Layer = Layers.Named(StageLayers.Shell);
        World.ChangeCameraMode(CameraMode.Photo);
        Host.Step();
        World.SetPinch(-1);
        Host.Step(90);
        Assert.InRange(View.Position.Z, start - 1.1f, start - 0.8f);

        World.SetPinch(2);
        Host.Step(90);
        // Two units back would end at about start + 1. The inner face at start - 0.5 now holds the
        // camera, 5 to 15 cm before it.
        Assert.InRange(View.Position.Z, start - 0.65f, start - 0.55f);
    }
}
