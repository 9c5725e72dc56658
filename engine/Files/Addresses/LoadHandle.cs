using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Files;

public enum LoadStatus
{
    InProgress,
    Succeeded,
    Failed,
}

/// <summary>How a load has ended: with a result, or with an exception.</summary>
public sealed record LoadOutcome<T>(T? Result, Exception? Exception) where T : class
{
    public LoadStatus Status => Exception is null ? LoadStatus.Succeeded : LoadStatus.Failed;
}

/// <summary>One load of the <see cref="AddressLoader"/>, which keeps what it has loaded until it is released.</summary>
public sealed class LoadHandle<T> where T : class
{
    private readonly Queue<Action<LoadOutcome<T>>> steps = new();
    private LoadOutcome<T>? outcome;
    private Action? giveBack;

    internal LoadHandle() { }

    /// <summary>True until <see cref="Release"/>.</summary>
    public bool IsValid { get; private set; } = true;

    public LoadStatus Status => outcome?.Status ?? LoadStatus.InProgress;

    /// <summary>Null unless the load has succeeded and the handle is valid.</summary>
    public T? Result => IsValid ? outcome?.Result : null;

    public Exception? Exception => outcome?.Exception;

    /// <summary>
    /// Attaches a step for when the load has ended. Steps run in the order attached, never inside this call, and even when
    /// an earlier one has thrown or has released the handle.
    /// </summary>
    public LoadHandle<T> OnCompleted(Action<LoadOutcome<T>> step)
    {
        steps.Enqueue(step);
        if (outcome is not null)
            MainThread.Post(RunSteps);

        return this;
    }

    /// <summary>Lets go of the result, which <see cref="UnusedAssets"/> may then free. A load in progress ends first.</summary>
    public void Release()
    {
        IsValid = false;
        var once = giveBack;
        giveBack = null;
        once?.Invoke();
    }

    internal void Succeed(T result, Action? onRelease = null)
    {
        giveBack = onRelease;
        End(new LoadOutcome<T>(result, null));
    }

    internal void Fail(Exception exception) => End(new LoadOutcome<T>(null, exception));

    private void End(LoadOutcome<T> ended)
    {
        outcome = ended;
        RunSteps();
        if (!IsValid)
            Release();
    }

    private void RunSteps()
    {
        // A step that is attached meanwhile has its own turn.
        for (var count = steps.Count; count > 0; count--)
            Callback.Run(outcome!, steps.Dequeue());
    }
}
