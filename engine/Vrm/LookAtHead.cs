using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// Has the <see cref="LookAtApplier"/> of its object turn the eyes to a target, as seen from its <see cref="FirstPerson"/>.
/// Without a target the eyes are the animator's.
/// </summary>
public sealed class LookAtHead : Component, ILateUpdate
{
    [Setting]
    public SceneObject? Target { get => field.OrNull(); set; }

    void ILateUpdate.LateUpdate()
    {
        if (Target is not { } target || Owner.GetComponent<FirstPerson>() is not { Bone: { } head } view)
            return;

        var towards = head.Transform.InverseTransformDirection(target.Transform.Position - view.EyePoint);
        var (yaw, pitch) = LookAtApplier.AnglesOf(towards);
        Owner.GetComponent<LookAtApplier>()?.Apply(yaw, pitch);
    }
}
