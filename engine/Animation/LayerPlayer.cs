using System.Runtime.InteropServices;

namespace Kelvo.Engine.Animation;

/// <summary>Plays one layer for one animator. A fade may cut into another: each state fades in over all before it.</summary>
internal sealed class LayerPlayer
{
    private readonly int index;
    private readonly float[] parameters;
    private readonly List<Run> runs = new(4);
    private readonly Dictionary<ControllerState, StateBehaviour[]> behaviours = [];
    private Run announced;
    private int entries;
    private int turn;

    public LayerPlayer(ControllerLayer layer, int index, float[] parameters)
    {
        Layer = layer;
        this.index = index;
        this.parameters = parameters;
        Weight = layer.Weight;
        Enter(layer.States[0], 0, 0);
    }

    public ControllerLayer Layer { get; }

    /// <summary>Kept for the lowest layer too, which always counts in full.</summary>
    public float Weight { get; set; }

    public PlayingState Current => Describe(runs[^1]);

    public bool IsAtRest => runs is [var run] && run.Entry == announced.Entry && run.State.RestsAt(run.Progress);

    public void Enter(ControllerState state, double progress, float fadeSeconds, FadeCurve? curve = null)
    {
        if (!(fadeSeconds > 0))
            runs.Clear();

        runs.Add(new Run(state, ++entries, fadeSeconds, curve) { Progress = double.IsFinite(progress) ? progress : 0 });
        Advance(0);
    }

    public void Advance(float seconds)
    {
        var hidden = 0;
        var all = CollectionsMarshal.AsSpan(runs);
        for (var i = 0; i < all.Length; i++)
        {
            all[i].Advance(seconds, parameters);
            if (all[i].Share >= 1)
                hidden = i;
        }

        runs.RemoveRange(0, hidden);
    }

    public void EndFade()
    {
        runs.RemoveRange(0, runs.Count - 1);
        runs[0] = runs[0] with { FadeSeconds = 0 };
        Advance(0);
    }

    /// <summary>Takes the first open transition that leads somewhere, and tells whether there was one.</summary>
    public bool TakeTransition()
    {
        var run = runs[^1];
        foreach (var transition in run.State.Transitions)
        {
            if (!transition.TryOpen(run.Progress, parameters) || transition.Targets is not [_, ..] targets)
                continue;

            var target = Layer.States[targets[targets.Length > 1 ? turn++ % targets.Length : 0]];
            if (target == run.State && !transition.Restarts)
                continue;

            Enter(target, 0, transition.Fade, transition.Curve);
            return true;
        }

        return false;
    }

    public void CallBehaviours(Animator animator)
    {
        var (before, now) = (announced, runs[^1]);
        announced = now;
        if (before.Entry == now.Entry)
        {
            Call(animator, now, static call => call.Behaviour.OnUpdate(call.Animator, call.State));
            return;
        }

        if (before.State is not null)
            Call(animator, before, static call => call.Behaviour.OnExit(call.Animator, call.State));

        Call(animator, now, static call => call.Behaviour.OnEnter(call.Animator, call.State));
    }

    /// <summary>
    /// Lays this layer over the <paramref name="value"/> of the controller's channel number <paramref name="slot"/>.
    /// </summary>
    /// <param name="isDriven">Whether a layer has had a say in the value so far.</param>
    public void Mix(Channel channel, int slot, ref Vector4 value, ref bool isDriven)
    {
        var weight = index == 0 ? 1 : Weight;
        if (!(weight > 0) || !Layer.Plays(slot))
            return;

        // A body fades back to its rest, but a property that nothing drives any more stays as it is.
        var fadesBack = isDriven || channel is not PropertyChannel;
        var mixed = value;
        var drives = false;
        foreach (ref var run in CollectionsMarshal.AsSpan(runs))
        {
            var sample = value;
            if (run.State.Motion.TrySample(slot, run.Progress, parameters, ref sample))
            {
                mixed = channel.Blend(mixed, sample, run.Share);
                drives = true;
            }
            else if (drives && fadesBack)
                mixed = channel.Blend(mixed, value, run.Share);
        }

        if (drives)
        {
            value = channel.Blend(value, mixed, weight);
            isDriven = true;
        }
    }

    private PlayingState Describe(Run run) =>
        new(index, run.State.Name, run.State.FullPathHash, (float)run.Progress, run.State.LengthFor(parameters));

    private void Call(Animator animator, Run run, Action<(StateBehaviour Behaviour, Animator Animator, PlayingState State)> call)
    {
        if (!run.State.HasBehaviours)
            return;

        if (!behaviours.TryGetValue(run.State, out var own))
            behaviours[run.State] = own = run.State.CreateBehaviours();

        foreach (var behaviour in own)
            Callback.Run((behaviour, animator, Describe(run)), call);
    }

    /// <summary>One stay in a state.</summary>
    /// <param name="Entry">Tells a second stay in the same state from the first.</param>
    private record struct Run(ControllerState State, int Entry, float FadeSeconds, FadeCurve? Curve)
    {
        private float age;

        public double Progress { get; set; }

        /// <summary>How far it has faded in.</summary>
        public float Share { get; private set; }

        public void Advance(float seconds, float[] parameters)
        {
            age += seconds;
            Progress += seconds / State.LengthFor(parameters);
            Share = age < FadeSeconds ? Curve?.At(age / FadeSeconds) ?? MathUtil.SmoothStep(age / FadeSeconds) : 1;
        }
    }
}
