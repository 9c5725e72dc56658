using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.UI;

namespace Kelvo.Main.Showroom;

/// <summary>
/// The scene that the program opens with: the default character under a studio light, and a camera to walk round her.
/// </summary>
public sealed class Showroom(string contentFolder) : Component, ILateUpdate
{
    private const float LightPitch = 33, LightYaw = -22.5f;

    /// <summary>
    /// How much of the camera's turn the light shares: enough to keep the face lit, not so much that the shade stands still.
    /// </summary>
    private const float LightFollowing = 0.67f;

    private static readonly Color Background = new Color32(232, 237, 247);

    private Camera camera = null!;
    private Light light = null!;

    public ShowroomViewModel ViewModel { get; private set; } = null!;

    protected override void OnCreated()
    {
        camera = new SceneObject("PreviewCamera", Owner)
            .AddComponent(new Camera { FieldOfView = CameraViewModel.Fov, BackgroundColor = Background });
        light = new SceneObject("PreviewLight", Owner).AddComponent<Light>();
        ViewModel = new ShowroomViewModel(new Resources(), camera.Owner.AddComponent<PreviewCameraController>(), contentFolder);

        var canvas = UICanvas.Create().Owner;
        canvas.AddComponent<CanvasScaler>();
        new ShowroomTransform { BindingContext = ViewModel }.Place(canvas);
        ViewModel.Load();
    }

    protected override void OnDestroyed() => ViewModel.Dispose();

    public void LateUpdate()
    {
        // Behind the character the light catches up with the camera, so that it does not leap as the angle wraps.
        var yaw = camera.Transform.EulerAngles.Y;
        var lag = (1 - LightFollowing) * MathF.Sin(yaw * MathUtil.DegreesToRadians) * MathUtil.RadiansToDegrees;
        light.Transform.LocalEulerAngles = new Vector3(LightPitch, LightYaw + yaw - lag, 0);
    }
}
