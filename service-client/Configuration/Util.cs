using System.Collections;
using System.Diagnostics;
using Kelvo.Engine;
using Kelvo.Engine.Hosting;

namespace KelvoSDK;

/// <summary>Times a piece of work and logs how long it took.</summary>
public static class Util
{
    public static TimeSpan ExecuteBenchmark(Action process)
    {
        var start = Stopwatch.GetTimestamp();
        process();
        var elapsed = Stopwatch.GetElapsedTime(start);
        Log.Information($"Execute: {elapsed.TotalMilliseconds} ms");
        return elapsed;
    }

    /// <summary>Runs a stepped task to its end, and then yields the time that it took.</summary>
    public static IEnumerator ExecuteBenchmarkCoroutine(Func<IEnumerator> process)
    {
        var start = Stopwatch.GetTimestamp();
        yield return process();

        var elapsed = Stopwatch.GetElapsedTime(start);
        var beforeFrame = elapsed.TotalMilliseconds - Time.Delta * 1000;
        Log.Information($"Execute: {elapsed.TotalMilliseconds} ms, Before Frame: {beforeFrame} ms");
        yield return elapsed;
    }
}
