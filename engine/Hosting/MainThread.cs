using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.ExceptionServices;

namespace Kelvo.Engine.Hosting;

/// <summary>The thread that owns the scene, the GPU and every view model, and the way to it from all others.</summary>
public static class MainThread
{
    /// <summary>What posted work gets even when the next frame is due, so that slow frames do not hold up loading.</summary>
    private static readonly TimeSpan LeastTimeForPosted = TimeSpan.FromMilliseconds(8);

    private static volatile MainContext? context;

    /// <summary>The running host's context; null before it starts and after it has shut down.</summary>
    public static SynchronizationContext? Context => context;

    public static bool IsCurrent => context is { IsOwnThread: true };

    /// <summary>
    /// Runs <paramref name="action"/> later, in posting order: in the next frame, or in the spare time before it. After
    /// shutdown it is dropped.
    /// </summary>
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

    /// <summary>Runs what is posted as it arrives, so that a chain of callbacks does not take a frame for each link.</summary>
    /// <param name="time">No callback begins after it; what is left of it below a millisecond is not waited out.</param>
    internal static void RunPostedFor(TimeSpan time) => context?.RunPostedFor(time);

    /// <param name="spare">The time until the next frame is due, which is negative after a slow one.</param>
    internal static void RunPostedBetweenFrames(TimeSpan spare) =>
        RunPostedFor(context is { HasPosted: true } && spare < LeastTimeForPosted ? LeastTimeForPosted : spare);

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
        private readonly object arrival = new();
        private readonly int threadId = Environment.CurrentManagedThreadId;

        public bool HasPosted => !posted.IsEmpty;

        public bool IsOwnThread => Environment.CurrentManagedThreadId == threadId;

        public override SynchronizationContext CreateCopy() => this;

        public override void Post(SendOrPostCallback callback, object? state)
        {
            if (closed.Task.IsCompleted)
                return;

            posted.Enqueue((callback, state));
            lock (arrival)
                Monitor.Pulse(arrival);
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
            // What a callback posts waits until this frame is over.
            for (var count = posted.Count; count > 0; count--)
                RunNext();
        }

        public void RunPostedFor(TimeSpan time)
        {
            var start = Stopwatch.GetTimestamp();
            while (time - Stopwatch.GetElapsedTime(start) is { Ticks: > 0 } left && WaitForWork(left))
                RunNext();
        }

        public void Close()
        {
            closed.SetResult();
            posted.Clear();
            SetSynchronizationContext(replaced);
        }

        private bool WaitForWork(TimeSpan longest)
        {
            lock (arrival)
                return HasPosted || Monitor.Wait(arrival, (int)longest.TotalMilliseconds);
        }

        private void RunNext()
        {
            if (posted.TryDequeue(out var work))
                Callback.Run(work, static work => work.Callback(work.State));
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
