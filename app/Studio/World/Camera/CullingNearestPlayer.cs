using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Studio.World.Camera;

/// <summary>
/// Hides the user's avatar from the camera beside it while the player stands in the camera's trigger, or the avatar's head would
/// fill the view.
/// </summary>
public sealed class CullingNearestPlayer : Component, ITriggerHandler, ILateUpdate
{
    /// <summary>From the eyes. A sitter's head and long hair are outside of the player's capsule.</summary>
    private const float RoomAtHead = 0.45f;

    /// <summary>Without it an avatar that breathes at the edge would flicker.</summary>
    private const float Slack = 0.05f;

    private Collider? player;
    private bool isHidden;

    [Setting(IsLayerMask = true)]
    public uint ShowPlayer { get; set; }

    [Setting(IsLayerMask = true)]
    public uint HidePlayer { get; set; }

    /// <summary>None while a photo may be as close as its user likes.</summary>
    public FirstPerson? Head { get => field.OrNull(); set; }

    public void OnTriggerEnter(Collider other)
    {
        if (other is CapsuleCollider { Owner.Tag: StageTags.Player })
            player = other;
    }

    public void OnTriggerExit(Collider other)
    {
        if (other == player)
            player = null;
    }

    void ILateUpdate.LateUpdate()
    {
        var room = isHidden ? RoomAtHead + Slack : RoomAtHead;

        // A sitter's capsule is a trigger, and stands upright where their body is not.
        isHidden = player is { IsAlive: true, IsTrigger: false }
            || (Head is { } head && Vector3.Distance(head.EyePoint, Transform.Position) < room);
        Owner.GetComponent<Engine.Drawing.Camera>()!.CullingMask = isHidden ? HidePlayer : ShowPlayer;
    }
}
