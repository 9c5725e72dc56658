using Kelvo.Engine.Files;

namespace Kelvo.Desktop;

/// <summary>What the optional <c>settings.json</c> of the data folder says, with a default for all that it leaves out.</summary>
public sealed record DesktopSettings
{
    public const string FileName = "settings.json";

    /// <summary>The defaults, until the program has loaded the file.</summary>
    public static DesktopSettings Current { get; set; } = new();

    /// <summary>The folder that the settings came from. All windows that share it share their private services.</summary>
    public string DataFolder { get => field ?? Folders.Root; init; }

    /// <summary>The address of shared services. Without one, the first window starts private ones.</summary>
    public Uri? Services { get; init; }

    /// <summary>The name of the camera whose picture AR shows.</summary>
    public string? Camera { get; init; }

    /// <summary>What the private services hand out as title data, over their defaults.</summary>
    public IReadOnlyDictionary<string, string> TitleData { get; init; } = new Dictionary<string, string>();

    public string ClientId { get; init; } = "kelvo-desktop";

    /// <summary>Every copy of the program has it, so it proves nothing: PKCE protects the sign-in.</summary>
    public string ClientSecret { get; init; } = "kelvo-desktop-public";

    /// <summary>The password of the token file, 32 printable ASCII characters.</summary>
    public string TokenPassword { get; init; } = "kelvo-token-file-default-0123456";

    /// <summary>The program's name at the game back-end.</summary>
    public string TitleId { get; init; } = "kelvo";

    /// <summary>The program's number at the sharing service, which photos carry.</summary>
    public string CaptureApplicationId { get; init; } = "1";

    /// <summary>The ids of the reviewers' accounts, which are also offered the catalogue's test items.</summary>
    public IReadOnlyList<string> DemoAccountIds { get; init; } = [];

    /// <exception cref="SettingsException">The file cannot be read, or has a fault.</exception>
    public static DesktopSettings Load(string dataFolder)
    {
        var defaults = new DesktopSettings { DataFolder = Path.GetFullPath(dataFolder) };
        var path = Path.Combine(defaults.DataFolder, FileName);
        try
        {
            return File.Exists(path) ? new SettingsReader(path, File.ReadAllText(path)).ReadOver(defaults) : defaults;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new SettingsException(path, null, error.Message);
        }
    }
}
