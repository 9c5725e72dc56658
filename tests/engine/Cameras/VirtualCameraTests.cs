/*
 * Checks how a CameraBrain chooses, announces and blends between virtual cameras, and how smoothed
 * gestures move a camera's owner. The constructor puts a Camera and the brain on one object and
 * sets a blend of one second. Tests place cameras on the x axis with At, change them and step the
 * host, since a change shows only after a step.
 */
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Cameras;

public sealed class VirtualCameraTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly CameraBrain brain;

    public VirtualCameraTests() =>
        brain = new SceneObject("Main").AddComponent<Camera>().Owner.AddComponent(new CameraBrain { BlendSeconds = 1 });

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_highest_priority_is_live_and_of_equals_the_latest()
    {
        var heard = new List<string>();
        brain.Activated.AddListener(change => heard.Add($"{change.Previous?.Name}>{change.Live.Name}"));
        var first = At("A", 0);
        // Low at 9 loses to A's default priority, so the first step reports only ">A". B wins as
        // the later of two equals, and A returns with 11. Once A is destroyed Previous is null,
        // hence ">B".
        Action[] changes =
        [
            () => At("Low", 1).Priority = 9,
            () => At("B", 2),
            () => first.Priority = 11,
            () => first.Owner.DestroyNow(),
        ];
        foreach (var change in changes)
        {
            change();
            host.Step(2);
        }

        Assert.Equal([">A", "A>B", "B>A", ">B"], heard);
    }

    [Fact]
    public void A_change_is_announced_at_the_old_pose_and_then_blended_with_a_level_horizon()
    {
        At("A", 2).Transform.EulerAngles = new Vector3(30, 300, 0);
        host.Step();
        var poseAtEvent = Vector3.Zero;
        brain.Activated.AddListener(_ => poseAtEvent = brain.Transform.Position);
        var next = At("B", 6);
        next.FieldOfView = 20;
        next.Transform.EulerAngles = new Vector3(30, 80, 0);

        // This is half of the one-second blend: x has gone from 2 to 4 on its way to 6. The yaw
        // takes the short way from 300 to 440 degrees, so its middle is 370, which is 10.
        host.Step(2, 0.25f);
        Assert.Equal(new Vector3(2, 0, 0), poseAtEvent);
        AssertNear(new Vector3(4, 0, 0), brain.Transform.Position);
        Assert.Equal(0, MathUtil.Angle(MathUtil.Euler(30, 10, 0), brain.Transform.Rotation), 0.1f);
        Assert.Equal(30, brain.Camera.FieldOfView, 1e-3f);

        host.Step(2, 0.25f);
        AssertNear(new Vector3(6, 0, 0), brain.Transform.Position);
    }

    [Fact]
    public void A_change_cuts_only_where_it_would_go_through_a_wall()
    {
        brain.Walls = 1 << Layers.Default;
        // The box lies between A and B, so the brain stands at 6 after a single step. The way from
        // 6 to 10 is free, and half a second leads to 8.
        Solids.Box(new Vector3(3, -1, -1), new Vector3(4, 1, 1));
        At("A", 2);
        host.Step();
        At("B", 6);
        host.Step(1, 0.25f);
        Assert.Equal(6, brain.Transform.Position.X);

        At("C", 10);
        host.Step(2, 0.25f);
        Assert.Equal(8, brain.Transform.Position.X, 0.01f);

        host.Step(4, 0.25f);
        // A way this short has hardly any direction, yet looking for walls along it must log no
        // error.
        At("D", 10.000005f);
        host.Step();
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(120)]
    public void Gestures_arrive_softly_and_whole_at_any_frame_rate(int framesPerSecond)
    {
        var target = At("A", 0).Owner;
        var zoom = target.AddComponent(new SmoothTranslation { Target = target, FirstDirection = Vector3.UnitZ, Damping = 10 });
        var turn = target.AddComponent(new SmoothRotation { Target = target, Multiplier = 2 });
        // 45 times the multiplier turns forward to +X, so the later Translate along FirstDirection
        // moves in x. At damping 10, 0.1 s covers 1 - 1/e of the 3 units, about 1.9, in 2 frames
        // or in 12.
        turn.Rotate(new Vector2(45, 0));
        host.Step(2 * framesPerSecond, 1f / framesPerSecond);
        zoom.Translate(new Vector2(3, 0));
        host.Step(framesPerSecond / 10, 1f / framesPerSecond);
        AssertNear(new Vector3(3 * (1 - 1 / MathF.E), 0, 0), target.Transform.Position, 1e-3f);

        // Asks for 1000 degrees of pitch, which must stop one degree short of straight up.
        turn.Rotate(new Vector2(0, 500));
        host.Step(2 * framesPerSecond, 1f / framesPerSecond);
        Assert.Equal(1, MathUtil.Angle(Vector3.UnitY, target.Transform.Forward), 0.1f);
    }

    private static VirtualCamera At(string name, float x)
    {
        var camera = new SceneObject(name).AddComponent<VirtualCamera>();
        camera.Transform.Position = new Vector3(x, 0, 0);
        return camera;
    }
}
