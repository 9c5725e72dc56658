/*
 * Hands the player's object from one model to another by exchanging parents, layers, animator
 * states and active components. SwichPlayerVrm settles places first, then animation, then collider
 * sizes, and only then which model stands alone. While a model is the player's, the player's own
 * animator and colliders act for it, so the model left behind must be given the animator's state
 * before the new one's replaces it.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>Moves the player into a placed model. Both models keep their place and their pose.</summary>
public sealed class PlayerVrmSwicher : Component
{
    private PlayerCore Core => field ??= Owner.GetComponent<PlayerCore>()!;

    public void SwichPlayerVrm(SceneObject newVRM, SceneObject oldVRM)
    {
        if (newVRM == oldVRM)
            return;

        Core.PlayerState = PlayerState.Normal;
        SwichTransform(newVRM, oldVRM);
        newVRM.SetLayerRecursively(Layers.Named(StageLayers.Player));
        oldVRM.SetLayerRecursively(Layers.Named(StageLayers.PlacedPlayer));
        SwichAnimation(newVRM.GetComponent<Animator>()!, oldVRM.GetComponent<Animator>()!);
        SwichColliders(newVRM);
        StageModels.SetStandingAlone(newVRM, false);
        StageModels.SetStandingAlone(oldVRM, true);

        var look = Owner.GetComponent<LookAt>()!;
        look.ChangeWeights(newVRM.GetComponent<LookAt>()!.LookAtValue);
        look.Reset();
        Core.VRMObject = newVRM;
    }

    private void SwichTransform(SceneObject newVRM, SceneObject oldVRM)
    {
        // Detached before the player moves, or the old model would be carried along as a child.
        // The new one is attached last, once the player has its pose.
        oldVRM.SetParent(StageModels.Container ?? Owner.Parent, keepWorldPose: true);
        Transform.Position = newVRM.Transform.Position;
        Transform.Rotation = newVRM.Transform.Rotation;
        Transform.LocalScale = newVRM.Transform.LocalScale;
        newVRM.SetParent(Owner, keepWorldPose: true);
    }

    private void SwichAnimation(Animator taken, Animator left)
    {
        var players = Core.PlayerAnimator.Animator;
        // The player's animator still holds the old model's controller and states here; the
        // assignments further down overwrite them.
        left.Controller = players.Controller;
        PlayerAnimator.CopyAnimatorStates(left, players);

        players.Avatar = taken.Avatar;
        players.Controller = taken.Controller;

        // Neither a fade nor the end of a state of the model that is left may play on the one that is taken.
        Owner.GetComponent<EmotionController>()?.StopAllTasks();
        players.Restart();
        // Copied after the restart, so that the player's animator ends in the taken model's
        // states.
        PlayerAnimator.CopyAnimatorStates(players, taken);
    }

    private void SwichColliders(SceneObject newVRM)
    {
        var own = Owner.GetComponent<CapsuleCollider>()!;
        var models = newVRM.GetComponent<CapsuleCollider>()!;
        own.Height = models.Height;
        own.Radius = models.Radius;
        own.Center = models.Center;
        StageModels.CopyHeadSphere(newVRM, Owner);
    }
}
