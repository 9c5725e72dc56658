/*
 * Drives the editor as a user does, with clicks, drags, typed keys and window changes on named
 * controls, then compares the document, the view models or the picture with an earlier moment.
 * Enter begins at Home and clicks into the editor, while the inherited Open signs in and begins a
 * new character. ShownDocument turns the model under edit into bytes, so two moments can be
 * compared exactly. SpoilNextDownload has to run before the click that asks for a bundle, because
 * it removes local copies and then spoils the first request it hears of.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Main.ModelEditor.Configuration;
using KelvoCore.Common;
using StoredModel = KelvoCore.Protobuf.Specifics.Model;

namespace Kelvo.Tests;

/// <summary>Whole visits to the editor by the pointer, and what the document holds after them.</summary>
public sealed class EditorUseTests : EditorViewModelTest
{
    /// <summary>
    /// The test of the sets takes only the first two of these, so Face and Hair have to stay in
    /// front of Body.
    /// </summary>
    private static readonly string[] Tabs = ["Face", "Hair", "Body"];

    /// <summary>Unlike what the context saves, it includes the open edit.</summary>
    private byte[] ShownDocument =>
        BinarySerializationUtil.ConvertObjectToBytes<KelvoCore.Common.SpecificTypes.Model, StoredModel>(Context.ActiveModel);

    /// <summary>
    /// One preset is put on and undone first, so that a redo step is waiting during the tour. The
    /// tour must leave that step in place, which catches an edit that drops it even when the bytes
    /// end up the same.
    /// </summary>
    [Theory, InlineData(CharacterType.Female), InlineData(CharacterType.Male)]
    public void Opening_every_tab_category_and_picker_writes_nothing(CharacterType type)
    {
        Enter(type);
        App.Click("Hair");
        App.Click(App.Presets.Find(preset => !preset.Option.IsSelected).Cell);
        App.Click("Undo");
        var document = ShownDocument;
        var requests = Context.UpdateRequestCount;
        // The undone click counts as a change too, so the flag is cleared by hand; if it is true
        // after the tour, the tour set it.
        Editor.Edited = false;

        foreach (var tab in Tabs)
        {
            App.Click(tab);
            LookAtEveryCategory();
        }

        // The three checks catch different slips: a step in the history, an update that was
        // requested but altered nothing, and altered bytes that no flag tells of.
        Assert.Equal((false, false, true), (Editor.Edited, Editor.CanUndo, Editor.CanRedo));
        Assert.Equal(requests, Context.UpdateRequestCount);
        Assert.Equal(document, ShownDocument);
        // With nothing edited, one Cancel leads Home. After real edits a question has to be
        // confirmed first, as the next test does.
        App.Click("Cancel");
        App.Click("Home/ClothingEditor");
        LookAtEveryCategory();
        App.Click("Cancel");
        Assert.Equal(Mode.Home, Main.Mode);

        // Serves both the body and the clothing editor: every category is tried for the same three
        // entrances, and Visit passes over those it doesn't have.
        void LookAtEveryCategory()
        {
            foreach (var (category, cell) in App.Categories)
            {
                App.Click(App.Reveal(cell));
                Assert.Same(category, Editor.SelectedCategory);
                Visit("ConfigurationOptionCellTransform", () => App.Click("Confirm"));
                // The screen of eye colors has a color picker of its own, so the picker is looked
                // at inside it and then once more on the category itself.
                Visit("EyeColorSetAddItemCellTransform", () =>
                {
                    LookAtPicker();
                    App.Click("Confirm");
                });
                LookAtPicker();
            }
        }

        // Opens the picker twice, since leaving it by Confirm with no color touched must write as
        // little as leaving it by Cancel.
        void LookAtPicker()
        {
            Visit("ColorAddItemCellTransform", () => App.Click("Confirm"));
            Visit("ColorAddItemCellTransform", () => App.Click("Cancel"));
        }

        // Returns quietly if the entrance isn't on the screen. Otherwise the click must change the
        // mode and leaving must bring the former one back, so a dead button can't pass for a
        // harmless visit.
        void Visit(string entrance, Action leave)
        {
            if (App.TryFind(entrance) is not { } cell)
                return;

            var mode = Main.Mode;
            App.Click(cell);
            Assert.NotEqual(mode, Main.Mode);
            leave();
            Assert.Equal(mode, Main.Mode);
        }
    }

    [Fact]
    public void Cancelling_gives_back_the_document_and_confirming_keeps_it_over_a_restart()
    {
        Enter();
        // Nothing is edited yet, so these bytes are what Cancel has to restore. They are later
        // compared with ShownDocument, which would also reveal an edit left open.
        var original = Context.Serialize();
        EditEverything();
        App.Click("Cancel");
        App.Click("ModelEditionsCancellation/Confirm");
        Assert.Equal(Mode.Home, Main.Mode);
        Assert.Equal(original, ShownDocument);

        App.Click("Home/ModelEditor");
        EditEverything();
        // Read while the edit is still open; after Confirm and a restart, the saved document must
        // have these same bytes.
        var edited = ShownDocument;
        var hair = Editor.ColorCollection.SelectedColor!.Color;
        App.Click("Confirm");
        App.Restart();
        App.ClearHome();
        // Without this check, edits that did nothing would pass the comparison below.
        Assert.NotEqual(original, edited);
        Assert.Equal(edited, Context.Serialize());

        // Counted before the editor is opened again, so a swatch that opening it adds or loses
        // shows as a difference.
        var swatches = Editor.ColorCollection.ColorItems.Count();
        App.Click("Home/ModelEditor");
        App.Click("Hair");
        Assert.Equal((hair, swatches), (Editor.ColorCollection.SelectedColor!.Color, Editor.ColorCollection.ColorItems.Count()));

        // It has to end on the Hair tab with a picked color confirmed, because the caller then
        // reads the selected color as the hair's. The fixed indices need at least five skin
        // colors, three face presets, four eye colors and four hair presets.
        void EditEverything()
        {
            App.Click("Body");
            App.Click(App.FindAll("SkinColorSetItemCellTransform")[4]);
            DragKnob();
            App.Click("Face");
            App.Click(App.Presets[2].Cell);
            App.Click(App.CategoryCell("EyeballSet"));
            App.Click(App.FindAll("EyeColorSetItemCellTransform")[3]);
            App.Click("ConfigurationOptionCellTransform");
            DragKnob();
            App.Click("Confirm");
            App.Click("Hair");
            App.Click(App.Presets[3].Cell);
            App.Click("ColorAddItemCellTransform");
            Host.Drag(App.PointIn("SaturationValue", new(0.2f)), App.PointIn("SaturationValue", new(0.7f)));
            App.Click("Confirm");
        }
    }

    /// <summary>
    /// Faults are gathered over all sets and asserted once at the end, so one run names every
    /// category that is wrong and the set that caused it.
    /// </summary>
    [Theory, InlineData(CharacterType.Female), InlineData(CharacterType.Male)]
    public void After_each_set_every_category_that_cannot_be_bare_has_one_tick(CharacterType type)
    {
        Enter(type);
        List<string> faults = [];
        foreach (var tab in Tabs[..2])
        {
            App.Click(tab);
            foreach (var index in Enumerable.Range(0, App.Presets.Count))
            {
                var (set, cell) = App.Presets[index];
                App.Click(App.Reveal(cell));
                // The view model's tick and the frame drawn on the cell are separate things, and
                // both have to follow the click.
                Assert.True(set.IsSelected && cell.Owner.FindChild("Frame")!.IsActive);
                // A category without presets gives an empty list and is passed over. Of the
                // others, zero ticks is as wrong as two, except in Lips and Cheeks, which may be
                // bare. An entry reads like "HairFront after set 2 of Hair".
                faults.AddRange(App.Categories.Select(item => item.Category)
                    .Where(category => PresetsOf(category) is [_, ..] presets && presets.Count(it => it.IsSelected) != 1
                        && category.Name is not ("Lips" or "Cheeks"))
                    .Select(category => $"{category.Name} after set {index} of {tab}"));
            }
        }

        Assert.Empty(faults);
    }

    [Fact]
    public void A_tap_on_the_tick_wears_the_preset_and_a_new_tab_or_category_shows_its_beginning()
    {
        Enter();
        App.Click("Face");
        var (preset, cell) = App.Presets[1];
        // The point is halfway across the cell and 8 units in from its Min edge, so a tick lying
        // there that swallowed the click would leave the preset unselected.
        Host.Click(cell.WorldArea.Min + new Vector2(cell.WorldArea.Width / 2, 8));
        Assert.True(preset.IsSelected);

        App.Click(App.CategoryCell("FaceShape"));
        // The height of the first knob in a freshly opened category is the measure. After another
        // category's list has been moved, coming back must show that knob within 0.5 of the same
        // height.
        var top = App.FindAll("Knob")[0].WorldArea.Y;
        App.Click(App.CategoryCell("EyeSurrounding"));
        App.Reveal(App.Find("Knob"));
        Host.Click(App.CategoryCell("FaceShape"));
        Assert.Equal(top, App.FindAll("Knob")[0].WorldArea.Y, 0.5f);

        // The cell itself isn't used; it is looked up for what that does to the category bar. The
        // new tab must then show its first category at a positive X, not pushed out to the left.
        App.CategoryCell("Cheek");
        App.Click("Body");
        Assert.True(App.Categories[0].Cell.WorldArea.X > 0);
    }

    /// <summary>
    /// Text that is no number keeps the former 0.5, and numbers beyond the range end at its limit,
    /// so 1e99 gives 1. The value -0.001 is kept as it is but shown as "0.00", without a minus
    /// sign.
    /// </summary>
    [Theory]
    [InlineData("abc", 0.5f, "0.50")]
    [InlineData("NaN", 0.5f, "0.50")]
    [InlineData("-", 0.5f, "0.50")]
    [InlineData("1e99", 1, "1.00")]
    [InlineData("-0.001", -0.001f, "0.00")]
    [InlineData("-99999999999999999999999999999999999999999999", -1, "-1.00")]
    public void Whatever_is_typed_into_a_number_leaves_a_value_of_its_range(string typed, float value, string shown)
    {
        Open();
        App.Click("Body");
        // Gives the field a known value first, which the unusable texts must leave standing.
        Type("0.5");
        Type(typed);

        Assert.Equal(value, Editor.SelectedParameters.OfType<CombinedParameterViewModel>().Single().CombinedValue);
        Assert.Equal(shown, App.Find("Number").Owner.GetComponentInTree<TextGraphic>()!.Text);

        // The keys go in one at a time, so the field also passes through unfinished texts, such as
        // "1e" on the way to "1e99", before Enter ends the entry.
        void Type(string text)
        {
            App.Click("Number");
            foreach (var key in text)
                Host.Type($"{key}");

            Host.Press(Key.Enter);
        }
    }

    [Fact]
    public void The_loading_dot_stays_unseen_through_a_drag()
    {
        Open();
        App.Click("Body");
        var knob = App.Find("Knob").WorldArea.Center;
        Host.MouseDown(knob);
        // Sixty moves of one unit each, with the button held throughout. The dot is looked for
        // after each, since a single flash would be missed by one check at the end.
        for (var move = 1; move <= 60; move++)
        {
            Host.Do(new MouseMoved(knob + new Vector2(move, 0)));

            // A busy machine may need many frames for one change, in which the dot would be right to come.
            Host.StandStillUntil(() => !Editor.IsLoading);
            Assert.False(IsDotSeen(), $"Move {move}");
        }

        // Proves that the drag did change the body; a slider that ignored the pointer would never
        // load anything and would pass the loop.
        Assert.True(Editor.CanUndo);
    }

    [Fact]
    public void A_body_that_grows_is_kept_in_view_when_its_slider_is_let_go_unless_the_user_has_moved_the_camera()
    {
        Open(CharacterType.Male);
        App.Click("Body");
        var camera = App.Model.previewCameraController.Camera!;
        // The height of the head in the picture is the measure for the whole test, and later
        // values are compared with it.
        var head = HeadInView();
        var knob = App.Find("Knob").WorldArea.Center;
        var end = knob + new Vector2(400, 0);
        Host.MouseDown(knob);
        Host.Do(new MouseMoved(end));
        App.Settle();
        // While the button is down the camera must not follow, so the growing body pushes the head
        // up by more than 0.02. Letting go has to bring it back to within 0.005.
        Assert.True(HeadInView() > head + 0.02f);

        Host.MouseUp(end);
        App.Settle();
        Assert.Equal(head, HeadInView(), 0.005f);
        App.Click("Undo");
        App.Settle();
        Assert.Equal(head, HeadInView(), 0.005f);

        // The Face tab frames the character differently, so a new measure is taken before Redo
        // makes the body grow again.
        App.Click("Face");
        App.Settle();
        var face = HeadInView();
        App.Click("Redo");
        App.Settle();
        Assert.Equal(face, HeadInView(), 0.02f);

        Main.Camera.HandlePinch(-0.2f);
        Host.Resize(400, 700);
        App.Settle();
        // Read after both the pinch and the new window size have settled, so only the Undo could
        // still move the camera. The comparison is exact because no movement at all is allowed.
        var place = camera.Transform.Position;
        App.Click("Undo");
        App.Settle();
        Assert.Equal(place, camera.Transform.Position);

        float HeadInView() => camera.WorldToViewport(Editor.ReferenceHumanoidSkeleton[HumanBone.Head].Position).Y;
    }

    [Fact]
    public void Home_shows_the_whole_body_after_a_discarded_change_and_after_an_undo_that_ends_under_the_pressed_tick()
    {
        Enter();
        Host.Click(App.Find("Cancel"));
        ArriveAtHome();
        var camera = App.Model.previewCameraController.Camera!;
        // The camera's place after a visit without edits is the reference for both later arrivals.
        var place = camera.Transform.Position;
        Grow();
        App.Click("Cancel");
        Host.Click(App.Find("ModelEditionsCancellation/Confirm"));
        ArriveAtHome();
        AssertNear(place, camera.Transform.Position, 0.01f);

        Grow();
        App.Click("Face");
        // The tick is pressed right after Undo, with no wait between, so the undone change
        // finishes while the button is down. Releasing it must still count as a click and lead
        // Home.
        var tick = App.Find("Confirm").WorldArea.Center;
        Host.Click(App.Find("Undo"));
        Host.MouseDown(tick);
        App.Settle();
        Host.MouseUp(tick);
        ArriveAtHome();
        AssertNear(place, camera.Transform.Position, 0.01f);

        // The camera goes by how the character stands once it is built, and on Home it begins to sway at once.
        void ArriveAtHome()
        {
            Assert.Equal(Mode.Home, Main.Mode);
            Host.StandStillUntil(() => !Editor.IsLoading);
            App.Settle();
        }

        // Has to be called on Home, since it goes in by the button there.
        void Grow()
        {
            App.Click("Home/ModelEditor");
            App.Click("Body");
            DragKnob();
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_bundle_that_fails_or_stalls_is_told_of_and_leaves_the_screen_working(bool stalls)
    {
        App = new RunningProgram(sharesDownloads: false);
        App.SignIn();
        App.MakeCharacter();
        App.ClearHome();
        App.Click("Home/ModelEditor");
        App.Click("Body");
        // A drag that is undone leaves a step to redo, so the check of the Redo button after the
        // failure covers a button that had something to offer.
        DragKnob();
        App.Click("Undo");
        App.Click("Hair");
        var document = ShownDocument;
        var (preset, cell) = App.Presets.Find(item => !item.Option.IsSelected);
        SpoilNextDownload("presets-", stalls);

        Host.Click(cell);
        // While the load hangs, neither Cancel, Confirm nor Escape may leave the screen or open a
        // question, and the dot must show that something is going on. A plain failure has no such
        // state to look at.
        if (stalls)
        {
            Host.Step(30);
            Host.Click(App.Find("Cancel"));
            Host.Click(App.Find("Confirm"));
            Host.Press(Key.Escape);
            Assert.Equal((true, Mode.ModelPresetsSelection, Overlay.None), (IsDotSeen(), Main.Mode, Main.ActiveOverlay));
        }

        // From here both cases are alike: the stalled load has to give up by itself and end in the
        // same message, one error and an untouched document.
        WaitForLoads();
        Assert.Contains("Failed to load", App.Texts);
        Assert.Single(App.TakeErrors());
        Assert.Equal(document, ShownDocument);
        Assert.False(preset.IsSelected || cell.Owner.FindChild("Frame")!.IsActive || IsDotSeen());
        Assert.Equal(Editor.CanRedo, App.Find("Redo").Owner.GetComponent<ButtonControl>()!.Interactable);

        // Only the first request was spoilt, so the same cell must work at the second click.
        App.Click(cell);
        Assert.True(preset.IsSelected && Editor.CanUndo);
    }

    [Fact]
    public void Presets_whose_thumbnails_stall_can_be_worn_and_get_their_pictures_at_the_next_visit()
    {
        App = new RunningProgram(sharesDownloads: false);
        Open();
        // Comes before the Hair tab is opened, because opening it is what asks for the thumbnails.
        SpoilNextDownload("thumbnails-", stalls: true);
        App.Click("Hair");
        var (preset, cell) = App.Presets.Find(item => !item.Option.IsSelected);
        App.Click(cell);
        Assert.True(preset.IsSelected);

        // The last ones wait in the queue until the first have given up.
        Host.StepUntil(() => App.Presets[^1].Option.Preview is not null);
        // Going to another category and back makes the list ask again for the pictures that never
        // came.
        App.Click(App.CategoryCell("HairFront"));
        App.Click(App.CategoryCell("HairSet"));
        Host.StepUntil(() => App.Presets.TrueForAll(item => item.Option.Preview is not null));
    }

    [Fact]
    public void The_back_key_leaves_one_screen_at_a_time_even_in_the_middle_of_a_drag()
    {
        Enter();
        App.Click("Face");
        App.Click(App.CategoryCell("EyeballSet"));
        App.Click("EyeColorSetAddItemCellTransform");
        App.Click("ColorAddItemCellTransform");
        // The screens are stacked here as presets, eye colors and picker, and each press of the
        // back key may take off just one.
        PressBackWhileDragging(App.PointIn("Hue", new(0.5f)), new Vector2(0, 30));
        Assert.Equal(Mode.EyeColorSetCollectionConfiguration, Main.Mode);
        PressBack();
        App.Click("ConfigurationOptionCellTransform");
        PressBackWhileDragging(App.FindAll("Knob")[0].WorldArea.Center, new Vector2(30, 0));
        Assert.Equal((Mode.ModelPresetsSelection, Overlay.None), (Main.Mode, Main.ActiveOverlay));

        // The slider drag counts as an edit, so back now asks before discarding. A second press
        // closes only the question and leaves the edits, as CanUndo shows.
        PressBack();
        Assert.Equal(Overlay.ModelEditionsCancellation, Main.ActiveOverlay);
        PressBack();
        Assert.Equal((Mode.ModelPresetsSelection, Overlay.None, true), (Main.Mode, Main.ActiveOverlay, Editor.CanUndo));

        void PressBack()
        {
            Host.Press(Key.Escape);
            App.Settle();
        }

        // What the pointer does over a screen that has been left is no edit.
        void PressBackWhileDragging(Vector2 from, Vector2 step)
        {
            Host.MouseDown(from);
            Host.Do(new MouseMoved(from + step));
            Host.Press(Key.Escape);
            // Taken after the key press, so what the drag did before it is allowed. With a step of
            // 30, the move to 30 may edit, while the move to 60 and the release may not.
            var document = ShownDocument;
            Host.Do(new MouseMoved(from + 2 * step));
            Host.MouseUp(from + 2 * step);
            App.Settle();
            Assert.Equal(document, ShownDocument);
        }
    }

    private void Enter(CharacterType type = CharacterType.Female)
    {
        App = RunningProgram.AtHome(type: type);
        App.ClearHome();
        App.Click("Home/ModelEditor");
    }

    /// <summary>
    /// Moves the first knob on the screen, so the caller picks the slider by opening its tab first.
    /// It waits for the change to settle, and the document can be read straight afterwards.
    /// </summary>
    private void DragKnob()
    {
        var knob = App.FindAll("Knob")[0].WorldArea.Center;
        Host.Drag(knob, knob + new Vector2(60, 0));
        App.Settle();
    }

    /// <summary>
    /// A dot that is missing, has no graphic or is fully transparent counts as unseen, because null
    /// doesn't match the pattern.
    /// </summary>
    private bool IsDotSeen() => App.TryFind("Loading/Dot")?.Owner.GetComponent<Graphic>() is { Color.A: > 0 };

    private void SpoilNextDownload(string bundle, bool stalls)
    {
        // A bundle that is already on disk might not be requested at all, so its copies go first.
        // The name is looked for in the whole path, and both folders have to exist or the listing
        // throws.
        foreach (var root in new[] { Folders.Cache, Folders.Temporary })
        {
            foreach (var file in Directory.GetFiles(root, "*", SearchOption.AllDirectories).Where(it => it.Contains(bundle)))
                File.Delete(file);
        }

        // The handler stays attached, and this flag limits it to the first matching request; later
        // ones are answered as usual.
        var isSpoilt = false;
        App.Services.Faults.Requested += request =>
        {
            if (isSpoilt || !request.Path.Value!.Contains(bundle))
                return;

            isSpoilt = true;
            if (stalls)
                App.Services.Faults.Stall(request.Path);
            else
                App.Services.Faults.Answer(request.Path, 500);
        };
    }
}
