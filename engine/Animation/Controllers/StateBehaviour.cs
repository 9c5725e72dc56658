namespace Kelvo.Engine.Animation;

/// <summary>
/// Code that a controller attaches to a state. Each animator has instances of its own and calls them while it updates.
/// </summary>
public abstract class StateBehaviour
{
    public virtual void OnEnter(Animator animator, PlayingState state)
    {
    }

    /// <summary>Runs in each update between those of <see cref="OnEnter"/> and <see cref="OnExit"/>.</summary>
    public virtual void OnUpdate(Animator animator, PlayingState state)
    {
    }

    /// <summary>Runs when another state takes over, at the start of the fade.</summary>
    public virtual void OnExit(Animator animator, PlayingState state)
    {
    }
}

/// <summary>Where a layer stands; during a fade, in the state that is coming.</summary>
/// <param name="NormalizedTime">In lengths of the state; it counts on past 1.</param>
/// <param name="Length">In seconds.</param>
public readonly record struct PlayingState(int Layer, string Name, int FullPathHash, float NormalizedTime, float Length);
