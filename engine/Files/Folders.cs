namespace Kelvo.Engine.Files;

/// <summary>Where the program keeps things. Each folder is made when it is asked for.</summary>
public static class Folders
{
    /// <summary>The data folder, which holds all others. Set it before anything is read to keep a build's data apart.</summary>
    public static string Root
    {
        get => field ??= Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
            "Kelvo");
        set => field = Path.GetFullPath(value);
    }

    /// <summary>What the user has made, and the program's state.</summary>
    public static string Files => Ensure("files");

    /// <summary>Downloads that are worth keeping but need no backup.</summary>
    public static string Cache => Ensure("cache");

    /// <summary>What may be thrown away whenever the program is not running.</summary>
    public static string Temporary => Ensure("temporary");

    /// <summary>Makes the data folder, and closes it to all other users, as earlier versions did not.</summary>
    public static void KeepOthersOut()
    {
        Directory.CreateDirectory(Root);
        if (OperatingSystem.IsWindows())
            return;

        const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        try
        {
            File.SetUnixFileMode(Root, File.GetUnixFileMode(Root) & Owner);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Some disks know no rights, and the folder serves its user all the same.
        }
    }

    private static string Ensure(string name) => Directory.CreateDirectory(Path.Combine(Root, name)).FullName;
}
