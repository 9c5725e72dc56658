using System.Collections;

namespace Kelvo.Engine.Scenes;

/// <summary>
/// Runs stepped tasks on the main thread, one step a frame. A task that yields another enumerator goes on when that has
/// ended; one that yields a <see cref="Wait"/> or a <see cref="RunningTask"/>, when that is over; any other, next frame.
/// </summary>
public static class FrameTasks
{
    private static readonly LiveList<RunningTask> Running = new();

    internal static int Count => Running.Count;

    /// <summary>Starts a task that belongs to no component; its first step has run when this returns.</summary>
    public static RunningTask Start(IEnumerator steps) => Start(steps, null);

    internal static RunningTask Start(IEnumerator steps, List<RunningTask>? ownersTasks)
    {
        var task = new RunningTask(steps, ownersTasks);
        Running.Add(task);
        task.Step();
        return task;
    }

    internal static void Forget(RunningTask task) => Running.Remove(task);

    internal static void StepAll() => Running.ForEach(static task => task.StepIfDue());

    internal static void StopAll() => Running.ForEach(static task => task.Stop());
}
