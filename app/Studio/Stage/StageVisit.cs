namespace Kelvo.Main.Studio.Stage;

/// <summary>
/// One stay on a stage. The view models outlive it, so whatever answers late goes through its visit, and cannot act on the next.
/// </summary>
public sealed class StageVisit
{
    /// <summary>True from the moment when the stage begins to be left.</summary>
    public bool IsOver { get; private set; }

    public void Run(Action action)
    {
        if (!IsOver)
            action();
    }

    /// <summary>Returns a callback that does nothing once the visit is over.</summary>
    public Action Guard(Action callback) => () => Run(callback);

    /// <inheritdoc cref="Guard(Action)"/>
    public Action<T> Guard<T>(Action<T> callback) => value => Run(() => callback(value));

    /// <inheritdoc cref="Guard(Action)"/>
    public Action<T1, T2> Guard<T1, T2>(Action<T1, T2> callback) => (first, second) => Run(() => callback(first, second));

    internal void End() => IsOver = true;
}
