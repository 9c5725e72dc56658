using System.Diagnostics;

namespace Kelvo.Tests;

/// <summary>A Wayland desktop that no screen shows. <c>./test</c> installs it on Debian; without it a test is skipped.</summary>
internal sealed class Sway : IDisposable
{
    private readonly DirectoryInfo folder;
    private readonly Process process;

    public Sway()
    {
        var commands = Environment.GetEnvironmentVariable("PATH")!.Split(':');
        Assert.SkipUnless(commands.Any(place => File.Exists(Path.Combine(place, "sway"))), "Needs sway.");
        folder = Directory.CreateTempSubdirectory("kelvo-sway-");
        string[] command = ["sway", "--config", "/dev/null"];
        if (!OperatingSystem.IsWindows() && Environment.IsPrivilegedProcess)
        {
            // It refuses to run as root, so it runs as nobody.
            folder.UnixFileMode |= UnixFileMode.OtherRead | UnixFileMode.OtherWrite | UnixFileMode.OtherExecute;
            command = ["setpriv", "--reuid=65534", "--regid=65534", "--clear-groups", .. command];
        }

        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardError = true };
        start.Environment["HOME"] = start.Environment["XDG_RUNTIME_DIR"] = folder.FullName;
        start.Environment["SWAYSOCK"] = PathOf("commands");
        start.Environment["WLR_BACKENDS"] = "headless";
        start.Environment["WLR_RENDERER"] = "pixman";
        process = Process.Start(start)!;
        process.BeginErrorReadLine();
        if (SpinWait.SpinUntil(() => File.Exists(Display) || process.HasExited, ProgramWindow.Patience) && !process.HasExited)
            return;

        Dispose();
        Assert.Fail("sway does not start.");
    }

    /// <summary>Where programs find it, as they read it in WAYLAND_DISPLAY.</summary>
    public string Display => PathOf("wayland-1");

    /// <summary>Asks the program in front to close its window, as a click on its cross does.</summary>
    public void CloseWindow() => Process.Start("swaymsg", ["--quiet", "--socket", PathOf("commands"), "kill"]).WaitForExit();

    public void End()
    {
        process.Kill();
        process.WaitForExit();
    }

    public void Dispose()
    {
        End();
        process.Dispose();
        folder.Delete(recursive: true);
    }

    private string PathOf(string file) => Path.Combine(folder.FullName, file);
}
