using Kelvo.Desktop;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;
using Kelvo.Main;
using Kelvo.Sheets;
using Entry = Kelvo.Main.Main;

namespace Kelvo.Testing;

/// <summary>
/// The whole program on a <see cref="TestHost"/>, with an empty data folder, a recording device and the real services in this
/// process. The short ways go through the view models, so that a test clicks only on the screen that it is about.
/// </summary>
internal sealed partial class RunningProgram : IDisposable
{
    private static readonly Lazy<string> SharedDownloads = new(() =>
    {
        var folder = Directory.CreateTempSubdirectory("kelvo-downloads-");
        AppDomain.CurrentDomain.ProcessExit += (_, _) => folder.Delete(recursive: true);
        return folder.FullName;
    });

    private static readonly Dictionary<CharacterType, Dictionary<string, byte[]>> SavedStates = [];

    private readonly ScratchFolders folders = new();
    private readonly List<LogEntry> earlierErrors = [];
    private readonly string language;
    private readonly ServiceOptions serviceOptions;
    private TestHost? host;

    /// <summary>Starts the program, which is then on its splash screen.</summary>
    /// <param name="sharesDownloads">False for a test of the download, which others may already have made.</param>
    public RunningProgram(string language = "en", bool sharesDownloads = true, ServiceOptions? services = null)
        : this(language, sharesDownloads, services, files: [])
    {
    }

    private RunningProgram(string language, bool sharesDownloads, ServiceOptions? services, Dictionary<string, byte[]> files)
    {
        this.language = language;
        foreach (var (path, bytes) in files)
            SafeFile.Replace(Path.Combine(Folders.Files, path), bytes);

        if (sharesDownloads && !OperatingSystem.IsWindows())
            ShareDownloads();

        serviceOptions = services ?? new ServiceOptions(Content, Path.Combine(DataFolder, "records")) { Port = LastingPort };
        Services = ServiceHost.Start(serviceOptions);

        // The services may be down when the program looks for them.
        var address = Services.Address;
        OpenServices = (onOpened, _) => MainThread.Post(() => onOpened(new ServicesConnection(address, Services.Key)));
        Start();
    }

    public static string Content => LocalServicesConnection.BuiltContentFolder;

    /// <summary>Lies below those that the system hands out, so others will hardly take it while the services are down.</summary>
    public static int LastingPort => Random.Shared.Next(20000, 32768);

    public string DataFolder => folders.Root;

    public ServiceHost Services { get; private set; }

    /// <summary>How the program finds its services; a test can put a failure here.</summary>
    public Action<Action<ServicesConnection>, Action<Exception>> OpenServices { get; set; }

    /// <summary>Each start has a new one, as it has a new device, entry, model and view model.</summary>
    public TestHost Host => host ?? throw new InvalidOperationException("The program has been stopped.");

    public RecordingDevice Device { get; private set; } = null!;

    public Entry Entry { get; private set; } = null!;

    public MainViewModel Main => Entry.ViewModel!;

    public MainModel Model => Entry.Model!;

    /// <summary>The errors and exceptions that were logged, over all starts.</summary>
    public IReadOnlyList<LogEntry> Errors => [.. earlierErrors, .. host?.Errors ?? []];

    /// <summary>A program at rest on Home, where Ada has just signed in and has the one character Hinata.</summary>
    public static RunningProgram AtHome(string language = "en", CharacterType type = CharacterType.Female)
    {
        // Making a character and taking its pictures is most of the time, so it is done once for all tests.
        if (!SavedStates.TryGetValue(type, out var files))
            SavedStates[type] = files = MakeState(type);

        var program = new RunningProgram(language, sharesDownloads: true, services: null, files);
        try
        {
            program.SignIn();
            return program;
        }
        catch
        {
            program.Dispose();
            throw;
        }
    }

    public void Start()
    {
        host = new TestHost();
        Device = RecordingDevice.Install();
        Initializer.Initialize(language);
        Entry = Entry.Start(Content, (onOpened, onError) => OpenServices(onOpened, onError));
    }

    /// <summary>Ends the program; its files and the services stay.</summary>
    public void Stop()
    {
        host?.Dispose();
        earlierErrors.AddRange(host?.Errors ?? []);
        host = null;
    }

    /// <summary>Ends the program, starts it again and waits for the end of its automatic login.</summary>
    public void Restart()
    {
        Stop();
        Start();
        FinishLogin();
    }

    /// <summary>Ends the program as a kill does, which saves nothing more, and starts it again.</summary>
    public void Kill()
    {
        var files = StoredFiles();
        Stop();
        foreach (var file in StoredFiles().Keys)
            File.Delete(Path.Combine(Folders.Files, file));

        foreach (var (file, bytes) in files)
            File.WriteAllBytes(Path.Combine(Folders.Files, file), bytes);

        Start();
    }

    /// <summary>Starts the services again, at the address and with the records that they had when they were disposed.</summary>
    public void ReviveServices(Uri address) => Services = ServiceHost.Start(serviceOptions with { Port = address.Port });

    /// <summary>Signs in, after logging out if need be, and waits for the first screen or a failure.</summary>
    public void SignIn(string name = "Ada")
    {
        BeginSignIn(name);
        FinishLogin();
    }

    /// <summary>Goes as far as confirming the name in the sign-in sheet.</summary>
    public void BeginSignIn(string name = "Ada")
    {
        FinishLogin();
        if (Main.User is not null)
            Main.ReturnToWelcome();

        Main.ActiveOverlay = Overlay.None;
        Main.Login(unloadUnusedAssetsBeforeLogin: false);
        Host.StepUntil(() => OpenSheet<PrivateSignInViewModel>() is not null);
        var sheet = OpenSheet<PrivateSignInViewModel>()!;
        sheet.Name = name;
        sheet.Confirm();
    }

    /// <summary>Agrees to the download, and waits until the login has ended or asks for a retry.</summary>
    public void FinishLogin()
    {
        Host.StepUntil(() =>
        {
            if (Main.ActiveBundleDownloadConfirmation)
                Main.DownloadBundlesWithConfirmation();

            return !Main.IsLoggingIn || Main.ActiveBundleDownloadRetry;
        });
        Settle();
    }

    /// <summary>Opens the editor on a new character.</summary>
    public void BeginCharacter(CharacterType type = CharacterType.Female)
    {
        Main.CreateCharacter(type);
        Settle();
    }

    /// <summary>Saves a new default character, and ends on Home.</summary>
    public void MakeCharacter(string name = "Hinata", CharacterType type = CharacterType.Female)
    {
        BeginCharacter(type);
        Main.SaveModelAsNewCharacter(name);
        Settle();
    }

    /// <summary>Runs frames until no model is loading or being built, and what was moving has come to rest.</summary>
    public void Settle()
    {
        var calmFrames = 0;
        Host.StepUntil(() => (calmFrames = Main.IsBusy() ? 0 : calmFrames + 1) > 40);
    }

    public T? OpenSheet<T>() where T : SheetViewModel =>
        Main.DeviceSheets.Sheets.OfType<T>().LastOrDefault(sheet => sheet.IsOpen);

    /// <summary>Returns the errors so far and forgets them, for a test that expects some.</summary>
    public IReadOnlyList<LogEntry> TakeErrors()
    {
        var errors = Errors;
        earlierErrors.Clear();
        host?.ClearLog();
        return errors;
    }

    public void Dispose()
    {
        Stop();
        Services.Dispose();
        folders.Dispose();
    }

    private static Dictionary<string, byte[]> MakeState(CharacterType type)
    {
        using var program = new RunningProgram();
        program.SignIn();
        program.MakeCharacter(type: type);
        return StoredFiles();
    }

    /// <summary>The files of the store, by their path in its folder.</summary>
    private static Dictionary<string, byte[]> StoredFiles()
    {
        string[] folders = ["appstate", "models", "thumbnails", "user-icons"];
        return folders.SelectMany(folder => Directory.GetFiles(Path.Combine(Folders.Files, folder)))
            .ToDictionary(file => Path.GetRelativePath(Folders.Files, file), File.ReadAllBytes);
    }

    private static void ShareDownloads()
    {
        foreach (var folder in new[] { Folders.Cache, Folders.Temporary })
        {
            var shared = Directory.CreateDirectory(Path.Combine(SharedDownloads.Value, Path.GetFileName(folder)));
            Directory.CreateSymbolicLink(Path.Combine(folder, "KelvoCoreAB"), shared.FullName);
        }
    }
}
