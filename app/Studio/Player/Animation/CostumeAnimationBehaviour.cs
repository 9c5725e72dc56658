using Kelvo.Engine.Animation;

namespace Kelvo.Studio.Player;

/// <summary>Plays one state of the costume layer when its own state begins, and another when it ends.</summary>
public sealed class CostumeAnimationBehaviour : StateBehaviour
{
    private const float FadeSeconds = 0.25f;

    public required string EnterClip { get; init; }

    public required string ExitClip { get; init; }

    public override void OnEnter(Animator animator, PlayingState state) =>
        animator.Owner.GetComponent<EmotionController>()?.PlayEmote(EnterClip, AnimationLayers.Costume, FadeSeconds);

    public override void OnExit(Animator animator, PlayingState state)
    {
        if (animator.Owner.GetComponent<EmotionController>() is not { } emotes)
            return;

        // In a room the next emote can have been asked for before the costume was, and so the last request alone tells nothing.
        var next = animator.GetState(state.Layer).Name;
        if (emotes.NextClipName != EnterClip || (next != state.Name && next != EnterClip))
            emotes.PlayEmote(ExitClip, AnimationLayers.Costume, FadeSeconds);
    }
}
