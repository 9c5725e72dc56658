/*
 * Checks how a preview camera orbits a point, with the view model turning layout, moves and
 * gestures into the state of an orbit controller and a scissor. The model has to know both the
 * screen height and the height of the model area before a move takes effect, which LayOut
 * provides. The glide tests also drive the controller directly.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class PreviewCameraTests : IDisposable
{
    private static readonly Vector3 Face = new(0, 1.4f, 0);

    private readonly TestHost host = new();
    private readonly Camera camera;
    private readonly PreviewCameraController orbit;
    private readonly Scissor scissor;
    private readonly CameraViewModel model;

    public PreviewCameraTests()
    {
        camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = CameraViewModel.Fov });
        orbit = camera.Owner.AddComponent<PreviewCameraController>();
        scissor = camera.Owner.AddComponent<Scissor>();
        model = new CameraViewModel(new Resources(), orbit, scissor);
    }

    private float Reach => Vector3.Distance(camera.Transform.Position, orbit.CurrentLookAt);

    public void Dispose() => host.Dispose();

    /// <summary>
    /// An area of 1000 on a screen of 2000 is its upper half, whose middle is at 0.75. The distance
    /// grows by 2000 / 1000 to 4, and the tilt is atan(tan 15° / 2) = 7.6307°. A top inset of 200
    /// enlarges only the drawn part, to 1200 / 2000 = 0.6.
    /// </summary>
    [Theory]
    [InlineData(1000, 0, 7.6307f, 0.75f, 0.5f)]
    [InlineData(1000, 200, 7.6307f, 0.75f, 0.6f)]
    [InlineData(2000, 0, 0, 0.5f, 1)]
    public void The_point_shows_in_the_middle_of_the_model_area(
        float area, float topInset, float tilt, float shownAt, float drawn)
    {
        LayOut(area);
        model.SetSafeAreaInsets(new Vector4(1, 2, 3, topInset));
        model.MoveImmediatelyTo(Face, distance: 2, altitude: -20, azimuth: 130);

        Assert.Equal(tilt, orbit.CurrentTilt, 1e-3f);
        Assert.Equal(2 * 2000 / area, Reach, 1e-4f);
        AssertNear(new Vector3(0.5f, shownAt, 0), camera.WorldToViewport(Face) with { Z = 0 }, 1e-3f);
        // A negative altitude lifts the camera: the direction is (cos 20° · sin 130°, sin 20°, cos
        // 20° · cos 130°).
        AssertNear(new Vector3(0.7198f, 0.342f, -0.604f), (camera.Transform.Position - Face) / Reach, 1e-3f);
        Assert.Equal(new Rect(0, 1 - drawn, 1, drawn), scissor.Rect);
    }

    [Fact]
    public void A_move_and_gestures_before_the_layout_is_known_wait_for_it()
    {
        model.SetScreenHeight(2000);
        model.MoveImmediatelyTo(Face, distance: 2, altitude: 0, azimuth: 0);
        model.HandlePan(new Vector2(0, 5));
        model.HandlePinch(0.1f);
        host.Step();
        Assert.Equal(Vector3.Zero, camera.Transform.Position);

        model.SetModelAreaHeight(1000);
        host.Step();
        // The move alone shows, at 2 * 2000 / 1000 = 4; the pan and the pinch made before the
        // layout was known leave no trace.
        Assert.Equal(Face with { Z = 4 }, camera.Transform.Position);
    }

    [Fact]
    public void Gestures_turn_raise_and_zoom_within_the_limits()
    {
        LayOut(1000);
        model.MoveImmediatelyTo(Face, distance: 2, altitude: 0, azimuth: 0);
        model.HandleDelta(new Vector2(-1300, 500));
        model.HandlePan(new Vector2(70, 100));
        Assert.Equal((-30, 0), (MathF.Round(orbit.CurrentAzimuth, 3), orbit.CurrentAltitude));
        AssertNear(new Vector3(0, 1, 0), orbit.CurrentLookAt, 1e-3f);

        // The first pinch takes a quarter off the reach of 4. The other two overshoot and are held
        // at 1 and 10.
        foreach (var (pinch, reach) in ((float, float)[])[(-0.25f, 3), (-2, 1), (50, 10)])
        {
            model.HandlePinch(pinch);
            host.Step();
            Assert.Equal(reach, Reach, 1e-4f);
        }
    }

    [Fact]
    public void A_glide_eases_the_reach_drops_gestures_and_yields_only_to_force()
    {
        orbit.MoveWithAnimationTo(Vector3.Zero, distance: 4, distanceScale: 3, altitude: 0, azimuth: -90, tilt: 0, duration: 1);
        Assert.Throws<ArgumentOutOfRangeException>(() => orbit.MoveWithAnimationTo(Face, 1, 1, 0, 0, 0, duration: 0));
        host.Step(seconds: 0.25f);
        // The reach eases from 4 to 12 by 3t² - 2t³, which is 0.15625 at a quarter of the time. At
        // half time it is 8 and the azimuth -45, read as 315; the forced tilt ends the glide
        // there, so 60 more steps change nothing.
        Assert.Equal(4 + 8 * 0.15625f, Reach, 1e-4f);

        model.HandleDelta(new Vector2(100, 0));
        host.Step(seconds: 0.25f);
        orbit.AddTilt(5, force: true);
        host.Step(60);
        Assert.Equal((8, 315, 5), (MathF.Round(Reach, 3), MathF.Round(orbit.CurrentAzimuth, 2), orbit.CurrentTilt));
    }

    [Fact]
    public void A_new_layout_keeps_the_goal_of_a_running_glide()
    {
        LayOut(2000);
        model.MoveWithAnimationTo(Face, distance: 1.5f, altitude: -10, azimuth: 40, duration: 5);
        host.Step(10);
        model.SetModelAreaHeight(1000);
        host.Step(20);

        Assert.False(orbit.IsAnimating);
        // The goal set before the change still holds, while scale and tilt follow the new area:
        // 2000 / 1000 = 2. The altitude of -10 reads as 350.
        Assert.Equal((Face, 1.5f, 2), (orbit.CurrentLookAt, orbit.CurrentDistance, orbit.CurrentDistanceScale));
        AssertNear(
            new Vector3(350, 40, 7.6307f), new Vector3(orbit.CurrentAltitude, orbit.CurrentAzimuth, orbit.CurrentTilt), 1e-3f);
    }

    /// <summary>
    /// The sum is held between -80 and 80: -80 - 150 stays at -80, and 30 + 70 stops at 80. The
    /// first case shows that a negative altitude is carried on as such, not as 350.
    /// </summary>
    [Theory]
    [InlineData(-10, 1, -9)]
    [InlineData(-80, -150, -80)]
    [InlineData(30, 70, 80)]
    public void The_altitude_goes_on_from_where_a_glide_left_it(float from, float delta, float expected)
    {
        orbit.MoveWithAnimationTo(Face, 2, 1, from, 0, 0, duration: 0.1f);
        host.Step(10);
        orbit.AddToAltitude(delta, force: false);

        Assert.Equal(expected, orbit.CurrentAltitude, 1e-2f);
    }

    private void LayOut(float modelArea)
    {
        model.SetScreenHeight(2000);
        model.SetModelAreaHeight(modelArea);
        host.Step(30);
    }
}
