using System.Collections;
using System.Diagnostics;

namespace KelvoCore.Common.Engine;

/// <summary>Runs long stepped tasks as fast as a time budget for each frame allows.</summary>
public static class CoroutineUtil
{
    /// <summary>What a step yields while it waits for another thread: any value but null ends the frame's share.</summary>
    public static readonly object Waiting = 0;

    /// <summary>
    /// Steps on within a frame until the budget is spent or the task yields something to wait for; at least one step
    /// runs each frame. Stopping the result does not dispose <paramref name="enumerator"/>.
    /// </summary>
    public static IEnumerator ScheduleGreedilyWithTimeQuantum(IEnumerator enumerator, long timeQuantumMilliseconds)
    {
        var spent = Stopwatch.StartNew();
        while (enumerator.MoveNext())
        {
            if (enumerator.Current is null && spent.ElapsedMilliseconds <= timeQuantumMilliseconds)
                continue;

            yield return enumerator.Current;
            spent.Restart();
        }
    }
}
