using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.IO.Pipes;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Kelvo.Engine.Drawing;

namespace Kelvo.Tests;

/// <summary>
/// The program in a process and an X11 window of its own, and a user at the real pointer and keyboard, who names elements as
/// <see cref="ShownElements"/> does. Each act waits until it is possible, and a failure tells what was on the screen.
/// </summary>
internal sealed partial class ProgramWindow : IDisposable
{
    /// <summary>Long enough for a machine that is busy with much else; only a failure takes it.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);

    private readonly StringBuilder log = new();
    private readonly NamedPipeServerStream pipe;
    private readonly StreamReader answers;
    private readonly StreamWriter requests;
    private readonly Process process;
    private readonly Task end;
    private readonly string pictures;
    private readonly string id = "";
    private int pictureCount;

    private string Log
    {
        get
        {
            lock (log)
                return log.ToString();
        }
    }

    /// <param name="name">The folder of its pictures in the gallery.</param>
    /// <param name="left">Where the window's left edge is on the screen.</param>
    public ProgramWindow(NewHome home, string name, int left = 0, params string[] arguments)
        : this(home, name, desktop: null, arguments)
    {
        try
        {
            // A search by xdotool breaks off when any window on the display goes, as some do while a program starts.
            id = $"{Look().Window}";
            Resize(380, 680);
            Do("windowmove", id, $"{left}", "0");
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>A window on a Wayland desktop, which can only be looked at.</summary>
    public ProgramWindow(NewHome home, string name, Sway desktop) : this(home, name, desktop, [])
    {
    }

    private ProgramWindow(NewHome home, string name, Sway? desktop, string[] arguments)
    {
        pictures = Path.Combine(Gallery.Folder, "program", name);
        if (Directory.Exists(pictures))
            Directory.Delete(pictures, recursive: true);

        Directory.CreateDirectory(pictures);
        var pipeFile = home.PathOf(name);
        pipe = new NamedPipeServerStream(pipeFile, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous);
        (answers, requests) = (new StreamReader(pipe), new StreamWriter(pipe));
        process = home.StartProgram(pipeFile, desktop, arguments);
        process.ErrorDataReceived += (_, line) =>
        {
            lock (log)
                log.AppendLine(line.Data);
        };
        process.BeginErrorReadLine();
        end = process.WaitForExitAsync();
        try
        {
            Await(pipe.WaitForConnectionAsync(), "start");
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public void Resize(int width, int height) => Do("windowsize", "--sync", id, $"{width}", $"{height}");

    /// <summary>Clicks on the element's middle, once it rests where a click reaches it.</summary>
    public void Click(string element)
    {
        var spot = WaitFor(element);
        Act("mousemove", "--window", id, $"{spot.X}", $"{spot.Y}", "click", "1");
    }

    /// <summary>Turns the wheel over a list while no window has the keyboard, and waits until its cells have moved.</summary>
    public void ScrollWithoutFocus(string cell)
    {
        var start = WaitFor(cell);
        Do("windowfocus", "0", "mousemove", "--window", id, $"{start.X}", $"{start.Y}", "click", "5");
        WaitUntil("the list has scrolled", now => now.Element is { Obstacle: null } moved && moved != start, cell);
    }

    public void Type(string text) => Act("type", "--delay", "30", text);

    public void Press(string key) => Act("key", key);

    /// <summary>Holds a key down until the condition is met.</summary>
    public void Hold(string key, string goal, Func<ScreenReport, bool> isReached)
    {
        Act("keydown", key);
        try
        {
            WaitUntil(goal, isReached);
        }
        finally
        {
            Do("keyup", key);
        }
    }

    /// <summary>Waits until an element rests where a click reaches it.</summary>
    public ElementReport WaitFor(string element)
    {
        ScreenReport? before = null;
        return WaitUntil($"\"{element}\" can be clicked", now =>
        {
            // What moves is in another place two frames later.
            if (now.Frame < before?.Frame + 2)
                return false;

            // The editor ignores its buttons while it is loading.
            var isResting = !now.IsBusy && now.Element is { Obstacle: null } && now.Element == before?.Element;
            before = now;
            return isResting;
        }, element).Element!;
    }

    public void WaitForText(string text) => WaitUntil($"the text \"{text}\" is shown", now => now.Texts.Contains(text));

    public ScreenReport Look() => Look(new ScreenRequest());

    public ScreenReport WaitUntil(string goal, Func<ScreenReport, bool> isReached, string? element = null)
    {
        for (var waited = Stopwatch.StartNew(); ; Thread.Sleep(15))
        {
            var now = Look(new ScreenRequest(element));
            if (isReached(now))
                return now;

            if (waited.Elapsed > Patience)
                Fail($"Waited in vain until {goal}{(now.Element is { } found ? $": {found.Obstacle ?? "it moves"}" : "")}.", now);
        }
    }

    /// <summary>Waits until no character is being built, and keeps a numbered picture of this step.</summary>
    public void Keep(string step)
    {
        WaitUntil("the character is built", now => !now.IsBusy);
        Look(new ScreenRequest(PictureFile: Path.Combine(pictures, $"{++pictureCount:00}-{step}.png")));
    }

    /// <summary>Ends the program at once, as a crash or a power cut does.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    /// <summary>Blocks the program's main thread for ever.</summary>
    public void Hang() => Look(new ScreenRequest(Hangs: true));

    /// <summary>Tells the program to end, as logging out of the desktop does, and its terminal and the shell in that.</summary>
    public void Terminate() =>
        Process.Start("sh", ["-c", "kill $0; kill -HUP $0; sleep 0.01; kill -HUP $0", $"{process.Id}"]).WaitForExit();

    /// <summary>Waits for the program's end.</summary>
    public int AwaitExitCode()
    {
        Assert.True(end.Wait(Patience), $"The program does not end. Its log:\n{Log}");
        return process.ExitCode;
    }

    /// <summary>Ends the program, and checks that it had nothing to complain about.</summary>
    public void End()
    {
        Terminate();
        AwaitCleanEnd();
    }

    public void AwaitCleanEnd()
    {
        Assert.Equal(0, AwaitExitCode());
        Assert.False(Complaint().IsMatch(Log), Log);
    }

    public void Dispose()
    {
        Kill();
        process.Dispose();
        pipe.Dispose();
    }

    [GeneratedRegex("(?m)^(Error|Exception):")]
    private static partial Regex Complaint();

    private ScreenReport Look(ScreenRequest request)
    {
        var answer = Task.Run(() =>
        {
            requests.WriteLine(JsonSerializer.Serialize(request));
            requests.Flush();
            return answers.ReadLine() ?? throw new EndOfStreamException();
        });
        Await(answer, "answer");
        return JsonSerializer.Deserialize<ScreenReport>(answer.Result, ScreenReport.Json)!;
    }

    private void Await(Task task, string what)
    {
        if (Task.WaitAny([task, end], Patience) == 0 && task.IsCompletedSuccessfully)
            return;

        // The last words of a program that breaks off come a little after its last answer.
        var hasEnded = end.Wait(TimeSpan.FromSeconds(5));
        Assert.Fail($"{process.StartInfo.ArgumentList[0]} {(hasEnded ? "has ended" : $"does not {what}")}. Its log:\n{Log}");
    }

    [DoesNotReturn]
    private void Fail(string reason, ScreenReport seen)
    {
        var picture = Path.Combine(pictures, "failure.png");
        Look(new ScreenRequest(PictureFile: picture));
        Assert.Fail($"""
            {reason}
            Picture: {picture}
            Texts: {string.Join(" | ", seen.Texts)}
            Log:
            {Log}
            """);
    }

    /// <summary>Uses pointer or keys on this window, and waits until the program has dealt with that.</summary>
    private void Act(params string[] acts)
    {
        Do(["windowfocus", "--sync", id, .. acts]);
        var since = Look().Frame;
        WaitUntil("the input is dealt with", now => now.Frame >= since + 2);
    }

    /// <summary>Has xdotool do something and returns the first line of its answer.</summary>
    private string Do(params string[] acts)
    {
        using var tool = Process.Start(new ProcessStartInfo("xdotool", acts) { RedirectStandardOutput = true })!;
        var answer = tool.StandardOutput.ReadLineAsync();
        if (tool.WaitForExit(Patience) && tool.ExitCode == 0)
            return answer.Result ?? "";

        tool.Kill();
        throw new InvalidOperationException($"xdotool {string.Join(' ', acts)} failed. The program's log:\n{Log}");
    }
}
