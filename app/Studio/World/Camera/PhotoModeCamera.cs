using Kelvo.Engine.Cameras;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.Camera.PhotoMode;

/// <summary>
/// The rig of the photo mode. It takes over the view where it is and keeps its offset to the avatar, while the gestures steer
/// whichever virtual camera is live. It must come after its gesture components, since it corrects what they have done.
/// </summary>
public sealed class PhotoModeCamera : Component, IControllableCamera, IUpdate
{
    private const uint Walls = 1 << Layers.Default;

    /// <summary>A cast that starts at a wall does not notice it, so the camera stops this far before.</summary>
    private const float Gap = 0.01f;

    private SceneController? sceneController;
    private PlayerCore? player;
    private SceneObject? steered;
    private Vector3 lastCameraPosition;
    private Vector3 lastVrmPosition;
    private Vector3 shownPosition;

    /// <summary>The rig's own virtual camera, its child.</summary>
    [Setting]
    public required SceneObject DefaultVirtualCamera { get; set; }

    [Setting]
    public required SmoothRotation Rotation { get; set; }

    [Setting]
    public required SmoothTranslation Pan { get; set; }

    [Setting]
    public required SmoothTranslation Dolly { get; set; }

    public CameraMode Mode
    {
        get => CameraMode.Photo;
        set => Owner.IsActive = value == Mode;
    }

    private Engine.Drawing.Camera? MainCamera => sceneController?.CameraManager.MainCamera.OrNull();

    public void Initialize(SceneController sceneController)
    {
        this.sceneController = sceneController;
        sceneController.WorldEvents.OnInstantiateVRM.AddListener(_ => OnAvatarChanged());
        MainCamera!.Owner.GetComponent<CameraBrain>()!.Activated.AddListener(
            change => SetControlVirtualCamera(change.Live.Owner));
    }

    public void Rotate(Vector2 input) => Rotation.Rotate(input);

    public void Zoom(float input) => Dolly.Translate(new Vector2(input, 0));

    public void Move(Vector2 input) => Pan.Translate(input);

    public void SetControlVirtualCamera(SceneObject virtualCamera)
    {
        steered = virtualCamera;
        shownPosition = virtualCamera.Transform.Position;
        Rotation.Target = virtualCamera;
        Pan.Target = virtualCamera;
        Dolly.Target = virtualCamera;
        if (virtualCamera == DefaultVirtualCamera)
            ResetCameraPosition();
    }

    public void ResetCameraPosition()
    {
        if (MainCamera is not { } camera)
            return;

        lastVrmPosition = sceneController!.CurrentVRM?.Transform.Position ?? lastVrmPosition;
        lastCameraPosition = camera.Transform.Position;
        shownPosition = lastCameraPosition;
        Transform.Position = lastCameraPosition;
        DefaultVirtualCamera.Transform.LocalPosition = Vector3.Zero;
        DefaultVirtualCamera.Transform.Rotation = camera.Transform.Rotation;
    }

    void IUpdate.Update()
    {
        // One that is no longer shown may just have been put back through a wall.
        if (steered is not { IsActiveInHierarchy: true })
            return;

        steered.Transform.EulerAngles = steered.Transform.EulerAngles with { Z = 0 };
        if (sceneController?.CurrentVRM is { } avatar)
            Transform.Position = avatar.Transform.Position + (lastCameraPosition - lastVrmPosition);

        StopAtWalls(steered.Transform);
    }

    /// <summary>Who comes back into a lost room arrives elsewhere, and is sought out there from the same side.</summary>
    private void OnAvatarChanged()
    {
        var former = player;
        player = sceneController!.PlayerCore;
        if (former is null || former == player || player?.Owner.GetComponent<CapsuleCollider>() is not { } body)
        {
            ResetCameraPosition();
            return;
        }

        var middle = body.Transform.TransformPoint(body.Center);
        MainCamera?.Transform.Position = middle - MainCamera.Transform.Forward * new Zoom().Distance;
        ResetCameraPosition();
        shownPosition = middle;
    }

    private void StopAtWalls(SceneTransform camera)
    {
        var step = camera.Position - shownPosition;
        var way = new Ray(shownPosition, MathUtil.Normalize(step));
        if (way.Direction != Vector3.Zero)
        {
            // A ball does not notice a wall that it touches from the start.
            var free = MathF.Min(FreeLength(way, step.Length(), WallClip.Clearance), FreeLength(way, step.Length(), 0));
            if (free < step.Length())
                camera.Position = way.Origin + way.Direction * free;
        }

        shownPosition = camera.Position;
    }

    /// <summary>How far a ball gets on a way of that length.</summary>
    private float FreeLength(Ray way, float length, float radius)
    {
        var free = Meets(Walls, out var wall) ? wall.Distance - Gap : length;

        // One that took over behind a shell may come in through it, but not leave its avatar's side of one.
        return Meets(Layers.Mask(StageLayers.Shell), out wall) && FacesAvatar(wall) ? MathF.Min(free, wall.Distance - Gap) : free;

        bool Meets(uint layers, out RaycastHit hit) =>
            PhysicsWorld.SphereCast(way, radius, out hit, length + Gap, layers, withTriggers: false);
    }

    private bool FacesAvatar(RaycastHit wall) =>
        sceneController?.CurrentVRM is { } avatar && Vector3.Dot(avatar.Transform.Position - wall.Point, wall.Normal) > 0;
}
