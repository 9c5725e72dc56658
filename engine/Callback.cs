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
}
