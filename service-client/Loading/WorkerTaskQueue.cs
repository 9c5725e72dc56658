using Kelvo.Engine;

namespace KelvoSDK;

/// <summary>Runs jobs off the main thread, which learns of their end by asking.</summary>
public interface ITaskQueue
{
    /// <summary>Is true from an <see cref="Enqueue"/> until every job has run.</summary>
    bool ExistQueueEvent { get; }

    void Enqueue(Action task);
}

/// <summary>Runs jobs in order on one thread. A job must catch everything: one that throws stops the worker for good.</summary>
public sealed class WorkerTaskQueue : ITaskQueue, IDisposable
{
    private readonly Queue<Action> jobs = new();
    private volatile bool hasWork;
    private bool isDisposed;

    public WorkerTaskQueue() => new Thread(Execute) { IsBackground = true, Name = "Model cache" }.Start();

    public static WorkerTaskQueue Instance { get; } = new();

    public bool ExistQueueEvent => hasWork;

    public void Enqueue(Action task)
    {
        lock (jobs)
        {
            jobs.Enqueue(task);
            hasWork = true;
            Monitor.Pulse(jobs);
        }
    }

    /// <summary>Ends the worker; jobs that still wait are not run.</summary>
    public void Dispose()
    {
        lock (jobs)
        {
            isDisposed = true;
            hasWork = false;
            Monitor.Pulse(jobs);
        }
    }

    private void Execute()
    {
        try
        {
            while (WaitForJob() is { } job)
                job();
        }
        catch (Exception error)
        {
            Log.Error(error.ToString());
            lock (jobs)
                jobs.Clear();
        }
    }

    private Action? WaitForJob()
    {
        lock (jobs)
        {
            while (!isDisposed && jobs.Count == 0)
            {
                hasWork = false;
                Monitor.Wait(jobs);
            }

            return isDisposed ? null : jobs.Dequeue();
        }
    }
}
