using Kelvo.Persistency.State;
using Kelvo.Util;

namespace Kelvo.Persistency;

/// <summary>
/// Keeps the program's state and the files that it names: icons, models and thumbnails. No file is ever rewritten. A save
/// takes effect with the one rename that gives its state file its name, and only then are the files of the last one deleted.
/// </summary>
public sealed partial class Persistency : IDisposable
{
    private const string StateFolder = "appstate";
    private const string IconFolder = "user-icons";
    private const string ModelFolder = "models";
    private const string ThumbnailFolder = "thumbnails";
    private const string LockFileName = "appstate.lock";

    private static readonly string[] SideFolders = [IconFolder, ThumbnailFolder, ModelFolder];

    private static Persistency? unique;

    private readonly string savePath;
    private FileStream? lockFile;
    private bool isDisposed;
    private ulong serial;

    private Persistency(string savePath, Disk disk)
    {
        this.savePath = savePath;
        Disk = disk;
        Log($"SavePath: {savePath}");
    }

    /// <summary>The state of the last save, even if that could not be written.</summary>
    public All AllState { get; private set; } = All.CreateNew();

    /// <summary>Where this start has put a state that it could not use, with its files; null when there was none.</summary>
    public string? RecoveryPath { get; private set; }

    internal Disk Disk { get; set; }

    private IEnumerable<Character> Characters => AllState.Accounts.SelectMany(account => account.Characters);

    /// <summary>Opens the store of the data folder. The next one can be opened when this one has been disposed.</summary>
    /// <exception cref="IOException">Another program has it open, or an unusable state could not be set aside.</exception>
    public static Persistency CreateUniqueInstance() => unique is null
        ? unique = Open(PlatformPath.GetSavePath(), new Disk())
        : throw new InvalidOperationException("The store is already open.");

    /// <summary>Deletes the state and all its files.</summary>
    public static void ClearPersistencyData()
    {
        var savePath = PlatformPath.GetSavePath();
        Log($"Clear: {savePath}");
        string[] folders = [IconFolder, StateFolder, ModelFolder, ThumbnailFolder];
        foreach (var folder in folders.Select(folder => Path.Combine(savePath, folder)).Where(Directory.Exists))
            Directory.Delete(folder, recursive: true);
    }

    public void CreateNewState(ulong serialNumber)
    {
        serial = serialNumber;
        AllState = All.CreateNew();
    }

    public string? GetUserIconFullPathForUserId(string userId) =>
        FullPathOrNull(AllState.FindAccount(userId)?.User.IconRelativePath);

    public string? GetKelvoFileFullPathForId(string modelId) => FullPathOrNull(FindModel(modelId)?.KelvoFileRelativePath);

    public string? GetThumbnailFullPathForModelId(string modelId) => FullPathOrNull(FindModel(modelId)?.ThumbnailRelativePath);

    public string? GetKelvoHubPortraitThumbnailFullPathForModelId(string modelId) =>
        FullPathOrNull(FindModel(modelId)?.KelvoHubPortraitThumbnailRelativePath);

    public string? GetKelvoHubFullbodyThumbnailFullPathForModelId(string modelId) =>
        FullPathOrNull(FindModel(modelId)?.KelvoHubFullbodyThumbnailRelativePath);

    public string? GetThumbnailFullPathForCharacterId(string characterId) =>
        FullPathOrNull(Characters.FirstOrDefault(character => character.Id == characterId)?.ThumbnailRelativePath);

    public Model GetModelWithId(string modelId) =>
        FindModel(modelId) ?? throw new InvalidOperationException($"model {modelId} not found");

    /// <summary>Leaves the folder to the next store. Nothing is saved.</summary>
    public void Dispose()
    {
        isDisposed = true;
        lockFile?.Dispose();
        if (unique == this)
            unique = null;
    }

    internal static Persistency Open(string savePath, Disk disk)
    {
        var store = new Persistency(savePath, disk);
        try
        {
            store.Setup();
            return store;
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    private static void Log(string text) => Engine.Log.Information($"<color=orange>[Persistency]</color> {text}");

    /// <summary>Keeps other programs off the folder, since their clean-ups would delete our files.</summary>
    private void Lock()
    {
        ObjectDisposedException.ThrowIf(isDisposed, this);
        lockFile ??= new FileStream(FullPath(LockFileName), FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
    }

    private Model? FindModel(string id) =>
        Characters.SelectMany(character => character.Models).FirstOrDefault(model => model.Id == id);

    private string FullPath(string relativePath) => Path.Join(savePath, relativePath);

    private string? FullPathOrNull(string? relativePath) => string.IsNullOrEmpty(relativePath) ? null : FullPath(relativePath);
}
