using System.Diagnostics;

namespace Kelvo.Tests;

/// <summary>
/// The home of somebody who has never started the program, on a machine without a browser. Nothing that is started in it
/// outlives it.
/// </summary>
internal sealed class NewHome : IDisposable
{
    private readonly DirectoryInfo folder;

    public NewHome()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is not null, "Needs X11.");
        folder = Directory.CreateTempSubdirectory("kelvo-home-");
    }

    public string Photos => PathOf("Pictures/Kelvo");

    /// <summary>The program that is tested: KELVO_PROGRAM names a published one, and otherwise it is the last build.</summary>
    private static string Program => Environment.GetEnvironmentVariable("KELVO_PROGRAM") is { Length: > 0 } named
        ? Path.GetFullPath(named)
        : Path.GetFullPath("../../Kelvo/release/Kelvo.dll", AppContext.BaseDirectory);

    public string PathOf(string file) => Path.Combine(folder.FullName, file);

    /// <param name="desktop">Null for the X11 display of the tests.</param>
    public Process StartProgram(string pipe, Sway? desktop, string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", [Program, .. arguments])
        {
            RedirectStandardError = true,
            WorkingDirectory = folder.FullName,
        };
        foreach (var name in start.Environment.Keys.Where(name => name.StartsWith("XDG_", StringComparison.Ordinal)).ToList())
            start.Environment.Remove(name);

        start.Environment["HOME"] = start.Environment["TMPDIR"] = folder.FullName;
        start.Environment["PATH"] = folder.FullName;
        start.Environment["LC_ALL"] = "C.UTF-8";

        // Without a bus some machines start one that stays.
        start.Environment["DBUS_SESSION_BUS_ADDRESS"] = "disabled:";
        start.Environment["SDL_VIDEO_DRIVER"] = desktop is null ? "x11" : "wayland";
        start.Environment["WAYLAND_DISPLAY"] = desktop?.Display;
        start.Environment["DOTNET_STARTUP_HOOKS"] = typeof(StartupHook).Assembly.Location;
        start.Environment[StartupHook.PipeVariable] = pipe;
        return Process.Start(start)!;
    }

    /// <summary>The services end by themselves, a moment after the last window.</summary>
    public void Dispose()
    {
        var left = Inhabitants();
        for (var waited = Stopwatch.StartNew(); left.Count > 0 && waited.Elapsed < ProgramWindow.Patience; left = Inhabitants())
            Thread.Sleep(200);

        foreach (var process in left)
        {
            process.Kill();
            process.WaitForExit();
        }

        folder.Delete(recursive: true);
        Assert.True(left.Count == 0, $"{left.Count} processes outlived the last window.");
    }

    private List<Process> Inhabitants() => [.. Process.GetProcesses().Where(process =>
    {
        try
        {
            return File.ReadAllText($"/proc/{process.Id}/environ").Split('\0').Contains($"HOME={folder.FullName}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    })];
}
