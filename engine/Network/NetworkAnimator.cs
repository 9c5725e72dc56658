using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Network;

/// <summary>
/// Lets the animators of the other members' copies follow some parameters of the owner's. Floats glide, and each message is
/// held back until the next, so that a step or a landing is seen when <see cref="NetworkTransform"/> has got there.
/// </summary>
public sealed class NetworkAnimator : Component, IStreamed, IUpdate
{
    private const float GlideSeconds = 0.1f;
    private const float LargestValue = 1000;

    private float[]? goals;
    private float[]? latest;

    /// <summary>The names of the parameters. Triggers do not last long enough to be streamed.</summary>
    [Setting]
    public string[] Parameters { get; set; } = [];

    private Animator? Animator => field = field.OrNull() ?? Owner.GetComponent<Animator>();

    public void WriteState(ValueWriter state)
    {
        foreach (var name in Parameters)
            state.Write(Animator?.GetFloat(name) ?? 0);
    }

    public void ReadState(ValueReader state)
    {
        (goals, latest) = (latest, goals ?? new float[Parameters.Length]);
        for (var i = 0; i < latest.Length; i++)
            latest[i] = Math.Clamp(state.ReadFloat(), -LargestValue, LargestValue);
    }

    public void Update()
    {
        if (goals is null || Animator is not { Controller: { } controller } animator)
            return;

        for (var i = 0; i < goals.Length; i++)
        {
            var index = controller.IndexOfParameter(Parameters[i]);
            var glides = index >= 0 && controller.Parameters[index].Kind == AnimatorParameterKind.Float;
            animator.SetFloat(Parameters[i], goals[i], glides ? GlideSeconds : 0, Time.RealDelta);
        }
    }
}
