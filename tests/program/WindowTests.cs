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
        Assert.Equal(UserRead | UserWrite | UserExecute, dataFolder.UnixFileMode);
        window.Resize(400, 700);
        window.WaitFor("Welcome/Tall/Start");
        window.Keep("tall");
        window.Resize(900, 400);
        window.WaitFor("Welcome/Wide/Start");
        window.Keep("wide");
        window.End();
    }
}
