namespace Kelvo.Engine;

/// <summary>Calls foreign code so that its failure is logged and stops neither the frame nor its neighbours.</summary>
public static class Callback
{
    public static void Run(Action action) => Run(action, static action => action());

    /// <summary>Takes its argument apart from the action, so that per-frame callers need no closure.</summary>
    public static void Run<T>(T argument, Action<T> action)
    {
        try
        {
            action(argument);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>Hands the result of a step, or its error, to a pair of callbacks; what they throw is not caught.</summary>
    public static void Report<T>(Func<T> step, Action<T> onSuccess, Action<Exception> onError)
    {
        T result;
        try
        {
            result = step();
        }
        catch (Exception exception)
        {
            onError(exception);
            return;
        }

        onSuccess(result);
    }

    /// <inheritdoc cref="Report{T}"/>
    public static void Report(Action step, Action onSuccess, Action<Exception> onError) => Report(
        () =>
        {
            step();
            return true;
        },
        _ => onSuccess(),
        onError);
}
