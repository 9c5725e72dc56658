/*
 * Runs the program in a window of its own and watches it from outside, through window size,
 * signals, exit codes and the desktop it is shown on. The home folder is made first and the window
 * last, so that disposal in reverse order ends the program before its home goes. WaitFor comes
 * before a step that needs a finished start.
 */
using static System.IO.UnixFileMode;

namespace Kelvo.Tests;

public sealed class WindowTests
{
    [Fact]
    public void The_program_lays_itself_out_anew_when_its_window_is_resized_and_ends_cleanly()
    {
        using var home = new NewHome();
        var dataFolder = Directory.CreateDirectory(home.PathOf(".local/share/Kelvo"));
        using var window = new ProgramWindow(home, "resizing");
        // The folder exists before the program starts, so owner-only access is expected even where
        // the program did not create it.
        Assert.Equal(UserRead | UserWrite | UserExecute, dataFolder.UnixFileMode);
        window.Resize(400, 700);
        window.WaitFor("Welcome/Tall/Start");
        window.Keep("tall");
        window.Resize(900, 400);
        window.WaitFor("Welcome/Wide/Start");
        window.Keep("wide");
        window.End();
    }

    [Fact]
    public void A_program_that_hangs_ends_a_while_after_it_is_told_to_and_keeps_no_later_start_out()
    {
        using var home = new NewHome();
        using var hanging = new ProgramWindow(home, "hanging");
        hanging.WaitFor("Welcome/Start");
        hanging.Hang();
        hanging.Terminate();
        // Shares the home of the hanging program, so reaching the start page shows that the hung
        // one does not lock it.
        using var next = new ProgramWindow(home, "after-hanging");
        next.WaitFor("Welcome/Start");
        // A non-zero code tells a forced end from a clean one.
        Assert.NotEqual(0, hanging.AwaitExitCode());
        next.End();
    }

    [Fact]
    public void The_program_ends_cleanly_with_its_Wayland_desktop_and_opens_on_the_next_one()
    {
        using var home = new NewHome();
        using var desktop = new Sway();
        using var window = new ProgramWindow(home, "wayland", desktop);
        window.WaitFor("Welcome/Start");
        window.Keep("welcome");
        desktop.End();
        window.AwaitCleanEnd();

        using var nextDesktop = new Sway();
        using var next = new ProgramWindow(home, "next-wayland", nextDesktop);
        next.WaitFor("Welcome/Start");
        nextDesktop.CloseWindow();
        next.AwaitCleanEnd();
    }
}
