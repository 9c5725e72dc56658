using System.Collections.Concurrent;
using System.Diagnostics;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;

namespace Kelvo.Engine.Hosting;

/// <summary>
/// A host whose frames are run by hand: it makes the calling thread the main thread and keeps the log. A hidden window is
/// opened when something first needs the GPU, and stays for all later hosts.
/// </summary>
public sealed class TestHost : IDisposable
{
    private const float FrameSeconds = 1f / 60;

    private const int Seed = 34;

    private readonly ConcurrentQueue<LogEntry> log = new();

    public TestHost()
    {
        FrameLoop.Begin();
        Chance.Source = new Random(Seed);
        Log.Written += log.Enqueue;
    }

    /// <summary>Everything logged since the host started.</summary>
    public IReadOnlyList<LogEntry> Entries => [.. log];

    /// <summary>The errors and exceptions among <see cref="Entries"/>.</summary>
    public IReadOnlyList<LogEntry> Errors => [.. log.Where(entry => entry.Level >= LogLevel.Error)];

    public void ClearLog() => log.Clear();

    /// <summary>Gives the screen another size in pixels, as if the user had resized the window.</summary>
    public void Resize(int width, int height, float displayScale = 1) => Screen.Resize(width, height, displayScale);

    /// <summary>Gives or takes the keyboard's focus, and tells the components.</summary>
    public void SetFocus(bool hasFocus) => Screen.SetFocus(hasFocus);

    /// <summary>Hands in input for the next frame, as if the user had made it.</summary>
    public void Send(params ReadOnlySpan<InputEvent> inputs)
    {
        foreach (var input in inputs)
            RawInput.Add(input);
    }

    /// <summary>Runs <paramref name="frames"/> frames of <paramref name="seconds"/> each, without drawing.</summary>
    public void Step(int frames = 1, float seconds = FrameSeconds)
    {
        for (var i = 0; i < frames; i++)
            FrameLoop.Advance(seconds);
    }

    /// <summary>Runs one frame and draws it, as the window would.</summary>
    public void StepAndDraw(float seconds = FrameSeconds)
    {
        FrameLoop.Advance(seconds);
        Frame.Draw();
    }

    /// <summary>Runs and draws one frame, and returns what the window would show.</summary>
    public Picture Draw(float seconds = FrameSeconds)
    {
        StepAndDraw(seconds);
        return Frame.ScreenTexture.ReadBack();
    }

    /// <summary>Like <see cref="Draw"/>, and then spends the rest of a real 60th of a second as the window does.</summary>
    public Picture DrawInRealTime(float seconds = FrameSeconds)
    {
        var start = Stopwatch.GetTimestamp();
        var picture = Draw(seconds);
        MainThread.RunPostedBetweenFrames(TimeSpan.FromSeconds(FrameSeconds) - Stopwatch.GetElapsedTime(start));
        return picture;
    }

    /// <summary>Runs frames until <paramref name="condition"/> holds, which may take work on other threads.</summary>
    public void StepUntil(Func<bool> condition, float timeoutSeconds = 180)
    {
        var waited = Stopwatch.StartNew();
        while (!condition())
        {
            if (waited.Elapsed.TotalSeconds > timeoutSeconds)
                throw new TimeoutException(
                    $"Still waiting after {timeoutSeconds} s. Errors so far: {string.Join('\n', Errors.Take(5))}");

            Step();
            Thread.Yield();
        }
    }

    /// <summary>
    /// Like <see cref="StepUntil"/>, but no scene time passes meanwhile. What the scene does from then on is the same in every
    /// run, however long the wait took.
    /// </summary>
    public void StandStillUntil(Func<bool> condition)
    {
        Time.Scale = 0;
        StepUntil(condition);
        Time.Scale = 1;
        Simulation.ForgetRemainder();
        Chance.Source = new Random(Seed);
    }

    /// <summary>
    /// Runs frames until an operation has called one of its two callbacks; returns its result or throws its error.
    /// </summary>
    public T Await<T>(Action<Action<T>, Action<Exception>> start)
    {
        var result = new TaskCompletionSource<T>();
        start(result.SetResult, result.SetException);
        StepUntil(() => result.Task.IsCompleted);
        return result.Task.GetAwaiter().GetResult();
    }

    /// <summary>The same for an operation without a result.</summary>
    public void Await(Action<Action, Action<Exception>> start) => Await<bool>((done, fail) => start(() => done(true), fail));

    public void Dispose()
    {
        FrameLoop.End(collect: false);
        Gpu.Leave();
        Log.Written -= log.Enqueue;
    }
}
