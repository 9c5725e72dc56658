/*
 * Tests that a save either takes effect as a whole or leaves the earlier state, and that it
 * removes the files it no longer needs. Most of the failure tests go through FailEachStep, which
 * repeats one save and lets a different disk change fail each time. The store keeps the edit of a
 * failed save in memory, so later saves can still write it. Before and After are the two results
 * that Contents may give.
 */
using Kelvo.Engine.Files;
using Kelvo.Persistency;
using Kelvo.Persistency.State;

namespace Kelvo.Tests;

public sealed class SavingTests : StoreTest
{
    /// <summary>
    /// In the order of Contents: five files for each model, then the icon.
    /// </summary>
    private const string Before = "old model a, old thumbnail a, old face a, old portrait a, old body a, "
        + "old model b, old thumbnail b, old face b, old portrait b, old body b, old icon";

    /// <summary>
    /// Model a stays old because the second save lists it but hands over files for b and c alone.
    /// </summary>
    private const string After = "old model a, old thumbnail a, old face a, old portrait a, old body a, "
        + "new model b, new thumbnail b, new face b, new portrait b, new body b, "
        + "new model c, new thumbnail c, new face c, new portrait c, new body c, new icon";

    private static readonly Dictionary<string, byte[]> None = [];

    [Fact]
    public void A_save_replaces_the_files_it_is_given_and_leaves_nothing_else_behind()
    {
        Save("ab", "ab", "old");
        // The x has files but no model in the state, so its files must not be kept.
        Save("abc", "bcx", "new");

        Assert.Equal(["state-3.json"], NamesIn("appstate"));
        // Each of the three models has one model file and four pictures, which makes 12 in
        // thumbnails.
        Assert.Equal((1, 3, 12), (NamesIn("user-icons").Length, NamesIn("models").Length, NamesIn("thumbnails").Length));
        Assert.All(NamesIn("models"), name => Assert.Matches(@"^[0-9a-f]{32}\.kelvo$", name));
        Restart();
        Assert.Equal(After, Contents());
        Assert.Equal("model x not found", Assert.Throws<InvalidOperationException>(() => Store.GetModelWithId("x")).Message);
        Assert.Empty(Host.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Wherever_a_save_fails_or_the_program_dies_the_next_start_finds_the_state_before_or_after(bool crashes) =>
        FailEachStep(crashes, threw =>
        {
            Restart();
            // A throw has to mean that the new state is not in place, and no throw that it is,
            // even if old files could not be deleted.
            Assert.Equal(threw ? Before : After, Contents());
            Assert.Null(Store.RecoveryPath);
            Save("ab", "a", "later");
            Assert.Single(NamesIn("appstate"));
            // Parts left by the broken save, or the files of the dropped model c, would make this
            // more than two.
            Assert.Equal(2, NamesIn("models").Length);
        });

    /// <summary>
    /// With an empty string no files for b and c are handed over, so they must come from what the
    /// store kept of the failed save.
    /// </summary>
    [Theory]
    [InlineData("bc")]
    [InlineData("")]
    public void The_save_after_a_failed_one_keeps_the_edit_even_if_it_is_not_handed_over_again(string edited) =>
        FailEachStep(crashes: false, _ =>
        {
            Save("abc", edited, "new");
            Restart();
            Assert.Equal(After, Contents());
        });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_failed_save_can_be_read_back_and_is_written_by_a_save_with_nobody_signed_in(bool leavesParts) =>
        FailEachStep(crashes: leavesParts, _ =>
        {
            // Read through the store before any further save, so edits that never reached the disk
            // must come from memory.
            Assert.Equal(After, Contents());
            // A crashed FailingDisk refuses every later change, so the store needs a working one
            // before it can save.
            Store.Disk = new Disk();
            Store.SaveState(StateOf(Store.AllState.Accounts));
            Restart();
            Assert.Equal(After, Contents());
        });

    [Fact]
    public void Attempts_on_a_full_disk_take_no_room()
    {
        Save("a", "a", "old");
        // The fourth write fails after three whole files. Since just that one change fails, the
        // store is able to delete its own parts, and the counts are those of the first save.
        Store.Disk = new FailingDisk(3);

        Assert.Throws<IOException>(() => Save("a", "a", "new"));

        Assert.Equal((1, 1, 4), (NamesIn("user-icons").Length, NamesIn("models").Length, NamesIn("thumbnails").Length));
    }

    [Fact]
    public void A_folder_without_write_rights_is_read_and_takes_the_edit_once_it_has_them()
    {
        if (OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess)
        {
            Assert.Skip("File modes do not stop this process.");
            return;
        }

        Save("ab", "ab", "old");
        // A lock file that exists could still be opened in a folder without write rights. Deleting
        // it makes the start cope with being unable to create one.
        File.Delete(At("appstate.lock"));
        string[] folders = [Folders.Files, .. Directory.GetDirectories(Folders.Files)];
        foreach (var folder in folders)
            File.SetUnixFileMode(folder, UnixFileMode.UserRead | UnixFileMode.UserExecute);

        Restart();
        // The exception is recorded and checked later, so that the folders get their rights back
        // first and can be cleaned up even if the check fails.
        var error = Record.Exception(() => Save("abc", "bc", "new"));
        foreach (var folder in folders)
            File.SetUnixFileMode(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);

        Assert.IsType<UnauthorizedAccessException>(error);
        Save("abc", "", "new");
        Restart();
        Assert.Equal(After, Contents());
    }

    [Fact]
    public void A_state_that_lists_a_model_without_a_file_is_refused()
    {
        Save("ab", "ab", "old");

        // Model c has neither a stored file nor one in this save. The refusal must come before
        // anything takes effect, so b and the icon stay old too.
        var error = Assert.Throws<InvalidDataException>(() => Save("abc", "b", "new"));

        Assert.Equal("No kelvo file for model (name = c, modelId = c)", error.Message);
        Restart();
        Assert.Equal(Before, Contents());
    }

    [Fact]
    public void A_name_that_is_taken_does_not_stop_a_save()
    {
        // The file appears after the store has opened, so the save meets the taken name only when
        // it is about to use it.
        File.WriteAllText(At("appstate/state-2.json"), "{");

        Save("a", "a", "new");

        Assert.Equal(["state-3.json"], NamesIn("appstate"));
    }

    [Fact]
    public void Other_accounts_keep_their_icons_and_files_until_they_are_deleted()
    {
        Save("ab", "ab", "old");
        var ann = Json.Write(Store.AllState.Accounts[0]);

        Store.SaveState(StateOf(AccountOf("bob", ""), AsStored()), "bob", [1], None, None, None, None, None);
        // Without bob in the state his icon is deleted, while ann's stays.
        Store.SaveState(StateOf(AsStored()));

        Restart();
        Assert.Equal(ann, Json.Write(Assert.Single(Store.AllState.Accounts)));
        Assert.Equal(Before, Contents());
        Assert.Single(NamesIn("user-icons"));

        // Builds ann with a new User that has no icon path but with her stored characters. The
        // record can equal the first one only if the store carries her icon over. The other values
        // must match those in AccountOf.
        Account AsStored() => Account.Create(
            User.Create("ann", "ann"), Store.AllState.FindAccount("ann")!.Characters, 0, null, ColorCollection.CreateNew(),
            EyeColorSetCollection.CreateNew(), 1, World.CreateNew(), Tutorial.CreateNew());
    }

    [Fact]
    public void Only_one_store_at_a_time_has_the_folder()
    {
        // The first call is refused because this process already has an instance, the second
        // because the folder is in use.
        Assert.Throws<InvalidOperationException>(StateStore.CreateUniqueInstance);
        Assert.Throws<IOException>(() => StateStore.Open(Folders.Files, new Disk()));

        Store.Dispose();

        using var next = StateStore.CreateUniqueInstance();
        Assert.Throws<ObjectDisposedException>(() => Save("a", "a", "late"));
    }

    /// <param name="check">Is told whether the save threw; one that fails only to delete old files has succeeded.</param>
    private void FailEachStep(bool crashes, Action<bool> check)
    {
        List<bool> outcomes = [];
        // The loop has no upper limit: it ends at the first step that the save does not reach.
        // With 20 changes, steps 0 to 19 fail and step 20 ends it.
        for (var step = 0; ; step++)
        {
            // Each round needs an empty folder and a working disk, since the last round left its
            // FailingDisk or the changes of its check behind.
            StartOver();
            Save("ab", "ab", "old");
            var disk = new FailingDisk(step, crashes);
            Store.Disk = disk;
            var error = Record.Exception(() => Save("abc", "bc", "new"));
            if (!disk.HasFailed)
                break;

            Assert.True(error is null or IOException, $"Step {step}: {error}");
            outcomes.Add(error is not null);
            check(outcomes[^1]);
        }

        // Eleven side files, the state and its rename; then the old state and six old side files are deleted.
        Assert.Equal([.. Enumerable.Repeat(true, 13), .. Enumerable.Repeat(false, 7)], outcomes);
    }
}
