using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Main.ModelEditor;

namespace Kelvo.Main;

/// <summary>The cameras that show and photograph the character, each with a light of its own.</summary>
public sealed class PreviewRig : Component, ILateUpdate
{
    private const float LightPitch = 33, LightYaw = -22.5f;

    /// <summary>
    /// How much of the camera's turn the light shares: enough to keep the face lit, not so much that the shade stands still.
    /// </summary>
    private const float LightFollowing = 0.67f;

    private static readonly Color Background = new Color32(232, 237, 247);

    public PreviewCameraController Controller { get; private set; } = null!;

    public Scissor Scissor { get; private set; } = null!;

    public Light Light { get; private set; } = null!;

    /// <summary>It sees only the copy that is photographed, which stands in the same place as the character.</summary>
    public Camera ThumbnailCamera { get; private set; } = null!;

    public void LateUpdate()
    {
        if (!Light.Enabled)
            return;

        // Behind the character the light catches up with the camera, so that it does not leap as the angle wraps.
        var yaw = Controller.Transform.EulerAngles.Y;
        var lag = (1 - LightFollowing) * MathF.Sin(yaw * MathUtil.DegreesToRadians) * MathUtil.RadiansToDegrees;
        Light.Transform.LocalEulerAngles = new Vector3(LightPitch, LightYaw + yaw - lag, 0);
    }

    protected override void OnCreated()
    {
        var shown = Layers.Mask("Default");
        var camera = AddCamera("PreviewCamera", shown).Owner;
        Controller = camera.AddComponent<PreviewCameraController>();
        Scissor = camera.AddComponent<Scissor>();
        camera.AddComponent<PreviewBackdrop>();
        Light = AddLight("PreviewLight", shown);
        Light.Enabled = false;

        ThumbnailCamera = AddCamera("ThumbnailCamera", Layers.Mask(ThumbnailModel.LayerName));
        AddLight("ThumbnailLight", ThumbnailCamera.CullingMask);
    }

    private Camera AddCamera(string name, uint layers) => new SceneObject(name, Owner).AddComponent(
        new Camera { FieldOfView = CameraViewModel.Fov, BackgroundColor = Background, CullingMask = layers, Enabled = false });

    private Light AddLight(string name, uint layers)
    {
        var light = new SceneObject(name, Owner).AddComponent(new Light { CullingMask = layers });
        light.Transform.LocalEulerAngles = new Vector3(LightPitch, LightYaw, 0);
        return light;
    }
}
