using System.Diagnostics;

namespace Kelvo.Engine.Hosting;

/// <summary>
/// Ends the process by force when it is to end and its main thread hangs. It would go on holding its data folder, and so keep
/// its user out.
/// </summary>
public static class EndWatch
{
    // Steps are counted rather than time, which also passes while the process is stopped or the machine sleeps.
    private const int StepMilliseconds = 100;

    /// <summary>Long enough for a slow frame, and well below the patience of a later start.</summary>
    private const int StepsForFrame = 100;

    /// <summary>Taking the scene apart on a busy machine is slow, but not stuck.</summary>
    private const int StepsForEnd = 600;

    private static int savesUnderWay;

    /// <summary>For whoever saves what the user has made: until the result is disposed of, nothing is ended by force.</summary>
    public static IDisposable HoldOff() => new Hold();

    /// <param name="hasLeftFrames">Whether the main thread has run its last frame.</param>
    internal static void Begin(Func<bool> hasLeftFrames)
    {
        var watch = new Thread(() =>
        {
            for (var steps = 0; steps < (hasLeftFrames() ? StepsForEnd : StepsForFrame);)
            {
                Thread.Sleep(StepMilliseconds);
                if (Volatile.Read(ref savesUnderWay) == 0)
                    steps++;
            }

            // An orderly exit might wait for the main thread.
            Process.GetCurrentProcess().Kill();
        });
        watch.IsBackground = true;
        watch.Start();
    }

    private sealed class Hold : IDisposable
    {
        public Hold() => Interlocked.Increment(ref savesUnderWay);

        public void Dispose() => Interlocked.Decrement(ref savesUnderWay);
    }
}
