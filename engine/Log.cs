using System.Text.RegularExpressions;

namespace Kelvo.Engine;

public enum LogLevel
{
    Information,
    Warning,
    Error,
    Exception,
}

/// <summary>One line of the log; <paramref name="Exception"/> is set for the level of that name.</summary>
public sealed record LogEntry(LogLevel Level, string Text, Exception? Exception = null);

/// <summary>The program's one log, usable from any thread. Without a listener it goes to the standard error stream.</summary>
public static partial class Log
{
    /// <summary>Raised on the thread that wrote the entry.</summary>
    public static event Action<LogEntry>? Written;

    public static void Information(string text) => Write(new LogEntry(LogLevel.Information, text));

    public static void Warning(string text) => Write(new LogEntry(LogLevel.Warning, text));

    public static void Error(string text) => Write(new LogEntry(LogLevel.Error, text));

    public static void Exception(Exception exception) => Write(new LogEntry(LogLevel.Exception, exception.Message, exception));

    private static void Write(LogEntry entry)
    {
        if (Written is { } listeners)
            listeners(entry);
        else
            Console.Error.WriteLine($"{entry.Level}: {ColourTag().Replace(entry.Exception?.ToString() ?? entry.Text, "")}");
    }

    [GeneratedRegex("</?color(=[^>]*)?>")]
    private static partial Regex ColourTag();
}
