using Kelvo.Engine.Physics;

namespace Kelvo.Studio.Player;

/// <summary>Turns a player object into the likeness of another member of the room, which only their client moves.</summary>
internal static class NetworkPlayerCore
{
    public static void MakeRemote(PlayerCore playerCore)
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
        PlayerUtil.AdjustCapsuleColliderAndBounds(player.GetComponent<CapsuleCollider>()!);
    }
}
