/*
 * Checks single camera steps by calling the camera's parts directly, without entering a world. The
 * tests place a rig, feed a part through calls such as OnRotate or OnZoom, run Update and compare
 * the pose with a number worked out by hand. xUnit makes a new instance for each case, so host and
 * rig start afresh.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Camera;

namespace Kelvo.Tests;

public sealed class CameraStepTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly SceneTransform rig = new SceneObject("Rig").Transform;

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The numbers fit a film 36 wide and 24 high that loses height once the picture is wider than
    /// 1.5. At 16:9 the height is 36 / (16 / 9) = 20.25, and 2 * atan(10.125 / 50) gives 22.90
    /// degrees. A narrower picture keeps the full 24.
    /// </summary>
    [Theory]
    [InlineData(50, 1.5f, 26.99f)]
    [InlineData(50, 0.5625f, 26.99f)]
    [InlineData(50, 16f / 9, 22.90f)]
    [InlineData(50, 2, 20.41f)]
    [InlineData(24, 1.5f, 53.13f)]
    public void A_wide_picture_is_cut_from_the_width_of_the_film(float focalLength, float aspect, float fieldOfView) =>
        Assert.Equal(fieldOfView, CameraManager.FocalLengthToFov(focalLength, aspect), 0.01f);

    [Theory]
    [InlineData(0, 0.1f)]
    [InlineData(3, 0.37f)]
    [InlineData(6, 1)]
    public void The_faster_the_player_the_more_of_the_way_a_step_covers(float speed, float share)
    {
        var avatar = PlaceholderAvatar.Create();
        var animator = avatar.GetComponent<Animator>()!;
        // The rig starts one unit behind the head along the running direction, so the distance it
        // covers equals the share.
        var start = rig.Position = animator.GetBone(HumanBone.Head)!.Transform.Position - Vector3.UnitX;
        var follow = new FollowTarget();
        follow.SetTarget(animator, avatar.AddComponent(new RigidBody { Velocity = Vector3.UnitX * speed }));
        follow.Update(rig);
        AssertNear(start + Vector3.UnitX * share, rig.Position);
    }

    [Fact]
    public void A_swipe_is_followed_by_a_share_and_its_pitch_is_limited_at_the_step()
    {
        var look = new LookTarget();
        rig.EulerAngles = new Vector3(0, 180, 0);
        // The 100 units turn the yaw by 15 degrees and a step covers 0.3 of that, hence 184.5. The
        // two pitches cancel out only because the limit waits for Update; a limit inside OnRotate
        // would leave a remainder.
        look.OnRotate(new Vector2(100, 1000));
        look.OnRotate(new Vector2(0, -1000));
        look.Update(rig);
        Assert.Equal(0, MathUtil.Angle(MathUtil.Euler(0, 184.5f, 0), rig.Rotation), 0.06f);

        look.OnRotate(new Vector2(0, 1000));
        look.Update(rig);
        Assert.Equal(new Vector2(195, -60), look.Rotation);
    }

    [Fact]
    public void The_camera_eases_out_to_the_zoom_and_in_to_a_wall_but_passes_through_triggers()
    {
        var camera = new SceneObject("Camera", rig.Owner).Transform;
        var zoom = new Zoom();
        zoom.OnZoom(2.3f);
        var wall = Solids.Box(new Vector3(-5, -5, -2), new Vector3(5, 5, -1), isTrigger: true);
        // A step covers 0.2 of the way: from 2.7 out to 5 that is 0.46, and in to the wall at 1 it
        // is 0.34. Step puts the camera back first, so the second result does not build on the
        // first.
        Assert.Equal(-3.16f, Step(), 1e-3f);
        wall.IsTrigger = false;
        Assert.Equal(-2.36f, Step(), 1e-3f);

        float Step()
        {
            camera.LocalPosition = new Vector3(0, 0, -2.7f);
            new WallClip().Update(rig, camera, zoom);
            return camera.LocalPosition.Z;
        }
    }
}
