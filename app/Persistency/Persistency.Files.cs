using System.Text.RegularExpressions;
using Kelvo.Persistency.State;

namespace Kelvo.Persistency;

// What lies in the four folders, and the clean-up. Paths are relative to the save path.
public sealed partial class Persistency
{
    /// <summary>
    /// Lies there from the beginning of the first save until one has ended. Files without a state are else those of a lost one.
    /// </summary>
    private static readonly string FirstSaveMark = Path.Combine(StateFolder, "first-save");

    /// <summary>The side files of the state on the disk, which after a failed save is not <see cref="AllState"/>.</summary>
    private HashSet<string> storedFiles = [];

    private static string StateFile(ulong number) => Path.Combine(StateFolder, $"state-{number}.json");

    private static ulong? SerialOf(string file) =>
        ulong.TryParse(StateFileName().Match(Path.GetFileName(file)).Groups[1].Value, out var number)
            ? number
            : null;

    [GeneratedRegex(@"^state-([0-9]+)\.json\z")]
    private static partial Regex StateFileName();

    private static HashSet<string> SideFilesOf(All state) =>
    [
        .. state.GetReferencedUserIconRelativePaths(),
        .. state.GetReferencedKelvoFileRelativePaths(),
        .. state.GetReferencedThumbnailRelativePaths(),
    ];

    /// <summary>A missing folder is empty; one that cannot be listed is not, and throws.</summary>
    private string[] FilesIn(string folder)
    {
        try
        {
            return [.. Directory.GetFiles(FullPath(folder)).Select(file => Path.Combine(folder, Path.GetFileName(file)))];
        }
        catch (DirectoryNotFoundException)
        {
            return [];
        }
    }

    private IEnumerable<string> MissingKelvoFiles(All state) =>
        state.GetReferencedKelvoFileRelativePaths().Where(file => !File.Exists(FullPath(file)));

    /// <summary>For when <see cref="AllState"/> is on the disk. Older states go before the files that they name.</summary>
    private void CollectGarbage()
    {
        storedFiles = SideFilesOf(AllState);
        Clean(StateFolder, keep: file => SerialOf(file) >= serial);
        CleanSideFolders(storedFiles);
    }

    private void CleanSideFolders(HashSet<string> kept) => Array.ForEach(SideFolders, folder => Clean(folder, kept.Contains));

    /// <summary>Failures are only logged: what stays is in nobody's way, and the next clean-up tries again.</summary>
    private void Clean(string folder, Func<string, bool> keep) => Callback.Run(() =>
    {
        Directory.CreateDirectory(FullPath(folder));
        foreach (var file in FilesIn(folder).Where(file => !keep(file)))
            Callback.Run(FullPath(file), Disk.Delete);
    });
}
