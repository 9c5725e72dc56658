using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Camera;

/// <summary>Hides the user's avatar from the camera beside it while the player stands in the camera's trigger.</summary>
public sealed class CullingNearestPlayer : Component, ITriggerHandler
{
    /// <summary>Without it an avatar that breathes at the trigger's edge would flicker.</summary>
    private const float Slack = 0.05f;

    private Collider? player;

    [Setting(IsLayerMask = true)]
    public uint ShowPlayer { get; set; }

    [Setting(IsLayerMask = true)]
    public uint HidePlayer { get; set; }

    /// <summary>How near to the camera the player's capsule may come.</summary>
    public float Room
    {
        get;
        set
        {
            field = value;
            FitTrigger();
        }
    }

    public void OnTriggerEnter(Collider other)
    {
        if (other is not CapsuleCollider { Owner.Tag: StageTags.Player })
            return;

        player = other;
        Cull(HidePlayer);
    }

    public void OnTriggerExit(Collider other)
    {
        if (other != player)
            return;

        player = null;
        Cull(ShowPlayer);
    }

    private void Cull(uint mask)
    {
        Owner.GetComponent<Engine.Drawing.Camera>()!.CullingMask = mask;
        FitTrigger();
    }

    private void FitTrigger() => Owner.GetComponent<SphereCollider>()!.Radius = player is null ? Room : Room + Slack;
}
