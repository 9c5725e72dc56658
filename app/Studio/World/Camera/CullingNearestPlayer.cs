using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Camera;

/// <summary>Hides the user's avatar from the camera beside it while the player stands in the camera's trigger.</summary>
public sealed class CullingNearestPlayer : Component, ITriggerHandler
{
    private Collider? player;

    [Setting(IsLayerMask = true)]
    public uint ShowPlayer { get; set; }

    [Setting(IsLayerMask = true)]
    public uint HidePlayer { get; set; }

    public void OnTriggerEnter(Collider other)
    {
        if (other is not CapsuleCollider { Owner.Tag: StageTags.Player })
            return;

        player = other;
        Cull(HidePlayer);
    }

    public void OnTriggerExit(Collider other)
    {
        if (other == player)
            Cull(ShowPlayer);
    }

    private void Cull(uint mask) => Owner.GetComponent<Engine.Drawing.Camera>()!.CullingMask = mask;
}
