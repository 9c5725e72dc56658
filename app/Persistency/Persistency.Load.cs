using System.Globalization;
using Kelvo.Engine.Files;
using Kelvo.Persistency.State;

namespace Kelvo.Persistency;

// Start-up: which state file wins, and where the others go.
public sealed partial class Persistency
{
    /// <summary>No save takes these, so that a state that is copied back from the recovery folder replaces none.</summary>
    private readonly HashSet<ulong> rejectedSerials = [];

    private void Setup()
    {
        try
        {
            Lock();
        }
        catch (UnauthorizedAccessException error)
        {
            // A folder without write rights can still be read. Each save tries for the lock again, and tells the user.
            Engine.Log.Exception(error);
        }

        SetupState();
        storedFiles = SideFilesOf(AllState);
        if (lockFile is not null)
            CollectGarbage();
    }

    /// <summary>The newest whole state wins; without one the newest that lacks only model files, and those models fail.</summary>
    private void SetupState()
    {
        List<StateJsonCandidate> tried = [];
        foreach (var file in FilesIn(StateFolder).Where(file => SerialOf(file) is not null).OrderByDescending(SerialOf))
        {
            tried.Add(LoadStateJsonCandidate(file));
            if (tried[^1].IsWhole)
                break;
        }

        var chosen = tried.Find(candidate => candidate.IsWhole) ?? tried.Find(candidate => candidate.State is not null);
        if (chosen?.State is null)
        {
            var wasNeverSaved = tried.Count == 0 && File.Exists(FullPath(FirstSaveMark));
            if (tried.Count > 0 || FilesIn(ModelFolder).Length > 0)
                SetEverythingAside();

            // The user misses nothing, so there is nothing to tell.
            if (wasNeverSaved)
                RecoveryPath = null;

            CreateNewState((tried.FirstOrDefault()?.Serial ?? 0) + 1);
            return;
        }

        serial = chosen.Serial;
        AllState = chosen.State;
        tried.Remove(chosen);
        rejectedSerials.UnionWith(tried.Select(candidate => candidate.Serial));
        if (tried.Count > 0 || !chosen.IsWhole)
            SetAside([.. tried.Select(candidate => candidate.File)]);
    }

    private StateJsonCandidate LoadStateJsonCandidate(string file)
    {
        var candidate = new StateJsonCandidate(SerialOf(file)!.Value, file);
        try
        {
            var state = Json.Read<All>(File.ReadAllText(FullPath(file)));
            state.Verify();
            state.Migrate();
            var missing = MissingKelvoFiles(state).ToList();
            if (missing.Count > 0)
                Engine.Log.Warning($"{file} names model files that are missing: {string.Join(", ", missing)}");

            return candidate with { State = state, IsWhole = missing.Count == 0 };
        }
        catch (Exception error)
        {
            Engine.Log.Exception(new InvalidDataException($"{file} cannot be used: {error.Message}", error));
            return candidate;
        }
    }

    /// <summary>Moves the four folders, or none. The models go last: as long as they are here, a start does this again.</summary>
    private void SetEverythingAside()
    {
        var recovery = BeginRecovery();
        var moved = new Stack<string>();
        try
        {
            foreach (var folder in SideFolders.Prepend(StateFolder).Where(folder => Directory.Exists(FullPath(folder))))
            {
                Disk.Move(FullPath(folder), Path.Combine(recovery, folder));
                moved.Push(folder);
            }
        }
        catch
        {
            foreach (var folder in moved)
                Callback.Run(() => Disk.Move(Path.Combine(recovery, folder), FullPath(folder)));

            throw;
        }
    }

    /// <summary>
    /// Moves state files, and every side file that the current state does not name, since it may be theirs. The state files go
    /// last: as long as they are here, a start does this again.
    /// </summary>
    private void SetAside(string[] stateFiles)
    {
        string[] unnamed = [.. SideFolders.SelectMany(FilesIn).Except(SideFilesOf(AllState))];
        if (unnamed.Length + stateFiles.Length == 0)
            return;

        var recovery = BeginRecovery();
        Array.ForEach(unnamed, Move);

        // Those states may share models with the current one, whose saves will delete them.
        foreach (var file in FilesIn(ModelFolder))
            Callback.Run(() => Disk.Write(Path.Combine(recovery, file), File.ReadAllBytes(FullPath(file)), flush: true));

        Array.ForEach(stateFiles, Move);

        void Move(string file) => Disk.Move(FullPath(file), Path.Combine(recovery, file));
    }

    private string BeginRecovery()
    {
        Lock();
        var name = FullPath("recovery-" + DateTime.Now.ToString("yyyy-MM-dd-HHmmss", CultureInfo.InvariantCulture));
        RecoveryPath = name;
        for (var count = 2; Path.Exists(RecoveryPath); count++)
            RecoveryPath = $"{name}-{count}";

        Log($"Set aside: {RecoveryPath}");
        return RecoveryPath;
    }

    /// <param name="State">Null when the file cannot be read or verified.</param>
    /// <param name="IsWhole">Whether every model file of the state is there.</param>
    private sealed record StateJsonCandidate(ulong Serial, string File, All? State = null, bool IsWhole = false);
}
