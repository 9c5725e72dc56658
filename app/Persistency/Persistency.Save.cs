using System.Text;
using Kelvo.Engine.Files;
using Kelvo.Persistency.State;

namespace Kelvo.Persistency;

// Saving. A save that the disk refuses has harmed nothing there, and is current all the same: the next save makes up for it.
public sealed partial class Persistency
{
    /// <summary>The side files that no state on the disk names yet, by their full paths.</summary>
    private readonly Dictionary<string, byte[]> unwritten = [];

    /// <summary>The files of duplicated models that no state lists yet, by model id.</summary>
    private readonly Dictionary<string, byte[]> copies = [];

    /// <summary>
    /// Writes the given files under new names for the account of that user; its other files are carried over. An empty picture
    /// takes the stored one away.
    /// </summary>
    public void SaveState(
        All state, string userId, byte[]? userIcon, IReadOnlyDictionary<string, byte[]> kelvoFiles,
        IReadOnlyDictionary<string, byte[]> modelThumbnails, IReadOnlyDictionary<string, byte[]> characterThumbnails,
        IReadOnlyDictionary<string, byte[]> portraits, IReadOnlyDictionary<string, byte[]> fullBodies)
    {
        var account = state.FindAccount(userId) ?? throw new ArgumentException($"The state has no account of user {userId}.");
        var previous = AllState.FindAccount(userId) ?? Account.CreateNew(account.User);
        account.SetExternalFilePath(
            userIcon is null ? null : NameSideFile(IconFolder, "png", userIcon),
            Replace(previous.GetModelIdToKelvoFileRelativePath(), ModelFolder, "kelvo", copies.Concat(kelvoFiles)),
            Replace(previous.GetModelIdToThumbnailRelativePath(), ThumbnailFolder, "jpg", modelThumbnails),
            Replace(previous.GetCharacterIdToThumbnailRelativePath(), ThumbnailFolder, "jpg", characterThumbnails),
            Replace(previous.GetModelIdToKelvoHubPortraitThumbnailRelativePath(), ThumbnailFolder, "jpg", portraits),
            Replace(previous.GetModelIdToKelvoHubFullbodyThumbnailRelativePath(), ThumbnailFolder, "jpg", fullBodies));
        SaveState(state);
    }

    /// <summary>Saves a state whose records already name their files. An account without an icon keeps its stored one.</summary>
    public void SaveState(All state)
    {
        MakeCurrent(state);
        Lock();
        try
        {
            WriteSideFiles();
            WriteState();
        }
        catch
        {
            // On a full disk, every attempt would otherwise take more of the room that the user is making.
            CleanSideFolders(storedFiles);
            throw;
        }

        unwritten.Clear();
        CollectGarbage();
    }

    /// <summary>Reads a file that a lookup has named. After a failed save, only this can find it.</summary>
    public byte[] ReadSideFile(string fullPath) => unwritten.GetValueOrDefault(fullPath) ?? File.ReadAllBytes(fullPath);

    /// <summary>Lets the save that first lists the copy write the original's file for it, or it would fail.</summary>
    internal void CopyKelvoFile(string originalId, string copyId) => copies[copyId] =
        copies.GetValueOrDefault(originalId) ?? ReadSideFile(FullPath(GetModelWithId(originalId).KelvoFileRelativePath!));

    private Dictionary<string, string> Replace(
        Dictionary<string, string> paths, string folder, string extension, IEnumerable<KeyValuePair<string, byte[]>> files)
    {
        foreach (var (id, bytes) in files)
            paths[id] = bytes.Length == 0 ? "" : NameSideFile(folder, extension, bytes);

        return paths;
    }

    private string NameSideFile(string folder, string extension, byte[] bytes)
    {
        var file = Path.Combine(folder, $"{Guid.NewGuid():N}.{extension}");
        unwritten[FullPath(file)] = bytes;
        return file;
    }

    private void MakeCurrent(All state)
    {
        foreach (var user in state.Accounts.Select(account => account.User).Where(user => user.IconRelativePath == ""))
            user.SetExternalFilePath(AllState.FindAccount(user.ID)?.User.IconRelativePath ?? "");

        state.Verify();

        // A file that has gone missing since it was saved is its own model's trouble, and must not stop the others' saves.
        var missing = MissingKelvoFiles(state).Except(AllState.GetReferencedKelvoFileRelativePaths());
        if (missing.FirstOrDefault(file => !unwritten.ContainsKey(FullPath(file))) is { } lacking)
            throw new FileNotFoundException($"The state names the model file {lacking}, which does not exist.");

        AllState = state;
        foreach (var path in unwritten.Keys.Except(SideFilesOf(state).Select(FullPath)).ToList())
            unwritten.Remove(path);

        foreach (var id in copies.Keys.Where(id => FindModel(id) is not null).ToList())
            copies.Remove(id);
    }

    private void WriteSideFiles()
    {
        if (!FilesIn(StateFolder).Any(file => SerialOf(file) is not null))
            Disk.Write(FullPath(FirstSaveMark), [], flush: false);

        foreach (var (path, bytes) in unwritten)
        {
            // An earlier attempt may have left a part of it.
            if (File.Exists(path))
                Disk.Delete(path);

            Disk.Write(path, bytes, flush: Path.GetExtension(path) != ".jpg");
        }
    }

    private void WriteState()
    {
        do
            serial = checked(serial + 1);
        while (rejectedSerials.Contains(serial) || Path.Exists(FullPath(StateFile(serial))));

        var beside = FullPath(Path.Combine(StateFolder, $"{Guid.NewGuid():N}.tmp"));
        try
        {
            Disk.Write(beside, Encoding.UTF8.GetBytes(Json.Write(AllState)), flush: true);
            Disk.Move(beside, FullPath(StateFile(serial)));
        }
        catch when (File.Exists(beside))
        {
            Callback.Run(beside, Disk.Delete);
            throw;
        }
    }
}
