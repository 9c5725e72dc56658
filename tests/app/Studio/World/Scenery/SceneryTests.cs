/*
 * Puts rotators, a light map record, a sheet that gives way to the camera, and signs into scenes
 * and checks what they do as time runs. Most tests describe their objects with Thing, call Enter,
 * and look them up again with Find, since they check what is in the entered world. The longest one
 * moves a red sheet about and reads two pixels of small captured pictures, which tell whether it
 * is whole, cut open before the avatar, or hidden.
 */
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Camera;

namespace Kelvo.Tests;

public sealed class SceneryTests : SpotTest
{
    /// <summary>
    /// The results fit one step of 0.02 seconds: 0 - 10 * 0.02 is -0.2, which wraps to 359.8, and
    /// 350 + 1000 * 0.02 is 370, which wraps to 10.
    /// </summary>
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

        // Each starting angle is far from the wheel's own, so the first turn that is applied ends
        // the wait; Y, for example, goes from 40 to 359.8.
        Host.StepUntil(() => MathUtil.Angle(MathUtil.Euler(angles), wheel.Transform.Rotation) > 1);

        // The mode's number is the index of the driven angle. The other two must keep their
        // values.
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
        // From 0, two seconds at 45 degrees make a quarter turn, so the bar that lay along X
        // reaches from -2 to 2 along Z. The ray at 1.8 would have missed it before, and it ends at
        // height 2, so that nothing lower is hit.
        turned.Angle = 0;

        Run(2);

        // The turn of 20 degrees in two seconds is multiplied on the right, so it is about the
        // vane's own tilted axis and not the world's.
        AssertNear(before * MathUtil.Euler(0, 20, 0), vane.Rotation, 0.001f);
        Assert.True(PhysicsWorld.Raycast(new Ray(new(10, 5, 1.8f), -Vector3.UnitY), out _, 3));
    }

    [Fact]
    public void A_light_map_record_keeps_what_its_renderer_had()
    {
        var record = new LightMapData();
        Thing("Wall", There, new MeshRenderer { LightmapIndex = 2, LightmapScaleOffset = new(1, 2, 3, 4) }, record);
        // The record is filled before the world is entered, so what is read afterwards must have
        // come along with it, and its renderer must be the one in the world.
        record.GetInfo();

        Enter();

        var info = Find<LightMapData>("Wall").Info;
        Assert.Same(Find<MeshRenderer>("Wall"), info.renderer);
        Assert.Equal((2, new Vector4(1, 2, 3, 4)), (info.lightmapIndex, info.lightmapOffsetScale));
    }

    [Fact]
    public void What_hides_the_avatar_from_the_camera_behind_them_gives_way_but_not_in_a_place()
    {
        var mesh = new GpuMesh("Sheet")
        {
            Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)],
            Normals = [.. Enumerable.Repeat(Vector3.UnitZ, 4)],
        };
        mesh.SetSubmesh(0, [0, 1, 2, 3], MeshTopology.Quads);
        var red = new RenderMaterial(Engine.Drawing.Shader.UnlitName);
        red.SetColor("_Color", new Color(1, 0, 0));
        red.SetFloat("_CullMode", 0);
        red.SetKeyword(ClearSight.Keyword, true);
        var sheet = new MeshRenderer { Mesh = mesh, Material = red };
        Thing("Sheet", new(0, 1.4f, 1.5f), sheet, new ClearSight { Renderers = [sheet] });
        Host.Resize(640, 360);
        Enter();
        Find<MeshRenderer>("Sheet").OwnMaterials(); // as flowing water does
        Run(1);
        Assert.Equal((true, false), RedAtEdgeAndMiddle());

        // A wall behind which the camera is hides what hangs on it, but not what is beside it.
        var place = Find("Sheet").Transform;
        place.Position = place.Position with { Z = 0.6f };
        // Both walls begin at Z 0.9, just behind the sheet at 0.6. The first is only 0.1 wide and
        // leaves the sheet's edge visible; at a width of 4 it covers the whole sheet.
        var wall = new SceneObject("Wall") { Layer = Layers.Named(StageLayers.Shell) };
        var solid = wall.AddComponent(new BoxCollider { Center = new(0, 1, 2.9f), Size = new(0.1f, 4, 4) });
        Run(0.1f);
        Assert.Equal((true, false), RedAtEdgeAndMiddle());
        solid.Size = new(4, 4, 4);
        Run(0.1f);
        Assert.Equal((false, false), RedAtEdgeAndMiddle());

        // What that wall had hidden returns little by little.
        wall.DestroyNow();
        Host.Step(2);
        // Two frames after the wall has gone, at most nine tenths of the later red may be there,
        // which rules out a sheet that returns at once.
        var returning = Look().Pixels.Count(pixel => pixel.G == 0);
        Run(0.3f);
        Assert.InRange(returning, 0, 0.9f * Look().Pixels.Count(pixel => pixel.G == 0));

        // A post right behind them is in the way too, but the back of their own seat is not.
        place.Position = place.Position with { Z = 0.4f };
        Run(0.1f);
        Assert.False(RedAtEdgeAndMiddle().Middle);
        Controller.PlayerCore!.PlayerState = PlayerState.Chair;
        Run(0.1f);
        Assert.True(RedAtEdgeAndMiddle().Middle);

        // A wall beside them hides nothing.
        var wallpaper = Find<MeshRenderer>("Sheet").Material!;
        Controller.PlayerCore.PlayerState = PlayerState.Normal;
        place.Position = new Vector3(0.3f, 1.4f, 0);
        place.EulerAngles = new Vector3(0, -60, 0);
        Run(0.1f);
        // The picture without the keyword shows the uncut sheet. With _IsUpright set, the pixels
        // must equal it; before that they must differ, or the comparison would prove nothing.
        var withHole = Look();
        wallpaper.SetFloat("_IsUpright", 1);
        var whole = Look();
        wallpaper.SetKeyword(ClearSight.Keyword, false);
        Assert.Equal(whole.Pixels, Look().Pixels);
        Assert.NotEqual(whole.Pixels, withHole.Pixels);

        // But it is in the way between them and the camera.
        wallpaper.SetKeyword(ClearSight.Keyword, true);
        place.Position = new Vector3(0, 1.4f, 1.5f);
        place.EulerAngles = Vector3.Zero;
        Run(0.1f);
        Assert.Equal((true, false), RedAtEdgeAndMiddle());
        place.Position = place.Position with { Z = 0.15f };
        Run(0.1f);
        Assert.False(RedAtEdgeAndMiddle().Middle);

        // Right before the lens it would fill the picture.
        place.Position = Controller.CameraManager.MainCamera.Transform.TransformPoint(Vector3.UnitZ * 0.3f);
        Run(0.1f);
        Assert.Equal((false, false), RedAtEdgeAndMiddle());

        // A photo begins with the same view, but its user may go to what is near.
        Controller.CameraManager.ModeChange(CameraMode.Photo);
        Run(0.1f);
        Assert.Equal((false, false), RedAtEdgeAndMiddle());
        Controller.CameraManager.SetPinch(-1);
        Run(1);
        // The eye is read after the camera has had a second to move, since the sheet and the next
        // camera are both placed by it.
        var eye = Controller.CameraManager.MainCamera.Transform;
        place.Position = eye.TransformPoint(Vector3.UnitZ * 0.6f);
        Assert.True(RedAtEdgeAndMiddle().Edge);

        // The camera of a place shows everything.
        var ofPlace = new SceneObject("Place").AddComponent(new VirtualCamera { Priority = 99 });
        (ofPlace.Transform.Position, ofPlace.Transform.Rotation) = (eye.Position, eye.Rotation);
        Run(1);
        Assert.Equal((true, true), RedAtEdgeAndMiddle());

        (bool Edge, bool Middle) RedAtEdgeAndMiddle()
        {
            var picture = Look();
            return (picture[8, 45].G == 0, picture[80, 45].G == 0);
        }

        Picture Look()
        {
            // Without multisampling, pixels at the sheet's rim are not blended, which keeps the
            // test for a G of 0 sharp. The size has the shape of the 640 by 360 window. The pixels
            // must be read before the photo is destroyed.
            var photo = Controller.CameraManager.Capture(new Vector2Int(160, 90), allowMSAA: false);
            var picture = photo.ReadBack();
            photo.DestroyNow();
            return picture;
        }
    }

    [Fact]
    public void A_sign_never_looks_larger_than_from_a_few_metres_away()
    {
        Thing("Near", new(0.5f, 1.5f, 2), new SmallFromNear());
        Thing("Far", new(0, 1.5f, -9), new SmallFromNear());
        Enter();
        Run(2);

        var sign = Find("Near").Transform;
        // Nearer than 3.5 the scale is the distance divided by 3.5, so a sign at 1.75 would have
        // half its size and look as it does from 3.5. Farther away the scale stays 1.
        Assert.Equal(Vector3.Distance(CameraPosition, sign.Position) / 3.5f, sign.LocalScale.X, 0.01f);
        Assert.Equal(1, Find("Far").Transform.LocalScale.X);
    }
}
