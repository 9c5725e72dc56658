using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>
/// Keeps the legs of whoever uses the spot on its seat, also while they wave or pose there. An avatar that is left on the seat
/// takes that along with its emote.
/// </summary>
public sealed class SeatedAction : WorldAction, IRpcAction, IUpdate
{
    private const float FadeSeconds = 0.25f;

    /// <summary>That of another member, while they use the spot.</summary>
    private Animator? sitter;

    public override void Excute(PlayerCore playerCore) => Seat(playerCore.Owner);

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
