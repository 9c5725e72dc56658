using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>Shows the view of a camera of the world while the spot runs.</summary>
public sealed class VirtualCameraAction : WorldAction
{
    /// <summary>Above that of the rigs that follow the player.</summary>
    private const int Priority = 10;

    private Vector3 startPosition;
    private Quaternion startRotation = Quaternion.Identity;

    /// <summary>Its object is switched off and on, so it must not be the spot's own.</summary>
    [Setting, Required]
    public VirtualCamera? VirtualCamera { get => field.OrNull(); set; }

    public override void Excute(PlayerCore playerCore) => VirtualCamera?.Owner.IsActive = true;

    /// <summary>Puts it back at once, since an avatar that is deleted meanwhile never resumes.</summary>
    public override void Suspend(PlayerCore playerCore) => PutBack(isActive: false);

    public override void Resume(PlayerCore playerCore) => PutBack(isActive: true);

    public override void Cancel(PlayerCore playerCore) => PutBack(isActive: false);

    protected override void OnStarted()
    {
        if (VirtualCamera is not { } camera)
            return;

        camera.Priority = Priority;
        startPosition = camera.Transform.Position;
        startRotation = camera.Transform.Rotation;
        camera.Owner.IsActive = false;
    }

    private void PutBack(bool isActive)
    {
        if (VirtualCamera is not { } camera)
            return;

        camera.Owner.IsActive = isActive;
        camera.Transform.Position = startPosition;
        camera.Transform.Rotation = startRotation;
    }
}
