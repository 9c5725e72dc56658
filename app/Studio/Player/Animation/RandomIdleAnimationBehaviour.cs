using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;

namespace Kelvo.Studio.Player;

/// <summary>Has a standing player stretch or look about every few seconds, the first time at once.</summary>
public sealed class RandomIdleAnimationBehaviour : StateBehaviour
{
    private float waitingTime;
    private float time;

    /// <summary>The seconds in which a motion fades in.</summary>
    public float Duration { get; init; } = 0.5f;

    /// <summary>The names of states on the idle layer.</summary>
    public string[] AnimationClips { get; init; } = [];

    public float MinWaitingTime { get; init; } = 3;

    public float MaxWaitingTime { get; init; } = 7;

    public override void OnUpdate(Animator animator, PlayingState state)
    {
        time += Time.Delta;
        if (time <= waitingTime || AnimationClips is [])
            return;

        time = 0;
        waitingTime = float.Lerp(MinWaitingTime, MaxWaitingTime, Chance.Source.NextSingle());
        var clip = AnimationClips[Chance.Source.Next(AnimationClips.Length)];
        animator.Owner.GetComponent<EmotionController>()?.PlayEmote(clip, AnimationLayers.Idle, Duration);
    }
}
