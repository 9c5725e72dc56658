using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Studio.World.Camera;

/// <summary>Owns a world's main camera and its picture, and hands the gestures to the rig that serves the current mode.</summary>
public sealed class CameraManager : Component, ISceneLoadReceiver, IUpdate
{
    /// <summary>The size of the film in millimetres, to which the focal lengths refer.</summary>
    private static readonly Vector2 SensorSize = new(36, 24);

    private readonly CameraTargetTextureManager targetTextures = new();
    private IControllableCamera? currentRig;
    private FirstPerson? firstPerson;

    /// <summary>It draws only while it has a texture to draw into.</summary>
    [Setting]
    public required Engine.Drawing.Camera MainCamera { get; set; }

    [Setting]
    public required PostProcessProfileManager PostProcessProfileManager { get; set; }

    [Setting]
    public required FocusController Focus { get; set; }

    [Setting]
    public required ThirdPersonCamera ThirdPersonCamera { get; set; }

    /// <summary>The photo mode's lens, in millimetres, for a picture that is as high as the film.</summary>
    [Setting]
    public float FocalLength { get; set; } = 27.5f;

    public CameraMode Mode { get; private set; }

    public IReadOnlyList<IControllableCamera> ControllableCameras =>
        field ??= Owner.GetComponentsInTree<IControllableCamera>(includeInactive: true);

    private SceneObject PhotoTarget => field ??= LookAt.AddPhotoTarget(MainCamera.Owner);

    /// <summary>The angle from the bottom to the top of the largest picture of that shape that fits on the film.</summary>
    public static float FocalLengthToFov(float focalLength, float aspect) =>
        2 * MathF.Atan(MathF.Min(SensorSize.Y, SensorSize.X / aspect) / (2 * focalLength)) * MathUtil.RadiansToDegrees;

    public void SetCameraSettings(WorldSetting worldSetting)
    {
        MainCamera.FieldOfView = worldSetting.InitialFieldOfView;
        MainCamera.Near = worldSetting.NearClip;
        MainCamera.Far = worldSetting.FarClip;
        ThirdPersonCamera.Initialize(
            worldSetting.InitialCameraTransForm, worldSetting.LookTarget, worldSetting.WallClip, worldSetting.Zoom);
        ThirdPersonCamera.VirtualCamera.FieldOfView = worldSetting.InitialFieldOfView;
        foreach (var lens in Owner.GetComponentsInTree<VirtualCamera>(includeInactive: true))
        {
            lens.Near = worldSetting.NearClip;
            lens.Far = worldSetting.FarClip;
        }
    }

    public void SceneLoadCompleted(SceneController sceneController)
    {
        foreach (var rig in ControllableCameras)
            rig.Initialize(sceneController);

        ModeChange(CameraMode.ThirdPerson);
        Focus.Initialize();
        Focus.SetFocalLength(FocalLength);
        FocusOn(sceneController.CurrentVRM);
        sceneController.WorldEvents.OnInstantiateVRM.AddListener(FocusOn);
    }

    /// <summary>A mode that no rig serves leaves the gestures with the rig that has them.</summary>
    public void ModeChange(CameraMode mode)
    {
        Mode = mode;
        PhotoTarget.IsActive = mode == CameraMode.Photo;
        FindHead();
        foreach (var rig in ControllableCameras)
        {
            rig.Mode = mode;
            if (rig.Mode == mode)
                currentRig = rig;
        }

        if (mode != CameraMode.Photo || Owner.GetComponentInTree<VirtualCamera>() is not { } lens)
            return;

        // A wide picture takes less of the film's height, so with the same lens the view would jump closer.
        var focalLength = FocalLength * MathF.Min(1, SensorSize.X / SensorSize.Y / MainCamera.Aspect);
        lens.FieldOfView = FocalLengthToFov(focalLength, MainCamera.Aspect);
        Focus.SetFocalLength(focalLength);
    }

    public RenderTexture? ChangeTargetTexture(Vector2Int size)
    {
        targetTextures.ChangeTargetTexture(MainCamera, size);
        MainCamera.Enabled = true;
        return MainCamera.Target;
    }

    public void DisposeTargetTexture()
    {
        MainCamera.Enabled = false;
        MainCamera.Target = null;
        targetTextures.DisposeTargetTexture();
    }

    /// <summary>Draws the main camera's picture into a new texture, which is the caller's.</summary>
    public RenderTexture Capture(Vector2Int size, bool allowMSAA) =>
        targetTextures.Capture(MainCamera, size, allowMSAA, isAR: false);

    public void FocusScreenSpace(Vector2 coord) => Focus.FocusScreenSpace(coord);

    public void RevertFocusCoord() => Focus.RevertFocusCoord();

    public void SetSwipe(Vector2 input) => currentRig?.Rotate(input);

    public void SetPinch(float input) => currentRig?.Zoom(input);

    public void SetPan(Vector2 input) => currentRig?.Move(input);

    void IUpdate.Update()
    {
        if (Mode == CameraMode.Photo && firstPerson.Exists())
            Focus.FocusPoint = firstPerson.EyePoint;
    }

    protected override void OnDestroyed() => targetTextures.DisposeTargetTexture();

    private void FocusOn(SceneObject? avatar)
    {
        firstPerson = avatar?.GetComponent<FirstPerson>();
        FindHead();
    }

    private void FindHead() =>
        MainCamera.Owner.GetComponent<CullingNearestPlayer>()?.Head = Mode == CameraMode.Photo ? null : firstPerson;
}
