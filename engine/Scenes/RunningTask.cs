/*
 * Steps a task through a stack of enumerators, the innermost on top. Step does nothing while the
 * last yielded Wait or RunningTask is unfinished, and otherwise runs on to the next yield. Whether
 * the steps run out, throw or are stopped, Stop takes the task off its lists and disposes what the
 * stack still holds.
 */
using System.Collections;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Scenes;

/// <summary>The handle of a stepped task that <see cref="FrameTasks"/> runs.</summary>
public sealed class RunningTask
{
    private readonly Stack<IEnumerator> nested = new();
    private readonly List<RunningTask>? ownersTasks;
    private object? awaited;
    private long steppedInFrame;
    private bool isStepping;

    internal RunningTask(IEnumerator steps, List<RunningTask>? ownersTasks)
    {
        nested.Push(steps);
        this.ownersTasks = ownersTasks;
        ownersTasks?.Add(this);
    }

    /// <summary>True once the task has ended, failed or been stopped.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Ends the task and runs its <c>finally</c> blocks. A task that stops itself runs on to its next yield.</summary>
    public void Stop()
    {
        IsDone = true;
        ownersTasks?.Remove(this);
        FrameTasks.Forget(this);
        // An enumerator must not be disposed from inside its own MoveNext, so a task that stops
        // itself keeps its stack here, and Step calls Stop again afterwards.
        while (!isStepping && nested.TryPop(out var steps))
            Dispose(steps);
    }

    internal void StepIfDue()
    {
        if (steppedInFrame != Time.Frame)
            Step();
    }

    internal void Step()
    {
        steppedInFrame = Time.Frame;
        isStepping = true;
        try
        {
            if (awaited is not (Wait { IsOver: false } or RunningTask { IsDone: false }))
                RunToNextYield();
        }
        catch (Exception exception)
        {
            IsDone = true;
            Log.Exception(exception);
        }

        isStepping = false;
        if (IsDone || nested.Count == 0)
            Stop();
    }

    private void RunToNextYield()
    {
        while (!IsDone && nested.TryPeek(out var steps))
        {
            if (!steps.MoveNext())
            {
                Dispose(nested.Pop());
                continue;
            }

            awaited = steps.Current;
            // A yielded enumerator starts within this same step, and its caller resumes in the
            // step in which it ends. Other values, null included, end the step.
            if (awaited is not IEnumerator inner)
                return;

            nested.Push(inner);
        }
    }

    private static void Dispose(IEnumerator steps) => Callback.Run(steps, static steps => (steps as IDisposable)?.Dispose());
}
