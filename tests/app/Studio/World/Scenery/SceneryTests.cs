using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World;

namespace Kelvo.Tests;

public sealed class SceneryTests : SpotTest
{
    [Theory]
    [InlineData(RotateMode.Y, 0, -10, 359.8f)]
    [InlineData(RotateMode.X, 350, 1000, 10)]
    [InlineData(RotateMode.Z, 30, 0, 30)]
    public void A_kinematic_rotator_drives_one_angle_and_keeps_it_within_a_turn(
        RotateMode mode, float from, float speed, float expected)
    {
        var angles = new Vector3(20, 40, 60);
        var wheel = new SceneObject("Wheel");
        wheel.Transform.EulerAngles = angles;
        var rotator = wheel.AddComponent(new KinematicRotate { RotateMode = mode, Angle = from, DegreesASecond = speed });

        Host.StepUntil(() => MathUtil.Angle(MathUtil.Euler(angles), wheel.Transform.Rotation) > 1);

        angles[(int)mode] = expected;
        Assert.Equal(expected, rotator.Angle, 0.001f);
        Assert.InRange(MathUtil.Angle(MathUtil.Euler(angles), wheel.Transform.Rotation), 0, 0.1f);
    }

    [Fact]
    public void Packed_rotators_turn_their_objects_and_what_is_solid_of_them()
    {
        Thing("Vane", There, new Rotate()).Transform.EulerAngles = new Vector3(90, 0, 0);
        var bar = new BoxCollider { Size = new(4, 0.2f, 0.2f) };
        Thing("Bar", new(10, 3, 0), bar, new KinematicRotate { DegreesASecond = 45 });
        Enter();
        var (vane, turned) = (Find("Vane").Transform, Find<KinematicRotate>("Bar"));
        var before = vane.Rotation;
        turned.Angle = 0;

        Run(2);

        AssertNear(before * MathUtil.Euler(0, 20, 0), vane.Rotation, 0.001f);
        Assert.True(PhysicsWorld.Raycast(new Ray(new(10, 5, 1.8f), -Vector3.UnitY), out _, 3));
    }

    [Fact]
    public void A_light_map_record_keeps_what_its_renderer_had()
    {
        var record = new LightMapData();
        Thing("Wall", There, new MeshRenderer { LightmapIndex = 2, LightmapScaleOffset = new(1, 2, 3, 4) }, record);
        record.GetInfo();

        Enter();

        var info = Find<LightMapData>("Wall").Info;
        Assert.Same(Find<MeshRenderer>("Wall"), info.renderer);
        Assert.Equal((2, new Vector4(1, 2, 3, 4)), (info.lightmapIndex, info.lightmapOffsetScale));
    }
}
