using System.Diagnostics;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;
using Kelvo.Main;
using SDL;

namespace Kelvo.Bench.Start;

/// <summary>
/// <c>./run</c> with nothing changed, for somebody who is signed in and has a character, while no services are running. The
/// floor is a process that opens a bare window and swaps once. Without a display, both windows are off screen. The goal for the
/// first frame is 5. Since much of a start runs on other cores, which the floor hardly uses, machines differ: two of them
/// gave 5.3 and 6.2 within a day.
/// </summary>
internal static class StartMeasures
{
    private const int Rounds = 5;

    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    [Measure("start", NeedsFreshProcess = true)]
    private static void Start(Report report)
    {
        if (!OperatingSystem.IsLinux())
        {
            report.Note("./run", "is measured on Linux only");
            return;
        }

        using var dataHome = new ScratchFolders();
        Prepare(Path.Combine(dataHome.Root, "Kelvo"));
        report.RatioOfTimes("./run to the first frame / bare window", 6.5, () => Run(StartLog.FirstFrame), Floor, Rounds);
        report.RatioOfTimes("./run to the character / bare window", 16, () => Run(StartLog.Character), Floor, Rounds);

        TimeSpan Run(string line)
        {
            var start = new ProcessStartInfo(Path.GetFullPath("../../run", RunningProgram.Content));
            start.Environment["XDG_DATA_HOME"] = dataHome.Root;
            var time = TimeUntil(line, StartLog.Character, start);
            WaitForServicesToEnd(Path.Combine(dataHome.Root, "Kelvo", "services"));
            return time;
        }

        static TimeSpan Floor() => TimeUntil(StartLog.FirstFrame, StartLog.FirstFrame, FreshProcess.Calling(ShowBareWindow));
    }

    private static void Prepare(string dataFolder)
    {
        var services = new ServiceOptions(RunningProgram.Content, Path.Combine(dataFolder, "services", "records"));
        using var program = new RunningProgram(sharesDownloads: false, services: services);
        program.SignIn();
        program.MakeCharacter();
        program.Stop();
        foreach (var folder in new[] { Folders.Files, Folders.Cache })
            Directory.Move(folder, Path.Combine(dataFolder, Path.GetFileName(folder)));
    }

    /// <summary>Times one line of the log, and ends the process in good order at another, as a user would.</summary>
    private static TimeSpan TimeUntil(string line, string lastLine, ProcessStartInfo start)
    {
        start.RedirectStandardError = true;
        if (!start.Environment.ContainsKey("DISPLAY") && !start.Environment.ContainsKey("WAYLAND_DISPLAY"))
            start.Environment["SDL_VIDEO_DRIVER"] = "offscreen";

        var clock = Stopwatch.StartNew();
        using var process = Process.Start(start)!;
        using var timeout = new Timer(_ => process.Kill(), null, Patience, Timeout.InfiniteTimeSpan);
        var said = new List<string>();
        while (process.StandardError.ReadLine() is { } text)
        {
            said.Add(text);
            if (text.EndsWith(line, StringComparison.Ordinal))
                clock.Stop();

            if (!text.EndsWith(lastLine, StringComparison.Ordinal))
                continue;

            using var signal = Process.Start("bash", ["-c", $"kill {process.Id} 2>/dev/null"]);
            process.WaitForExit();
            return clock.Elapsed;
        }

        throw new InvalidOperationException($"{start.FileName} never said \"{lastLine}\", only:\n{string.Join('\n', said)}");
    }

    /// <summary>They end a moment after their last window.</summary>
    private static void WaitForServicesToEnd(string folder)
    {
        if (!SpinWait.SpinUntil(() => !Directory.EnumerateFiles(folder, "address", SearchOption.AllDirectories).Any(), Patience))
            throw new TimeoutException("The services outlive their window.");
    }

    private static unsafe void ShowBareWindow()
    {
        using var window = new GlWindow("Floor", 1100, 800);
        SDL3.SDL_ShowWindow(window.Handle);
        SDL3.SDL_GL_SwapWindow(window.Handle);
        Console.Error.WriteLine(StartLog.FirstFrame);
    }
}
