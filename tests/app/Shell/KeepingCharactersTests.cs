/*
 * Checks that characters, models and names survive failing disks, restarts, damaged files and
 * loads that overtake each other. Most tests start at Home, swap `Store.Disk` for one that fails,
 * act through `Main`, and then restart the program to compare what was really written. Failures
 * are expected to be logged, so the tests collect them with `App.TakeErrors`. A working disk is
 * put back before a step that has to save, except where the write at the program's end is itself
 * under test.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Main;
using Kelvo.Main.ModelEditor;
using Kelvo.Persistency;

namespace Kelvo.Tests;

public sealed class KeepingCharactersTests : ProgramTest
{
    /// <summary>
    /// Looked up at each use, because a restart may bring another store; a reference kept from
    /// before could be out of date.
    /// </summary>
    private StateStore Store => App.Model.persistency;

    [Fact]
    public void A_new_character_is_saved_with_each_of_its_four_pictures_in_its_own_place()
    {
        App.SignIn();
        App.MakeCharacter();
        var (character, model) = (Main.SelectedCharacter!.Id, Main.SelectedCharacter.SelectedModel!.Id);
        var tile = Read("model", Store.GetThumbnailFullPathForModelId(model));
        var face = Read("character", Store.GetThumbnailFullPathForCharacterId(character));
        var portrait = Read("portrait", Store.GetKelvoHubPortraitThumbnailFullPathForModelId(model));
        var fullBody = Read("full-body", Store.GetKelvoHubFullbodyThumbnailFullPathForModelId(model));

        Assert.Equal([800, 600, 1600, 1600], [tile.Height, face.Height, portrait.Height, fullBody.Height]);
        // The portrait is the closer view: its figure covers at least twice the share that the
        // full-body picture shows, which itself is at least 3 percent.
        Assert.InRange(Covered(fullBody), 0.03, Covered(portrait) / 2);
        Assert.Equal(Covered(fullBody), Covered(tile), 0.02);

        static Picture Read(string name, string? path)
        {
            var picture = Picture.Decode(File.ReadAllBytes(path!));
            Gallery.Keep(picture, $"app/thumbnail-{name}");
            return picture;
        }

        // The share of pixels whose blue differs by more than 12 from the top left pixel, which is
        // taken as background. With a blue of 200 in that corner, 213 counts and 212 does not. The
        // cast keeps the division from being done in integers.
        static double Covered(Picture picture) =>
            picture.Pixels.Count(pixel => Math.Abs(pixel.B - picture[0, 0].B) > 12) / (double)picture.Pixels.Length;
    }

    /// <summary>
    /// The numbers are the characters in all and the models of the selected one after the save. A
    /// new character gives 2 and 1, a new model 1 and 2, and an existing model leaves both at 1.
    /// </summary>
    [Theory]
    [InlineData(Stored.ModelSaveState.NewCharacter, 2, 1)]
    [InlineData(Stored.ModelSaveState.NewModel, 1, 2)]
    [InlineData(Stored.ModelSaveState.Existing, 1, 1)]
    public void A_failed_save_is_shown_and_keeps_the_edit_open_and_confirming_again_saves_it_once(
        Stored.ModelSaveState kind, int characters, int models)
    {
        StartAtHome();
        (Action Open, Action<string> Confirm) way = kind switch
        {
            Stored.ModelSaveState.NewCharacter => (() => App.BeginCharacter(), Main.SaveModelAsNewCharacter),
            Stored.ModelSaveState.NewModel => (Main.AddModelToCurrentCharacter, Main.SelectedCharacter!.SaveModelAsNewModel),
            _ => (Main.EditSelectedClothing, _ => Main.ConfirmEditionsAndReturnToHome(default)),
        };
        // The delegates were bound when the switch ran, so `SaveModelAsNewModel` belongs to the
        // character that was selected before the editor opened.
        way.Open();
        App.Settle();
        // Compared with the bytes after `LengthenLegs`, to prove that there is an edit that could
        // be lost.
        var before = Main.ModelEditor!.Context.Serialize();
        LengthenLegs();

        // The first save fails at a side file, the second at the rename that would have ended it.
        foreach (var step in new[] { 1, 7 })
        {
            // A new failing disk for each attempt, as the step at which it fails belongs to that
            // one save.
            Store.Disk = new FailingDisk(step, crashes: true);
            way.Confirm("First");
            App.Settle();
            // The edit must survive each failure, and the notice is closed afterwards so that the
            // next confirmation can be made.
            Assert.True(Main is { IsEditing: true, ModelEditor.Edited: true });
            Assert.Contains(App.Texts, text => text.Contains("No space left on device"));
            App.Keep("notice-save");
            App.ClickText("OK");
        }

        var edited = Main.ModelEditor.Context.Serialize();
        Assert.NotEqual(before, edited);
        App.TakeErrors();
        Store.Disk = new Disk();
        way.Confirm("Second");
        Assert.Equal(Mode.Home, Main.Mode);

        // After this everything comes from the disk. The counts then show whether the two failed
        // attempts left an extra character or model behind.
        App.Restart();
        var character = Main.SelectedCharacter!;
        Assert.Equal((characters, models), (Main.Characters.Length, character.Models.Length));
        // Confirming an existing model ignores the name that is passed in, so "Hinata" stays.
        Assert.Equal(kind == Stored.ModelSaveState.Existing ? "Hinata" : "Second", character.SelectedModel!.Name);
        Assert.Equal(edited, File.ReadAllBytes(Store.GetKelvoFileFullPathForId(character.SelectedModel.Id)!));
    }

    [Fact]
    public void A_new_character_whose_save_has_failed_still_loads_after_another_was_shown()
    {
        StartAtHome();
        App.BeginCharacter();
        Store.Disk = new FailingDisk(0);
        Main.SaveModelAsNewCharacter("Ren");
        Main.ModelEditor!.CancelEditions();
        Assert.Single(App.TakeErrors());

        Store.Disk = new Disk();
        // Shows the first character and then Ren, at index 1, so that Ren has to be loaded again
        // and is not just still on screen.
        foreach (var index in new[] { 0, 1 })
        {
            Main.SelectedCharacterIndex = index;
            Main.ReturnToHome();
            App.Settle();
        }

        Assert.True(Main is { ModeIsHome: true, IsSelectedModelLoaded: true, SelectedCharacter.Name: "Ren" });
    }

    [Fact]
    public void A_rename_that_could_not_be_saved_is_written_when_the_program_ends()
    {
        StartAtHome();
        // The disk is not exchanged before the restart, so the name can only be read back if the
        // write at the program's end goes through.
        Store.Disk = new FailingDisk(0);
        Main.RenameSelectedCharacter("Aoi");
        Assert.Equal("Could not save", Main.Notice.Title);
        Assert.Single(App.TakeErrors());

        App.Restart();
        Assert.Equal("Aoi", Main.SelectedCharacter!.Name);
    }

    [Fact]
    public void A_character_that_the_disk_refused_outlasts_a_logout_and_the_window_asks_before_it_closes()
    {
        StartAtHome();
        App.BeginCharacter();
        LengthenLegs();
        Store.Disk = new FailingDisk(0, crashes: true);
        // The save is refused and the editor then closed, so from here on the new character has to
        // be kept without its file on the disk.
        Main.SaveModelAsNewCharacter("Ren");
        var edited = Main.ModelEditor!.Context.Serialize();
        Main.ModelEditor.CancelEditions();

        App.SignIn();
        Assert.True(Main is { ModeIsHome: true, SelectedCharacter: { Name: "Ren", Thumbnail: not null } });
        // False because unsaved work remains, which brings up the question. It has to be usable
        // although the notice about the failed save is still shown.
        Assert.False(Main.DeviceSheets.MayClose());
        Host.Step(20);
        App.Keep("notice-under-question");
        Host.Click(App.FindText("Close"));
        Assert.True(Main.Notice.IsShown && App.Device.HasQuit);
        Assert.All(App.TakeErrors(), error => Assert.Equal("No space left on device", error.Exception?.Message));

        // With a working disk the restart can write what was held back: the file then equals the
        // edited bytes, and the window may close without asking.
        Store.Disk = new Disk();
        App.Restart();
        Assert.Equal(edited, File.ReadAllBytes(Store.GetKelvoFileFullPathForId(Main.SelectedCharacter!.SelectedModel!.Id)!));
        Assert.True(Main.DeviceSheets.MayClose());
    }

    [Fact]
    public void The_next_start_shows_the_character_that_was_chosen_last_and_an_end_without_changes_writes_nothing()
    {
        StartAtHome();
        App.MakeCharacter("Ren");
        // Ren was made last but Hinata is chosen last, so the start below shows which of the two
        // decides.
        Main.SelectedCharacterIndex = 0;
        Main.ReturnToHome();
        App.Settle();

        App.Restart();
        Assert.True(Main is { ModeIsHome: true, SelectedCharacter.Name: "Hinata" });

        // Compares the names of the state files before and after the end, which reveals a save
        // that adds a file or replaces one under another name.
        var states = Directory.GetFiles(Path.Combine(Folders.Files, "appstate"));
        App.Stop();
        Assert.Equal(states, Directory.GetFiles(Path.Combine(Folders.Files, "appstate")));
    }

    [Fact]
    public void The_user_is_told_where_a_damaged_state_was_set_aside()
    {
        StartAtHome();
        App.Stop();
        // `Single` requires that exactly one state file is left after the stop. It is overwritten
        // with JSON that breaks off in the middle of a key.
        File.WriteAllText(Directory.GetFiles(Path.Combine(Folders.Files, "appstate")).Single(), "{ \"_schemaV");
        App.Start();
        App.FinishLogin();
        App.Keep("notice-recovery");

        Assert.Contains(App.Texts, text => text.EndsWith(Store.RecoveryPath!));
        // The model's file is set aside together with the state, so the recovery folder holds it
        // too.
        Assert.Single(Directory.GetFiles(Path.Combine(Store.RecoveryPath!, "models")));
        Assert.Single(App.TakeErrors());
    }

    [Fact]
    public void A_store_that_cannot_be_opened_is_explained_and_the_program_ends()
    {
        App.Stop();
        // The program must be stopped first to release the folder. This store then holds it until
        // the test ends, so the program's own attempt to open it fails.
        using var other = StateStore.Open(Folders.Files, new Disk());
        App.Start();
        Host.Step();
        Host.Click(App.FindText("OK"));

        Assert.True(App.Device.HasQuit);
        Assert.Single(App.TakeErrors());
    }

    [Fact]
    public void A_damaged_model_leads_to_the_list_from_which_the_other_characters_work_and_its_file_stays()
    {
        StartAtHome();
        App.MakeCharacter("Ren");
        // The path is fetched while the store is still open. Ren was made last and is therefore
        // the character that the next start tries to load.
        var file = Store.GetKelvoFileFullPathForId(Main.SelectedCharacter!.SelectedModel!.Id)!;
        App.Stop();
        File.WriteAllBytes(file, [0xFF, 0xFF, 0xFF]);
        App.Start();
        App.FinishLogin();
        Assert.Equal((Mode.CharacterSelection, "Failed to load model"), (Main.Mode, Main.Toast.Message));

        // There is no loaded character to go back to, so Escape leads from the list to Welcome and
        // not to Home.
        Main.Escape();
        Assert.Equal(Mode.Welcome, Main.Mode);
        App.SignIn();
        // Ren is still the selected character, so going Home is refused again and the list stays.
        Main.ReturnToHome();
        App.Settle();
        Assert.True(Main is { ModeIsCharacterSelection: true, IsCurrentModelActive: false });

        Main.SelectedCharacterIndex = 0;
        Main.ReturnToHome();
        App.Settle();
        // The rename makes the state be saved while Ren is still damaged. That must neither fail
        // nor touch the damaged file.
        Main.RenameSelectedCharacter("Aoi");
        Assert.True(Main is { ModeIsHome: true, IsSelectedModelLoaded: true, Notice.IsShown: false });
        Assert.Equal([0xFF, 0xFF, 0xFF], File.ReadAllBytes(file));
        Assert.Equal(3, App.TakeErrors().Count);
    }

    [Fact]
    public void A_model_that_loads_but_whose_editor_cannot_be_made_is_refused_and_the_former_one_stays()
    {
        StartAtHome();
        App.MakeCharacter("Ren", CharacterType.Male);
        // Without its preset categories the first character's file can still be read, but no
        // editor can be built for it.
        App.Model.backendUser.presetCategories.Remove(CharacterType.Female);
        Main.SelectedCharacterIndex = 0;
        App.Settle();
        Assert.Equal((Mode.CharacterSelection, "Failed to load model"), (Main.Mode, Main.Toast.Message));
        Assert.Single(App.TakeErrors());

        Main.SelectedCharacterIndex = 1;
        // No `App.Settle` follows, so Ren's model must still be loaded from before the refused
        // switch.
        Main.ReturnToHome();
        Assert.True(Main is { ModeIsHome: true, IsSelectedModelLoaded: true });
    }

    [Fact]
    public void The_editor_does_not_open_while_Home_loads_and_a_load_that_was_overtaken_changes_nothing()
    {
        StartAtHome();
        App.MakeCharacter("Ren", CharacterType.Male);
        Action? finishLoad = null;
        App.Model.selectedCharacterIndex = 0;
        // Starts a load whose completion is held in `finishLoad`, so the test decides when it
        // ends. Its success callback fails the test, because by then another load has taken its
        // place.
        App.Model.RequestEditor(
            (done, fail) => ModelEditorModel.CreateNewCharacter(
                App.Model.assetStorage!, Store, CharacterType.Female, editor => finishLoad = () => done(editor), fail),
            () => Assert.Fail("The load was overtaken."), Log.Exception);
        Host.StepUntil(() => finishLoad is not null);
        // Home is still loading here, so neither command may leave it.
        Main.EditSelectedModel();
        Main.EditSelectedClothing();
        Assert.Equal(Mode.Home, Main.Mode);

        Main.SelectedCharacterIndex = 1;
        Main.ReturnToHome();
        Main.EditSelectedModel();
        // The late completion must not replace the newer model or close the editor that has been
        // opened since.
        finishLoad!();
        Assert.True(Main is { ModeIsModelPresetsSelection: true, IsSelectedModelLoaded: true });
    }

    [Fact]
    public void Deleting_moves_the_selection_to_a_neighbour_and_spares_the_last_character()
    {
        StartAtHome();
        App.MakeCharacter("Ren");
        App.MakeCharacter("Aoi");
        // Three characters use the indexes 0 to 2, so 3 is past the end. Deleting Hinata leaves
        // Ren and Aoi, and the selection falls on the last of them.
        Main.SelectedCharacterIndex = 3;
        Main.DeleteCharacter(0);
        Assert.Equal("Aoi", Main.SelectedCharacter!.Name);
        Main.DeleteSelectedCharacter();
        Assert.Equal("Ren", Main.SelectedCharacter!.Name);
        // Ren is the only one left, and deleting the last character throws instead of leaving an
        // empty list.
        Assert.Throws<InvalidOperationException>(Main.DeleteSelectedCharacter);

        App.Restart();
        Assert.True(Main is { ModeIsHome: true, Characters: [{ Name: "Ren" }] });
    }

    /// <summary>
    /// Makes a real edit that alters the serialized model. An editor must be open, with a model
    /// that has this F00 leg group, as the id is used unchecked.
    /// </summary>
    private void LengthenLegs()
    {
        var context = Main.ModelEditor!.Context;
        var legs = context.GetTransferableGroupIdOfType("TransferableGroupType.F00.Level1.Leg")!;
        context.SetBoneTransformParameter(legs, [new("Level2Leg_LegLong", 0.8f)]);
        App.Settle();
    }
}
