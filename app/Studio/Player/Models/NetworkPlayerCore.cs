using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>Turns a player object into the likeness of another member of the room, which only their client moves.</summary>
public static class NetworkPlayerCore
{
    public static void InitializeModel(PlayerCore playerCore, SceneObject vrmObject)
    {
        var player = playerCore.Owner;
        player.Tag = StageTags.MultiPlayer;
        playerCore.PlayerController.Enabled = false;
        player.GetComponent<StandAloneDebugInput>()?.DestroyNow();
        player.GetComponent<PlayerCollider>()?.DestroyNow();
        player.GetComponent<PlayerFooting>()?.DestroyNow();
        player.GetComponent<CharacterMovement>()?.DestroyNow();
        player.GetComponent<GroundDetection>()?.DestroyNow();

        var body = player.GetComponent<RigidBody>()!;
        body.IsKinematic = true;
        body.UsesGravity = false;

        // The capsule is what a tap hits.
        vrmObject.SetParent(player);
        PlayerUtil.AdjustCapsuleColliderAndBounds(player.GetComponent<CapsuleCollider>()!);
    }
}
