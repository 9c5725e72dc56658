using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>
/// Keeps whoever uses the spot on its seat, and their legs there also while they wave or pose. An avatar that is left on the
/// seat takes that along with its emote.
/// </summary>
public sealed class SeatedAction : WorldAction, IRpcAction, IUpdate
{
    private const float FadeSeconds = 0.25f;

    /// <summary>How high all seats lie above the place of whoever sits there.</summary>
    private const float SeatHeight = 0.45f;

    /// <summary>That of another member, while they use the spot.</summary>
    private Animator? sitter;

    /// <summary>How far above the seat's place somebody goes whose short legs would let them sink into the seat.</summary>
    public static float LiftOf(SceneObject sitter) =>
        sitter.GetComponent<PlayerAnimator>() is { LegLength: < 1 } legs ? SeatHeight * (1 - legs.LegLength) : 0;

    /// <summary>It comes after the action that has put the player in the place.</summary>
    public override void Excute(PlayerCore playerCore)
    {
        playerCore.Transform.Position += playerCore.Transform.Up * LiftOf(playerCore.Owner);
        Seat(playerCore.Owner);
    }

    public override void Cancel(PlayerCore playerCore) => Free(playerCore.Owner);

    public void ReceiveExcute(SceneObject sender)
    {
        // One's own announcement comes back through the room, perhaps after one has got up again.
        if (sender.Tag == StageTags.Player)
            return;

        sitter = sender.GetComponent<Animator>();
        Seat(sender);
    }

    public void ReceiveCancel(SceneObject sender)
    {
        if (sender.Tag == StageTags.Player)
            return;

        sitter = null;
        Free(sender);
    }

    // Whoever joins late hears of the use before the sitter gets the controller of their model, which starts afresh.
    void IUpdate.Update()
    {
        if (sitter.OrNull()?.GetState(AnimationLayers.Legs.index).Name == "Free")
            Seat(sitter!.Owner);
    }

    private static void Seat(SceneObject player) => player.GetComponent<Animator>()?.CrossFade("Seated", FadeSeconds);

    private static void Free(SceneObject player) => player.GetComponent<Animator>()?.CrossFade("Free", FadeSeconds);
}
