namespace Kelvo.Engine.Hosting;

/// <summary>Does work on the thread pool and reports on the main thread, in a later frame.</summary>
public static class Background
{
    public static void Run<T>(Func<T> work, Action<T> onSuccess, Action<Exception> onError) =>
        Run(() => Task.FromResult(work()), onSuccess, onError);

    /// <summary>Exactly one of the callbacks runs, unless the host has ended meanwhile.</summary>
    public static void Run<T>(Func<Task<T>> work, Action<T> onSuccess, Action<Exception> onError)
    {
        var context = MainThread.Context ?? throw new InvalidOperationException("No host is running.");
        _ = Task.Run(async () =>
        {
            try
            {
                var result = await work();
                Report(() => onSuccess(result));
            }
            catch (Exception exception)
            {
                Report(() => onError(exception));
            }
        });

        // An ending host runs posted work once more, when the scene that asked for this is already gone.
        void Report(Action callback) => context.Post(_ =>
        {
            if (!FrameLoop.IsEnding)
                callback();
        }, null);
    }
}
