/*
 * Turns the start arguments into an immutable record. Parse begins with an empty one, and With
 * takes arguments off the front, calling itself on a changed copy until none are left or one is
 * refused. FolderIn lowers the device name, so "Tab" and "tab" share a folder.
 */
using System.Text.RegularExpressions;

namespace Kelvo.Desktop;

/// <summary>What the program was started with.</summary>
public sealed partial record CommandLine(string? DeviceName = null, string? Link = null, bool WantsHelp = false)
{
    public static string Usage { get; } = $"""
        Usage: {(OperatingSystem.IsWindows() ? "Kelvo.exe" : "./run")} [--device NAME] [LINK]

          LINK           a kelvo:// link or an invitation; a window that is already open takes it
          --device NAME  another window, with files and a login of its own and the same services
        """;

    /// <exception cref="FormatException">An argument is not understood.</exception>
    public static CommandLine Parse(ReadOnlySpan<string> arguments) => new CommandLine().With(arguments);

    /// <summary>The folder of this window's own files.</summary>
    public string FolderIn(string dataFolder) =>
        DeviceName is null ? dataFolder : Path.Combine(dataFolder, "devices", DeviceName.ToLowerInvariant());

    /// <summary>
    /// One letter or digit and up to 31 more characters make 32. No dot or separator matches, so
    /// the name stays a single folder under "devices".
    /// </summary>
    [GeneratedRegex(@"\A[\p{L}\p{N}][\p{L}\p{N}_-]{0,31}\z")]
    private static partial Regex Name();

    /// <summary>
    /// The order of the cases matters. A repeated --device is caught before its name is looked at,
    /// and a bad name before the general option case. Help ends the parsing, so what follows it is
    /// not checked. The last case is reached only by a second link.
    /// </summary>
    private CommandLine With(ReadOnlySpan<string> arguments) => arguments switch
    {
        [] => this,
        ["--help" or "-h", ..] => this with { WantsHelp = true },
        ["--device", ..] when DeviceName is not null => throw new FormatException("--device is given twice."),
        ["--device", var name, .. var rest] when Name().IsMatch(name) => (this with { DeviceName = name }).With(rest),
        ["--device", ..] => throw new FormatException("--device needs a name of up to 32 letters, digits, \"-\" and \"_\"."),
        [['-', ..] option, ..] => throw new FormatException($"There is no option {option}."),
        [var text, ..] when !Links.MayHoldLink(text) => throw new FormatException($"\"{text}\" is not a link."),
        [var link, .. var rest] when Link is null => (this with { Link = link }).With(rest),
        _ => throw new FormatException("Only one link can be opened. A link needs quotes around it."),
    };
}
