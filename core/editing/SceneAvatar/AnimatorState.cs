using Kelvo.Engine.Animation;

namespace KelvoCore.ModelIR.Builder.Scene;

/// <summary>Where an animator stands, kept while the body under it is rebuilt.</summary>
public sealed class AnimatorState
{
    private readonly (string Name, float Value)[] parameters;
    private readonly PlayingState[] states;
    private readonly bool enabled;

    private AnimatorState(Animator animator)
    {
        parameters = [.. animator.Parameters.Select(parameter => (parameter.Name, animator.GetFloat(parameter.Name)))];
        states = [.. Enumerable.Range(0, animator.LayerCount).Select(animator.GetState)];
        enabled = animator.Enabled;
    }

    public static AnimatorState CreateAnimatorState(Animator animator) => new(animator);

    /// <summary>Also applies the pose, so that the body is not seen at rest in between.</summary>
    public void RestoreToAnimator(Animator animator)
    {
        foreach (var (name, value) in parameters)
            animator.SetFloat(name, value);

        // Playing a state that a layer is still in would cut its fade short, with a visible jump.
        var moved = states.Where(state => animator.LayerCount == states.Length && animator.GetState(state.Layer) != state);
        foreach (var state in moved)
            animator.Play(state.FullPathHash, state.Layer, state.NormalizedTime);

        animator.Update(0);
        animator.Enabled = enabled;
    }
}
