namespace KelvoCore.Common;

/// <summary>
/// Runs callback-style steps one after another until the first fails. A step calls exactly one of its two continuations,
/// once; what <c>onSuccess</c> or <c>onError</c> throws goes to <c>onUnhandledError</c>, what a step throws to its caller.
/// </summary>
public static class CallbackCombinatorUtil
{
    public static void ExecuteActionsSequentiallyAsync(
        IEnumerable<Action<Action, Action<Exception>>> actions,
        Action onSuccess, Action<Exception> onError, Action<Exception> onUnhandledError)
    {
        ArgumentNullException.ThrowIfNull(actions);
        ArgumentNullException.ThrowIfNull(onSuccess);
        ArgumentNullException.ThrowIfNull(onError);
        ArgumentNullException.ThrowIfNull(onUnhandledError);
        ExecuteActionsSequentiallyAsync(actions.GetEnumerator(), onSuccess, onError, onUnhandledError);
    }

    /// <summary>Goes on from where <paramref name="actions"/> stands, and disposes it when the run ends.</summary>
    public static void ExecuteActionsSequentiallyAsync(
        IEnumerator<Action<Action, Action<Exception>>> actions,
        Action onSuccess, Action<Exception> onError, Action<Exception> onUnhandledError)
    {
        Next();

        void Next()
        {
            if (actions.MoveNext())
                actions.Current(Next, error => End(() => onError(error)));
            else
                End(onSuccess);
        }

        void End(Action report)
        {
            actions.Dispose();
            try
            {
                report();
            }
            catch (Exception exception)
            {
                onUnhandledError(exception);
            }
        }
    }

    public static void ExecuteSequentiallyAsync<T>(
        IEnumerable<T> sequence, Action<T, Action, Action<Exception>> action,
        Action onSuccess, Action<Exception> onError, Action<Exception> onUnhandledError)
    {
        ArgumentNullException.ThrowIfNull(action);
        ExecuteSequentiallyWithIndexAsync(
            sequence, (_, element, next, fail) => action(element, next, fail), onSuccess, onError, onUnhandledError);
    }

    public static void ExecuteSequentiallyWithIndexAsync<T>(
        IEnumerable<T> sequence, Action<int, T, Action, Action<Exception>> action,
        Action onSuccess, Action<Exception> onError, Action<Exception> onUnhandledError)
    {
        ArgumentNullException.ThrowIfNull(action);
        ArgumentNullException.ThrowIfNull(sequence);
        ExecuteActionsSequentiallyAsync(sequence.Select(Step), onSuccess, onError, onUnhandledError);

        Action<Action, Action<Exception>> Step(T element, int index) => (next, fail) => action(index, element, next, fail);
    }
}
