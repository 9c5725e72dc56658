using Kelvo.Engine.Hosting;
using Kelvo.Main;

namespace Kelvo.Tests;

/// <summary>Runs the whole program with strict bindings. An error in the log fails the test, unless that has taken it.</summary>
public abstract class ProgramTest : IDisposable
{
    private RunningProgram? app;

    protected ProgramTest() => Binding.IsStrict = true;

    /// <summary>Unless the test has set another, a program that is started when it is first asked for.</summary>
    private protected RunningProgram App
    {
        get => app ??= new RunningProgram();
        set => app = value;
    }

    protected MainViewModel Main => App.Main;

    protected TestHost Host => App.Host;

    public void Dispose()
    {
        app?.Dispose();
        Binding.IsStrict = false;
        GC.SuppressFinalize(this);
        if (app?.Errors is [_, ..] errors)
            Assert.Fail(string.Join("\n", errors.Select(error => error.Exception?.ToString() ?? error.Text)));
    }

    /// <summary>Starts the program on Home, signed in as Ada, who has the character Hinata.</summary>
    protected void StartAtHome(string language = "en") => App = RunningProgram.AtHome(language);
}
