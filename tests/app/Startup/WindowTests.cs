/*
 * Starts the built program on an X11 display, resizes its window from outside with command-line
 * tools, then asks it to end and checks its exit code and error log. The program and the tools run
 * through the same Start, which points their data and cache at one temporary home that Dispose
 * deletes.
 */
using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Kelvo.Tests;

public sealed class WindowTests : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(90);

    private readonly DirectoryInfo home = Directory.CreateTempSubdirectory("kelvo-window-");

    /// <summary>The services outlive the window by a moment, and may still be writing their samples.</summary>
    public void Dispose() =>
        Assert.True(SpinWait.SpinUntil(() => Record.Exception(() => home.Delete(recursive: true)) is not IOException, Patience));

    [Fact]
    public void The_program_opens_its_window_takes_resizing_and_ends_cleanly()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is not null, "Needs X11.");
        using var program = Start("dotnet", Path.Combine(AppContext.BaseDirectory, "Kelvo.dll"));
        try
        {
            // With --sync the search waits for a visible window of this process, so the resizing
            // can't come too early. The first line printed is the window's id.
            var window = Run("xdotool", "search", "--sync", "--onlyvisible", "--pid", $"{program.Id}");
            Run("xdotool", "windowsize", "--sync", window, "400", "700", "sleep", "0.5");
            Run("xdotool", "windowsize", "--sync", window, "900", "400", "sleep", "0.5");
            // This sends SIGTERM, which a program can answer by shutting down, so the exit code of
            // 0 below shows that it did.
            Run("sh", "-c", $"kill {program.Id}");

            Assert.True(program.WaitForExit(Patience));
            var log = program.StandardError.ReadToEnd();
            Assert.False(Regex.IsMatch(log, "(?m)^(Error|Exception):"), log);
            Assert.Equal(0, program.ExitCode);
        }
        finally
        {
            program.Kill();
        }
    }

    private string Run(string tool, params string[] arguments)
    {
        using var process = Start(tool, arguments);
        var hasEnded = process.WaitForExit(Patience);
        // A tool that hangs has to be stopped first, or reading its error stream to the end would
        // block.
        process.Kill();
        Assert.True(hasEnded && process.ExitCode == 0, $"{tool} {arguments[0]} failed: {process.StandardError.ReadToEnd()}");
        return process.StandardOutput.ReadLine() ?? "";
    }

    private Process Start(string tool, params string[] arguments) => Process.Start(new ProcessStartInfo(tool, arguments)
    {
        RedirectStandardOutput = true,
        RedirectStandardError = true,
        Environment = { ["SDL_VIDEO_DRIVER"] = "x11", ["XDG_DATA_HOME"] = home.FullName, ["XDG_CACHE_HOME"] = home.FullName },
    })!;
}
