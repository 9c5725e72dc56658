using Kelvo.Engine.Animation;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.Camera;

/// <summary>
/// The rig that follows the player. Its object is the pivot at the head, and its virtual camera lies behind that. Both move in
/// the physics steps and carry a <see cref="RigidBody"/>, so that between steps they are shown exactly as the player is.
/// </summary>
public sealed class ThirdPersonCamera : Component, IControllableCamera, IPhysicsUpdate, IUpdate
{
    private readonly FollowTarget followTarget = new();
    private LookTarget lookTarget = new();
    private WallClip wallClip = new();
    private Zoom zoom = new();
    private SceneController? sceneController;

    [Setting]
    public required VirtualCamera VirtualCamera { get; set; }

    public CameraMode Mode
    {
        get => CameraMode.ThirdPerson;
        set => Owner.IsActive = value == Mode;
    }

    /// <summary>Takes a world's settings; where it gives none, the rig keeps its own.</summary>
    public void Initialize(SceneTransform pose, LookTarget? worldLook, WallClip? worldClip, Zoom? worldZoom)
    {
        MoveTo(pose);
        lookTarget = worldLook ?? lookTarget;
        wallClip = worldClip ?? wallClip;
        zoom = worldZoom ?? zoom;
    }

    public void Initialize(SceneController sceneController)
    {
        this.sceneController = sceneController;
        sceneController.WorldEvents.OnInstantiateVRM.AddListener(Retarget);
        if (sceneController.CurrentVRM is { } avatar)
            Retarget(avatar);
    }

    public void Rotate(Vector2 input) => lookTarget.OnRotate(input);

    public void Zoom(float input) => zoom.OnZoom(input);

    public void Move(Vector2 input)
    {
    }

    public void Retarget(SceneObject avatar) => followTarget.SetTarget(
        avatar.GetComponent<Animator>(), avatar.GetComponentInParents<PlayerCore>()?.Owner.GetComponent<RigidBody>());

    public void ResetPosition()
    {
        if (sceneController is not null)
            MoveTo(sceneController.CameraManager.MainCamera.Transform);
    }

    void IPhysicsUpdate.PhysicsUpdate()
    {
        followTarget.Update(Transform);
        lookTarget.Update(Transform);
        wallClip.Update(Transform, VirtualCamera.Transform, zoom);
    }

    void IUpdate.Update()
    {
        if (followTarget.Anchor is { } anchor)
            wallClip.KeepInSight(Transform, anchor);

        wallClip.KeepInFront(Transform, VirtualCamera.Transform);
    }

    protected override void OnEnabled() => ResetPosition();

    private void MoveTo(SceneTransform pose)
    {
        Transform.Position = pose.Position;
        Transform.Rotation = pose.Rotation;
    }
}
