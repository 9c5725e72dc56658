namespace KelvoCore.AssetStorage;

/// <summary>Hands the result of a step that may throw to a pair of callbacks.</summary>
internal static class Outcome
{
    /// <summary>What <paramref name="onSuccess"/> throws is its own affair and never reaches <paramref name="onError"/>.</summary>
    public static void Report<T>(Func<T> step, Action<T> onSuccess, Action<Exception> onError)
    {
        T result;
        try
        {
            result = step();
        }
        catch (Exception error)
        {
            onError(error);
            return;
        }

        onSuccess(result);
    }
}
