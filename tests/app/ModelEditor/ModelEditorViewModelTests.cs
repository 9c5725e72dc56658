/*
 * Drives the editor through its view models rather than the pointer and checks that ticks,
 * sliders, announcements, camera and exports agree with the document. Tests either begin a new
 * character with Open or start at Home with StartAtHome, and then set properties as a tap would.
 * Changes load in the background, so a test waits for IsLoading to end before it reads a result,
 * except where the time during the load is what it is about. Failures are made by faults in the
 * local services or by breaking the document itself.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Vrm;
using Kelvo.Main;
using Kelvo.Main.ModelEditor.Category;
using Kelvo.Main.ModelEditor.Configuration;

namespace Kelvo.Tests;

public sealed class ModelEditorViewModelTests : EditorViewModelTest
{
    private Animator Animator => Main.ModelOrigin!.GetComponent<Animator>()!;

    [Theory, InlineData(CharacterType.Female), InlineData(CharacterType.Male)]
    public void Looking_at_everything_edits_nothing_and_every_slider_finds_its_keys(CharacterType type)
    {
        Open(type);
        // Counted after the character is built, so only updates that the tour asks for make a
        // difference.
        var requests = Context.UpdateRequestCount;
        var sliders = new List<IParameterViewModel>();
        foreach (var category in AllCategories())
        {
            category.IsSelectedCategory = true;
            Assert.True(category.IsVisible, category.Name);
            sliders.AddRange(Editor.SelectedParameters);
            // Only some categories begin with an option that opens sliders of its own; for the
            // others the pattern doesn't match. PopMode has to close that screen before the next
            // category is selected.
            if (Editor.SelectedBodyPresetCategory?.PresetSelectionBarItems.First() is ConfigurationOptionViewModel option)
            {
                option.ConfigureTransferableGroup();
                Assert.Equal(Mode.ModelConfiguration, Main.Mode);
                sliders.AddRange(Editor.SelectedOption!.Parameters);
                Main.PopMode();
            }
        }

        // Adding a color and cancelling it belongs to looking as well, and must leave neither an
        // edit nor a request behind.
        Editor.ColorCollection.AddColor();
        Editor.ColorItem!.CancelColor(Main.PopMode, Log.Exception);
        Assert.Equal((false, false, requests), (Editor.Edited, Editor.CanUndo, Context.UpdateRequestCount));

        // Counts the sliders of the categories together with those behind the options, so the
        // numbers change whenever a slider is added to or taken from the tables.
        Assert.Equal(type == CharacterType.Female ? 34 : 36, sliders.Count);
        // A slider whose key is missing is only noticed when it is moved. That is why each is
        // moved here, and why the log is searched for "not found" afterwards.
        foreach (var slider in sliders.OfType<CombinedParameterViewModel>())
        {
            slider.CombinedValue = -0.75f;
            Assert.Equal(-0.75f, slider.CombinedValue);
        }

        Assert.True(Editor.Edited);
        Assert.DoesNotContain(Host.Entries, entry => entry.Text.EndsWith("not found"));
    }

    [Fact]
    public void Selecting_a_category_announces_it_moves_camera_and_hand_and_holds_only_its_thumbnails()
    {
        Open();
        var hair = Select("HairFront");
        Host.StepUntil(() => PresetsOf(hair).All(preset => preset.Preview is not null));
        var picture = PresetsOf(hair)[0].Preview!;
        // Recording starts when the category is already selected. Selecting it again must still
        // announce this whole list in this order, yet keep the very same picture.
        var heard = Record(Editor);

        hair.IsSelectedCategory = true;
        Assert.Equal(
            [
                "SelectedCategory", "CategorySelectionBarItems", "IsColorEyeSetSelectable", "IsSkinColorSetSelectable",
                "IsColorSelectable", "IsParentCategoryButtonVisible", "SelectedBodyPresetCategory",
                "SelectedClothingPresetCategory", "SelectedParameters", "IsPresetCategorySelected", "IsParameterCategorySelected",
            ],
            heard);
        Assert.Same(picture, PresetsOf(hair)[0].Preview);
        Assert.InRange(App.Model.previewCameraController.DistanceGoal, 0.5f, 1.5f);

        Select("Hand");
        Host.Step();
        // The picture was held for the category just left, so one step after the change it must be
        // gone.
        Assert.True(Animator.GetBool("RaiseHand") && !picture.IsAlive);

        // A tab can't be switched off by itself; it goes off only when another one is switched on,
        // which also lowers the hand.
        Editor.IsBodyCategorySelected = false;
        Assert.True(Editor.IsBodyCategorySelected);
        Editor.IsFaceCategorySelected = true;
        Assert.False(Editor.IsBodyCategorySelected || Animator.GetBool("RaiseHand"));
    }

    [Fact]
    public void New_tables_keep_the_selected_category_and_its_ticks()
    {
        Open();
        var former = Select("HairFront");
        Editor.UpdatePresetCategories(App.Model.backendUser.presetCategories);

        // The categories are built anew, so the selection can't be kept as an object and has to be
        // found again by its group type.
        var current = Editor.SelectedCategory!;
        Assert.NotSame(former, current);
        Assert.Equal(former.TransferableGroupType, current.TransferableGroupType);
        Assert.Equal(PresetsOf(former).FindIndex(preset => preset.IsSelected), PresetsOf(current).FindIndex(it => it.IsSelected));
        // Two lists without any tick would both give the index -1 and pass the line above, so one
        // tick must really be there.
        Assert.Contains(PresetsOf(current), preset => preset.IsSelected);
    }

    [Fact]
    public void New_clothes_are_admired_once_they_show_and_cancelling_gives_back_the_document()
    {
        Open();
        GoOnToClothes();
        var saved = Context.Serialize();
        var dress = PresetsOf(Select("Onepiece"))[0];
        var top = PresetsOf(Select("Tops"))[1];

        dress.IsSelected = true;
        var heard = Record(top);
        // The dress is still loading, so this tap is refused. The one announcement makes the view
        // take its tick back.
        top.IsSelected = true;
        Assert.Equal(("IsSelected", false), (Assert.Single(heard), top.IsSelected));
        // Stops at whichever comes first, the end of the load or the pose. If the pose came first,
        // the character would be admiring clothes that don't show yet.
        Host.StepUntil(() => !Editor.IsLoading || Animator.GetState().Name == "Tops");
        Assert.False(Editor.IsLoading);
        Host.StepUntil(() => Animator.GetState().Name == "Tops");
        // The dress takes the place of top and bottoms, so putting on a top later has to bring
        // bottoms back as well.
        Assert.Null(Worn("Level1.Bottoms"));

        top.IsSelected = true;
        WaitForLoads();
        Assert.True(top.IsSelected && !dress.IsSelected && Worn("Level1.Bottoms") is not null);

        Editor.CancelEditions();
        Assert.Equal(Mode.Home, Main.Mode);
        Assert.Equal(saved, Context.Serialize());
    }

    [Fact]
    public void A_preset_that_fails_to_load_is_unticked_and_a_cancel_waits_for_a_load()
    {
        App = new RunningProgram(sharesDownloads: false);
        Open();
        GoOnToClothes();
        var dress = PresetsOf(Select("Onepiece"))[0];

        // The bundle of her own presets is here already, so the dress is made to name one of his.
        App.Model.backendUser.transferableGroupIdToPreset[dress.TransferableGroupId].transferableGroupId =
            App.Model.backendUser.GetCategoryPresets("TransferableGroupType.M00.Level1.Tops")[0].transferableGroupId;
        // Every request for his presets fails, not just the first, so the second try below ends in
        // a failure too.
        App.Services.Faults.Requested += request =>
        {
            if (request.Path.Value!.Contains("presets-m00"))
                App.Services.Faults.Answer(request.Path, 404);
        };

        dress.IsSelected = true;
        WaitForLoads();
        Assert.Equal((false, "Failed to load", false), (dress.IsSelected, Main.Toast.Message, Editor.CanUndo));

        // This time the editor is cancelled while the load is still running. Home may be reached
        // only after the load has ended, and with the edit closed.
        dress.IsSelected = true;
        Assert.True(Context.IsModifyingEditingModel);
        Editor.CancelEditions();
        Host.StepUntil(() => Main.ModeIsHome);
        Assert.False(Context.IsEditing);
        Assert.NotEmpty(App.TakeErrors());
    }

    [Fact]
    public void An_avatar_that_cannot_be_built_does_not_keep_the_user_in_the_editor()
    {
        Open();
        // An empty entry makes the build of the avatar fail, with no download involved.
        Context.ActiveModel.Transferables["Broken"] = null!;
        Context.MarkNeedsUpdate();
        Assert.True(Editor.IsLoading);

        Host.Step(5);
        // The update is still owed, since nothing was built, but loading must count as over, or
        // the user would be held in the editor.
        Assert.True(Context.NeedsUpdate && !Editor.IsLoading);
        Assert.Single(App.TakeErrors());
        Context.ActiveModel.Transferables.Remove("Broken");
    }

    [Fact]
    public void Whatever_is_tapped_the_ticks_and_the_announced_sliders_are_what_the_document_holds()
    {
        Open(CharacterType.Male);
        // The fixed seed repeats the same taps on each run, so a failure can be looked into.
        var random = new Random(14);
        var categories = AllCategories();
        var presets = categories.SelectMany(PresetsOf).ToList();
        var shown = categories.OfType<ParameterCategoryViewModel>().SelectMany(category => category.Parameters)
            .OfType<CombinedParameterViewModel>().ToDictionary(slider => slider, slider => slider.CombinedValue);
        // Keeps what a screen would show: a value is read again only when its slider announces a
        // change. A slider that moves silently leaves an old value here and fails the comparison.
        foreach (var slider in shown.Keys)
            slider.PropertyChanged += (_, _) => shown[slider] = slider.CombinedValue;

        // The sliders get values from -2 up to 2, so a draw of 0.9 gives 1.6. Undo and Redo become
        // null when there is nothing to do, and the tap then does nothing.
        Action[] taps =
        [
            () => presets[random.Next(presets.Count)].IsSelected = true,
            () => shown.Keys.ElementAt(random.Next(shown.Count)).CombinedValue = random.NextSingle() * 4 - 2,
            () => categories[random.Next(categories.Count)].IsSelectedCategory = true,
            () => (Editor.CanUndo ? Editor.Undo : default(Action<Action, Action<Exception>>))?.Invoke(() => { }, Log.Exception),
            () => (Editor.CanRedo ? Editor.Redo : default(Action<Action, Action<Exception>>))?.Invoke(() => { }, Log.Exception),
        ];
        for (var round = 0; round < 25; round++)
        {
            // Four taps follow each other without a wait, and one may be drawn twice, so they also
            // fall into loads that are still running. Only after them does the test wait and
            // compare.
            foreach (var tap in random.GetItems(taps, 4))
                tap();

            WaitForLoads();
            var worn = Context.GetActiveTransferableGroups();
            Assert.All(presets, preset => Assert.Equal(worn.ContainsKey(preset.TransferableGroupId), preset.IsSelected));
            Assert.All(shown, slider => Assert.Equal(slider.Key.CombinedValue, slider.Value));
        }
    }

    [Fact]
    public void Thumbnails_show_the_character_leave_nothing_behind_and_are_not_taken_while_it_is_hidden()
    {
        StartAtHome();
        var objects = Main.ModelOrigin!.Scene!.Roots.Count;
        var pictures = Take().Select(files => Picture.Decode(Assert.Single(files).Value)).ToList();

        Assert.Equal([(600, 800), (600, 600), (1200, 1600), (1200, 1600)], pictures.Select(it => (it.Width, it.Height)));
        // Compares a point near the corner with the middle of the picture. If they were alike, the
        // picture would probably show only background.
        Assert.All(pictures, it => Assert.False(Gallery.AreAlike(it[2, it.Height - 3], it[it.Width / 2, it.Height / 2], 10)));
        Assert.Equal(objects, Main.ModelOrigin.Scene.Roots.Count);
        Gallery.Keep(pictures[0], "app/thumbnail-model");
        Gallery.Keep(pictures[1], "app/thumbnail-character");

        // They show a pose of their own, so the camera's place doesn't depend on what the character is doing.
        var eye = App.Model.thumbnailCamera.Transform.Position;
        Main.CurrentModelTransform!.AnimatorTrigger("TriggerTops");
        Host.Step(60);
        Take();
        Assert.InRange(Vector3.Distance(eye, App.Model.thumbnailCamera.Transform.Position), 0, 0.001f);

        // Settings hides the character, and all four maps must then stay empty instead of getting
        // pictures without it.
        Main.PushMode(Mode.Settings);
        Assert.All(Take(), Assert.Empty);

        // Uses new maps for each call, so that empty ones say something about this call alone.
        Dictionary<string, byte[]>[] Take()
        {
            Dictionary<string, byte[]>[] maps = [[], [], [], []];
            Editor.TakeThumbnail(App.Model.thumbnailCamera, Main.ModelOrigin, maps[0], maps[1], maps[2], maps[3]);
            return maps;
        }
    }

    [Fact]
    public void A_VRM_file_is_kept_unless_the_character_was_saved_during_its_export()
    {
        StartAtHome();
        // ClearVrm comes right after the export has begun, as a save would. The caller still gets
        // the file, but it must not be kept for the next one.
        var overtaken = Host.Await<byte[]>((done, fail) =>
        {
            Editor.GetVrm(done, fail);
            Editor.ClearVrm();
        });

        var kept = Host.Await<byte[]>(Editor.GetVrm);

        // These compare the arrays themselves, not their bytes: the overtaken export was made
        // anew, while the one after it is handed out again.
        Assert.NotSame(overtaken, kept);
        Assert.Same(kept, Host.Await<byte[]>(Editor.GetVrm));
    }

    [Fact]
    public void A_VRM_file_has_the_models_latest_name_and_no_address_on_this_machine()
    {
        StartAtHome();
        // Makes a file under the old name first. If renaming didn't discard it, the next export
        // would return it with the old title.
        Host.Await<byte[]>(Editor.GetVrm);
        Main.SelectedCharacter!.RenameSelectedModel("Aoi");
        var meta = VrmImporter.Parse(Host.Await<byte[]>(Editor.GetVrm)).Meta;
        Assert.Equal(("Aoi", ""), (meta.Title, meta.ContactInformation));
    }

    [Fact]
    public void An_export_that_a_closing_window_stops_has_not_failed()
    {
        StartAtHome();
        List<Exception> failures = [];
        // The program is stopped straight after the export starts, and its end must not reach the
        // error callback. Whether a file still arrives doesn't matter here.
        Editor.GetVrm(_ => { }, failures.Add);
        App.Stop();
        Assert.Empty(failures);
    }
}
