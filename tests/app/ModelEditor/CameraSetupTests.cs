/*
 * Checks where the preview camera goes when the editor frames the face, hair, body or whole
 * figure. A small hand-made skeleton is passed to the setup methods through Frame, and the results
 * are read from a real camera controller.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main;
using Kelvo.Main.ModelEditor;
using Transform = KelvoCore.Common.Types.Transform;

namespace Kelvo.Tests;

public sealed class CameraSetupTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly PreviewCameraController controller = new SceneObject("Camera").AddComponent<PreviewCameraController>();

    /// <summary>
    /// Left and right mirror each other, so a point midway between the eyes or the feet lies at x =
    /// 0.
    /// </summary>
    private readonly Dictionary<HumanBone, Transform> bones = new()
    {
        [HumanBone.Hips] = At(0, 0.9f, 0),
        [HumanBone.Head] = At(0, 1.35f, 0),
        [HumanBone.LeftEye] = At(-0.03f, 1.41f, 0.08f),
        [HumanBone.RightEye] = At(0.03f, 1.41f, 0.08f),
        [HumanBone.LeftFoot] = At(-0.1f, 0.1f, 0),
        [HumanBone.RightFoot] = At(0.1f, 0.1f, 0),
    };

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("Face", 1.46f, 1)]
    [InlineData("Hair", 1.485f, 1)]
    [InlineData("Body", 0.925f, 3.9f)]
    [InlineData("Home", 0.85f, 4.125f)]
    public void A_framing_glides_to_a_place_that_it_measures_from_the_bones(string framing, float height, float distance)
    {
        Frame(framing);

        Assert.True(controller.IsAnimating);
        // No step has run since the call, so the goals are compared and not the camera's current
        // place.
        Assert.Equal(height, controller.LookAtGoal.Y, 1e-4f);
        Assert.Equal(distance, controller.DistanceGoal, 1e-4f);
    }

    [Fact]
    public void Without_eyes_only_the_body_framing_moves_the_camera_and_does_so_at_once()
    {
        // One missing eye is enough to make the face, hair and home framings do nothing.
        bones.Remove(HumanBone.LeftEye);
        Array.ForEach(["Face", "Hair", "Home"], Frame);
        Assert.False(controller.IsAnimating);

        Frame("Body");
        // Reads the current values, since the fallback of the body framing jumps to its place
        // without gliding.
        Assert.Equal((false, -1, 5), (controller.IsAnimating, controller.CurrentLookAt.Y, controller.CurrentDistance));
    }

    private static Transform At(float x, float y, float z) => Transform.Identity with { Position = new Vector3(x, y, z) };

    private void Frame(string framing)
    {
        // The declared delegate type is what lets the switch convert these method names. A name
        // that is not listed falls through to the home framing.
        CameraSetupDelegate setup = framing switch
        {
            "Face" => CameraSetupUtil.SetupCameraForFace,
            "Hair" => CameraSetupUtil.SetupCameraForHair,
            "Body" => CameraSetupUtil.SetupCameraForBody,
            _ => CameraSetupUtil.SetupCameraForHome,
        };
        setup(new CameraViewModel(new Resources(), controller, null), new Dictionary<string, Transform>(), bones, false);
    }
}
