using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>
/// Keeps whoever uses the spot on a seat that moves, also an avatar that its player has left there. Scenery moves by each
/// client's own clock, so each client also places the other members by its own seat.
/// </summary>
public sealed class CarryAction : WorldAction, IRpcAction, ILateUpdate
{
    private readonly HashSet<SceneObject> riders = [];

    /// <summary>That of the user's own avatar, whose legs nobody measures once it has been left.</summary>
    private float ownLift;

    [Setting, Required]
    public SceneTransform? Seat { get => field.OrNull(); set; }

    public override void Excute(PlayerCore playerCore) => riders.Add(playerCore.Owner);

    public override void Suspend(PlayerCore playerCore) => riders.Remove(playerCore.Owner);

    public override void Resume(PlayerCore playerCore) => riders.Add(playerCore.Owner);

    public override void Cancel(PlayerCore playerCore) => riders.Remove(playerCore.Owner);

    public void ReceiveExcute(SceneObject sender)
    {
        // One's own announcement comes back through the room, perhaps after one has got off again.
        if (sender.Tag != StageTags.Player)
            riders.Add(sender);
    }

    public void ReceiveCancel(SceneObject sender)
    {
        if (sender.Tag != StageTags.Player)
            riders.Remove(sender);
    }

    void ILateUpdate.LateUpdate()
    {
        if (Seat is not { } seat)
            return;

        var isSatOn = Owner.GetComponent<SeatedAction>() is not null;
        foreach (var rider in riders)
        {
            if (!rider.IsAlive)
                continue;

            var lift = isSatOn ? SeatedAction.LiftOf(rider) : 0;
            if (rider.Tag == StageTags.Player)
                ownLift = lift;

            Put(rider.Transform, seat, lift);
        }

        if (Owner.GetComponent<InteractionSpot>()?.LeftAvatar is { } left)
            Put(left.Transform, seat, ownLift);
    }

    private static void Put(SceneTransform rider, SceneTransform seat, float lift)
    {
        rider.Position = seat.Position + seat.Up * lift;
        rider.Rotation = seat.Rotation;
    }
}
