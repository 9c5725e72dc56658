using System.Text;
using Kelvo.Engine.Files;
using Kelvo.Persistency.State;

namespace Kelvo.Persistency;

// Saving. A save that throws has harmed nothing on the disk, and can be repeated.
public sealed partial class Persistency
{
    /// <summary>
    /// What a save was given and could not write, by model or character id. The next save of that account writes it, even if
    /// the editor holds another model by then.
    /// </summary>
    private readonly Dictionary<(SideFile Kind, string Id), byte[]> unwritten = [];

    private enum SideFile
    {
        Model,
        ModelThumbnail,
        CharacterThumbnail,
        Portrait,
        FullBody,
    }

    /// <summary>Writes the given files under new names for the account of that user; its other files are carried over.</summary>
    public void SaveState(
        All state, string userId, byte[]? userIcon, IReadOnlyDictionary<string, byte[]> kelvoFiles,
        IReadOnlyDictionary<string, byte[]> modelThumbnails, IReadOnlyDictionary<string, byte[]> characterThumbnails,
        IReadOnlyDictionary<string, byte[]> portraits, IReadOnlyDictionary<string, byte[]> fullBodies)
    {
        var account = state.FindAccount(userId) ?? throw new ArgumentException($"The state has no account of user {userId}.");
        HashSet<string> ids =
            [.. account.AllModels.Select(model => model.Id), .. account.Characters.Select(character => character.Id)];
        Remember(SideFile.Model, kelvoFiles);
        Remember(SideFile.ModelThumbnail, modelThumbnails);
        Remember(SideFile.CharacterThumbnail, characterThumbnails);
        Remember(SideFile.Portrait, portraits);
        Remember(SideFile.FullBody, fullBodies);

        var previous = AllState.FindAccount(userId) ?? Account.CreateNew(account.User);
        Save(state, () => account.SetExternalFilePath(
            userIcon is null ? null : WriteSideFile(IconFolder, "png", userIcon),
            Write(SideFile.Model, previous.GetModelIdToKelvoFileRelativePath()),
            Write(SideFile.ModelThumbnail, previous.GetModelIdToThumbnailRelativePath()),
            Write(SideFile.CharacterThumbnail, previous.GetCharacterIdToThumbnailRelativePath()),
            Write(SideFile.Portrait, previous.GetModelIdToKelvoHubPortraitThumbnailRelativePath()),
            Write(SideFile.FullBody, previous.GetModelIdToKelvoHubFullbodyThumbnailRelativePath())));

        foreach (var key in unwritten.Keys.Where(key => ids.Contains(key.Id)).ToList())
            unwritten.Remove(key);

        // A file that no record names, such as that of a model still being made, would be deleted by this very save.
        void Remember(SideFile kind, IReadOnlyDictionary<string, byte[]> files)
        {
            foreach (var (id, bytes) in files.Where(file => ids.Contains(file.Key)))
                unwritten[(kind, id)] = bytes;
        }

        Dictionary<string, string> Write(SideFile kind, Dictionary<string, string> paths)
        {
            var (folder, extension) = kind == SideFile.Model ? (ModelFolder, "kelvo") : (ThumbnailFolder, "jpg");
            foreach (var (key, bytes) in unwritten.Where(file => file.Key.Kind == kind && ids.Contains(file.Key.Id)))
                paths[key.Id] = WriteSideFile(folder, extension, bytes);

            return paths;
        }
    }

    /// <summary>Saves a state whose records already name their files. An account without an icon keeps its stored one.</summary>
    public void SaveState(All state) => Save(state, writeSideFiles: null);

    /// <summary>Lets the save that first lists the copy write the original's file for it, or it would fail.</summary>
    internal void CopyKelvoFile(string originalId, string copyId) => unwritten[(SideFile.Model, copyId)] =
        unwritten.GetValueOrDefault((SideFile.Model, originalId))
        ?? File.ReadAllBytes(FullPath(GetModelWithId(originalId).KelvoFileRelativePath!));

    private void Save(All state, Action? writeSideFiles)
    {
        Lock();
        try
        {
            writeSideFiles?.Invoke();
            KeepIcons(state);
            WriteState(state);
        }
        catch
        {
            // On a full disk, every attempt would otherwise take more of the room that the user is making.
            CleanSideFolders([.. storedFiles, .. SideFilesOf(AllState)]);
            throw;
        }

        CollectGarbage();
    }

    private string WriteSideFile(string folder, string extension, byte[] bytes)
    {
        var file = Path.Combine(folder, $"{Guid.NewGuid():N}.{extension}");
        Disk.Write(FullPath(file), bytes, flush: folder != ThumbnailFolder);
        return file;
    }

    private void KeepIcons(All state)
    {
        foreach (var user in state.Accounts.Select(account => account.User).Where(user => user.IconRelativePath == ""))
            user.SetExternalFilePath(AllState.FindAccount(user.ID)?.User.IconRelativePath ?? "");
    }

    private void WriteState(All state)
    {
        do
            serial = checked(serial + 1);
        while (rejectedSerials.Contains(serial) || Path.Exists(FullPath(StateFile(serial))));

        state.Verify();
        // A file that has gone missing since it was saved is its own model's trouble, and must not stop the others' saves.
        if (MissingKelvoFiles(state).Except(AllState.GetReferencedKelvoFileRelativePaths()).FirstOrDefault() is { } missing)
            throw new FileNotFoundException($"The state names the model file {missing}, which does not exist.");

        var json = Encoding.UTF8.GetBytes(Json.Write(state));
        AllState = state;

        var beside = FullPath(Path.Combine(StateFolder, $"{Guid.NewGuid():N}.tmp"));
        try
        {
            Disk.Write(beside, json, flush: true);
            Disk.Move(beside, FullPath(StateFile(serial)));
        }
        catch when (File.Exists(beside))
        {
            Callback.Run(beside, Disk.Delete);
            throw;
        }
    }
}
