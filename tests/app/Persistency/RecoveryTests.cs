/*
 * Tests what the store does at its start when the data folder is damaged, incomplete or only half
 * copied. Each test saves through StoreTest, harms the files on disk, calls Restart and compares
 * the folder with a Snapshot taken before. Files that the chosen state cannot account for must
 * turn up unchanged in a recovery-* folder, which Store.RecoveryPath names when the user is to be
 * told.
 */
using Kelvo.Engine.Files;

namespace Kelvo.Tests;

public sealed class RecoveryTests : StoreTest
{
    /// <summary>
    /// Snapshot reads these folders and nothing else, so the lock file and the recovery-* folders
    /// beside them never count as a difference.
    /// </summary>
    private static readonly string[] AllFolders = ["appstate", "user-icons", "models", "thumbnails"];

    /// <summary>
    /// Single throws unless the folder holds exactly one file, so this can't be used once a test
    /// has put a second state there.
    /// </summary>
    private static string StateFile => Directory.GetFiles(At("appstate")).Single();

    /// <summary>
    /// The three cases are text that no longer parses, a schema version above the known 4, and a
    /// selected character 7 where there are two.
    /// </summary>
    [Theory]
    [InlineData("]}}", "")]
    [InlineData("\"_schemaVersion\":4", "\"_schemaVersion\":5")]
    [InlineData("\"_selectedCharacterIndex\":0", "\"_selectedCharacterIndex\":7")]
    public void A_state_that_cannot_be_used_is_set_aside_with_all_its_files(string good, string bad)
    {
        Save("ab", "ab", "old");
        Edit(good, bad);
        // Taken after the edit, so the damaged state itself must also arrive in the recovery
        // folder as it is.
        var before = Snapshot(Folders.Files);

        Restart();

        Assert.Empty(Store.AllState.Accounts);
        Assert.Empty(Snapshot(Folders.Files));
        Save("c", "c", "new");
        Assert.Equal(["state-4.json"], NamesIn("appstate"));
        Assert.Equal(before, Snapshot(Store.RecoveryPath!));
        Restart();
        // The recovery folder is reported by the start that made it; the next start finds a usable
        // state and has nothing to tell.
        Assert.Null(Store.RecoveryPath);
    }

    [Fact]
    public void Models_that_were_copied_without_their_state_are_set_aside()
    {
        Save("a", "a", "old");
        File.Delete(StateFile);
        var before = Snapshot(Folders.Files);

        Restart();

        Assert.Equal(before, Snapshot(Store.RecoveryPath!));
    }

    [Fact]
    public void What_the_first_save_of_all_has_left_when_it_was_killed_is_set_aside_without_a_word()
    {
        // Steps count from 0, so four side files are written whole and the fifth by half. The
        // simulated crash also blocks any tidying up, which leaves them for the next start.
        Store.Disk = new FailingDisk(4, crashes: true);
        Assert.Throws<IOException>(() => Save("a", "a", "new"));

        Restart();

        Assert.Null(Store.RecoveryPath);
        // RecoveryPath is null here although the folder exists, so it has to be found by its name.
        var recovered = Directory.GetDirectories(Folders.Files, "recovery-*").SelectMany(Snapshot);
        Assert.Contains(recovered, file => file.EndsWith(": new model a"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void When_setting_aside_fails_the_start_fails_and_nothing_is_emptied(int step)
    {
        Save("a", "a", "old");
        Edit("]}}", "");
        var before = Snapshot(Folders.Files);

        Assert.Throws<IOException>(() => Restart(new FailingDisk(step)));
        Assert.Equal(before, Snapshot(Folders.Files));

        // After a crash the files may be split between the data folder and a recovery folder. The
        // following start has to finish the work, and the recovery folders taken together must
        // hold everything once.
        Assert.Throws<IOException>(() => Restart(new FailingDisk(step, crashes: true)));
        Restart();
        Assert.Equal(before, Directory.GetDirectories(Folders.Files, "recovery-*").SelectMany(Snapshot).Order());
    }

    [Fact]
    public void The_newest_usable_state_wins_and_no_save_takes_the_serial_of_a_damaged_one()
    {
        Save("a", "a", "old");
        // The name is read as the number 7, so the next save gets 8. The one after skips the
        // damaged 9 and gets 10, while the name with twenty nines, too large for 64 bits, has no
        // effect on the count.
        File.Move(StateFile, At("appstate/state-007.json"));
        foreach (var name in new[] { "state-9.json", "state-3.json", "notes.txt", "state-99999999999999999999.json" })
            File.WriteAllText(At($"appstate/{name}"), "{");

        Restart();

        Assert.Equal("old model a", ModelText("a"));
        Assert.Equal(["state-007.json"], NamesIn("appstate"));
        Save("a", "a", "new");
        Assert.Equal(["state-8.json"], NamesIn("appstate"));
        Save("a", "a", "new");
        Assert.Equal(["state-10.json"], NamesIn("appstate"));
        Assert.Equal("{", File.ReadAllText(Path.Combine(Store.RecoveryPath!, "appstate", "state-9.json")));
    }

    [Fact]
    public void An_older_whole_state_is_preferred_and_the_newer_keeps_the_models_that_it_has()
    {
        Save("a", "a", "old");
        var older = File.ReadAllText(StateFile);
        Save("abc", "bc", "new");
        File.WriteAllText(At("appstate/state-2.json"), older);
        // Now state-3 names a model without a file, while state-2 still finds its model a. The old
        // icon that state-2 names went with the second save, but that does not count against it.
        File.Delete(Store.GetKelvoFileFullPathForId("c")!);

        Restart();

        Assert.Single(Store.AllState.Accounts[0].Characters);
        Save("a", "a", "later");
        var recovered = Directory.GetFiles(Path.Combine(Store.RecoveryPath!, "models")).Select(File.ReadAllText);
        // The save above replaced model a in the data folder, so its old text can be here only
        // because recovery took a copy of a file that both states use.
        Assert.Equal(["new model b", "old model a"], recovered.Order());
        Assert.True(File.Exists(Path.Combine(Store.RecoveryPath!, "appstate", "state-3.json")));
    }

    [Fact]
    public void A_missing_or_damaged_model_file_costs_no_other_model_and_no_save()
    {
        Save("abc", "abc", "old");
        var missing = Store.GetKelvoFileFullPathForId("a")!;
        // The state still names the old path, so the model is back as soon as the file is; until
        // then saves must keep its entry.
        File.Move(missing, At("elsewhere"));
        File.WriteAllText(Store.GetKelvoFileFullPathForId("b")!, "damaged");

        Save("abc", "c", "new");
        Restart();
        Save("abcd", "d", "newer");
        File.Move(At("elsewhere"), missing);
        Restart();

        Assert.Equal(["old model a", "damaged", "new model c", "newer model d"], "abcd".Select(id => ModelText($"{id}")));
        Assert.Empty(Directory.GetDirectories(Folders.Files, "recovery-*"));
    }

    [Fact]
    public void A_model_file_that_a_half_copied_state_does_not_name_is_set_aside()
    {
        Save("ab", "ab", "old");
        File.Move(Store.GetKelvoFileFullPathForId("a")!, At("models/of-a-later-save.kelvo"));

        Restart();

        Assert.Equal("old model b", ModelText("b"));
        Assert.Equal("old model a", File.ReadAllText(Path.Combine(Store.RecoveryPath!, "models", "of-a-later-save.kelvo")));
    }

    [Fact]
    public void A_state_from_a_system_with_the_other_separator_finds_and_keeps_its_files()
    {
        Save("ab", "ab", "old");
        var before = Contents();
        // A backslash is escaped in JSON, so one separator is two characters in the file.
        var (ours, theirs) = OperatingSystem.IsWindows() ? (@"\\", "/") : ("/", @"\\");
        Edit(ours, theirs);

        Restart();

        Assert.Equal(before, Contents());
    }

    private static void Edit(string good, string bad)
    {
        var text = File.ReadAllText(StateFile);
        // Without this check a pattern that is not found would leave the state intact and the test
        // would prove nothing.
        Assert.Contains(good, text);
        File.WriteAllText(StateFile, text.Replace(good, bad));
    }

    /// <summary>
    /// Paths are relative to the root, so a data folder and its recovery folder compare as equal.
    /// Sorting is needed because GetFiles promises no order.
    /// </summary>
    private static string[] Snapshot(string root) =>
    [
        .. AllFolders.Select(folder => Path.Combine(root, folder)).Where(Directory.Exists).SelectMany(Directory.GetFiles)
            .Select(file => $"{Path.GetRelativePath(root, file)}: {File.ReadAllText(file)}").Order(),
    ];
}
