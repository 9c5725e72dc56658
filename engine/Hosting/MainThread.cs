using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Kelvo.Engine.Hosting;

/// <summary>The thread that owns the scene, the GPU and every view model, and the way to it from all others.</summary>
public static class MainThread
{
    private static volatile MainContext? context;

    /// <summary>The running host's context; null before it starts and after it has shut down.</summary>
    public static SynchronizationContext? Context => context;

    public static bool IsCurrent => context is { IsOwnThread: true };

    /// <summary>Runs <paramref name="action"/> in a later frame, in posting order. After shutdown it is dropped.</summary>
    public static void Post(Action action) => context?.Post(Invoke, action);

    /// <summary>Runs <paramref name="action"/> on the main thread and waits for it; inline there, or when no host runs.</summary>
    public static void Send(Action action)
    {
        if (context is { } current)
            current.Send(Invoke, action);
        else
            action();
    }

    internal static void Attach()
    {
        if (context is not null)
            throw new InvalidOperationException("Another host is still running.");

        context = new MainContext(SynchronizationContext.Current);
        SynchronizationContext.SetSynchronizationContext(context);
    }

    internal static void RunPosted() => context?.RunPosted();

    internal static void Detach()
    {
        context?.Close();
        context = null;
    }

    private static void Invoke(object? action) => ((Action)action!)();

    private sealed class MainContext(SynchronizationContext? replaced) : SynchronizationContext
    {
        private readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> posted = new();
        private readonly TaskCompletionSource closed = new();
        private readonly int threadId = Environment.CurrentManagedThreadId;

        public bool IsOwnThread => Environment.CurrentManagedThreadId == threadId;

        public override SynchronizationContext CreateCopy() => this;

        public override void Post(SendOrPostCallback callback, object? state)
        {
            if (!closed.Task.IsCompleted)
                posted.Enqueue((callback, state));
        }

        public override void Send(SendOrPostCallback callback, object? state)
        {
            if (IsOwnThread)
                callback(state);
            else
                SendFromElsewhere(callback, state);
        }

        public void RunPosted()
        {
            // What a callback posts waits for the next frame.
            for (var count = posted.Count; count > 0 && posted.TryDequeue(out var work); count--)
                Callback.Run(work, static work => work.Callback(work.State));
        }

        public void Close()
        {
            closed.SetResult();
            posted.Clear();
            SetSynchronizationContext(replaced);
        }

        private void SendFromElsewhere(SendOrPostCallback callback, object? state)
        {
            var done = new TaskCompletionSource<ExceptionDispatchInfo?>();
            Post(_ =>
            {
                try
                {
                    callback(state);
                    done.SetResult(null);
                }
                catch (Exception exception)
                {
                    done.SetResult(ExceptionDispatchInfo.Capture(exception));
                }
            }, null);

            if (Task.WaitAny(done.Task, closed.Task) == 0)
                done.Task.Result?.Throw();
        }
    }
}
