/*
 * Runs the whole program and works the character editor through pointer and keyboard, then checks
 * modes, overlays, the history and drawn pixels. Open starts the app, sizes the window, signs in
 * and begins a character, and has to come before anything that uses Editor or Presets. Controls
 * are found by their names in the scene. Places inside them are given as fractions of their area,
 * so the same drag fits any window size. App.Settle follows actions whose effects need time.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Main.ModelEditor;
using Kelvo.Main.ModelEditor.Category;
using Kelvo.Main.ModelEditor.Configuration;

namespace Kelvo.Tests;

/// <summary>The editor's screens as a user meets them: by the pointer, on a new character.</summary>
public sealed class EditorScreenTests : ProgramTest
{
    private ModelEditorViewModel Editor => Main.ModelEditor!;

    [Theory]
    [InlineData("en", 420, 750, CharacterType.Female)]
    [InlineData("ja", 1280, 720, CharacterType.Male)]
    public void Every_screen_is_reached_and_left_by_the_pointer(string language, int width, int height, CharacterType type)
    {
        Open(language, width, height, type);
        Assert.Null(App.TryFind("PresetArea"));
        Keep("entered");

        App.Click("Face");
        Keep("faces");
        App.Click(App.CategoryCell("EyeballSet"));
        Keep("irises");
        App.Click("ConfigurationOptionCellTransform");
        Assert.Equal(Mode.ModelConfiguration, Main.Mode);
        Keep("configurator");
        App.Click("Cancel");

        App.Click("EyeColorSetAddItemCellTransform");
        App.Click("ColorAddItemCellTransform");
        Assert.Equal(Mode.ColorPicker, Main.Mode);
        DragAcross("SaturationValue", new(0.2f, 0.2f), new(0.9f, 0.9f));
        Keep("picker");
        App.Click("Confirm");
        App.Click("EditColors");
        Keep("eye-colors");
        var colors = App.Find("PresetColors").WorldArea;
        // Samples just inside the right edge of the swatch strip, where the green channel must be
        // close to full, as on a white ground.
        Assert.InRange(Host.Draw()[(int)colors.XMax - 1, (int)colors.Center.Y].G, 250, 255);
        App.Click("Delete");
        Assert.Single(Editor.EyeColorSetCollection.CustomColorItems);
        App.Click("Confirm");
        // One Confirm leaves both the swatch deletion mode and the eye colour screen.
        Assert.Equal((Mode.ModelPresetsSelection, false), (Main.Mode, Editor.EyeColorSetCollection.IsCustomColorEditMode));

        App.Click("Hair");
        Keep("hair");
        App.Click("Body");
        Keep("body");
        App.Click("Confirm");
        Assert.Equal(Overlay.CharacterNaming, Main.ActiveOverlay);

        Main.SaveModelAsNewCharacter("Hinata");
        App.Settle();
        Main.EditSelectedClothing();
        App.Settle();
        Keep("clothes");
        // Nothing was changed in the clothes, so Cancel goes straight home without the question
        // that an edited character brings up.
        App.Click("Cancel");
        Assert.Equal(Mode.Home, Main.Mode);

        // The language is part of the picture's name, so the two cases do not overwrite each
        // other.
        void Keep(string name) => App.Keep($"editor/{language}-{name}");
    }

    [Fact]
    public void A_tapped_preset_is_framed_and_the_history_buttons_follow()
    {
        Open();
        App.Click("Hair");
        var before = Host.Draw();
        var undo = DarkestOf(before, "Undo");
        // The index is used for the view models and for the cells on screen, which relies on both
        // being in the same order.
        var index = Presets.FindIndex(preset => !preset.IsSelected);
        var cell = App.FindAll("PresetOptionCellTransform")[index];
        App.Click(cell);

        var after = Host.Draw();
        Assert.True(Presets[index].IsSelected && cell.Owner.FindChild("Frame")!.IsActive);
        // The button has to darken by more than 40 levels when it becomes usable. Even before that
        // it must be below 200, or it would fade into a light ground.
        Assert.True(DarkestOf(after, "Undo") < undo - 40 && undo < 200, "Undo is dark when it works, and else a visible grey.");

        App.Click("Undo");
        Assert.False(Presets[index].IsSelected || cell.Owner.FindChild("Frame")!.IsActive);
        App.Click("Redo");
        App.Click("Cancel");
        Assert.Equal((true, Overlay.ModelEditionsCancellation), (Presets[index].IsSelected, Main.ActiveOverlay));
    }

    [Fact]
    public void The_keyboard_starts_at_the_tick_wherever_a_face_is_edited()
    {
        Open();
        App.Click("Face");
        App.Click(App.CategoryCell("EyeballSet"));
        foreach (var entrance in (string[])["ConfigurationOptionCellTransform", "EyeColorSetAddItemCellTransform"])
        {
            App.Click(entrance);
            Assert.NotEqual(Mode.ModelPresetsSelection, Main.Mode);
            // A single Tab has to land on the tick, so that Enter confirms and returns to the
            // presets.
            Host.Press(Key.Tab);
            Host.Press(Key.Enter);
            App.Settle();
            Assert.Equal(Mode.ModelPresetsSelection, Main.Mode);
        }

        // No Tab this time: the focus must already be on the tick of the screen that was returned
        // to.
        Host.Press(Key.Enter);
        Assert.Equal(Overlay.CharacterNaming, Main.ActiveOverlay);
    }

    [Fact]
    public void The_active_tab_stays_on_and_a_new_category_starts_at_its_top_and_still()
    {
        Open();
        App.Click("Hair");
        var category = Editor.SelectedCategory;
        // A second click on the active tab must neither switch it off nor choose another category.
        App.Click("Hair");
        Assert.True(Editor.IsHairCategorySelected && Editor.SelectedCategory == category);

        var grid = App.Find("Presets").WorldArea;
        // Three frames make a quick drag. The ten steps after the change of category would show
        // any speed that the grid had carried over.
        Host.Drag(grid.Center, grid.Center + new Vector2(0, grid.Height / 3), frames: 3);
        Assert.True(Main.PresetsScrollRect!.Content!.AnchoredPosition.Y > 0);
        Host.Click(App.FindAll("CategoryCellTransform")[1]);
        Host.Step(10);
        Assert.Equal(0, Main.PresetsScrollRect.Content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void Drags_turn_the_camera_anywhere_over_the_character_but_not_from_a_button()
    {
        Open(width: 1280, height: 720);
        var camera = App.Model.previewCameraController;
        var azimuth = camera.CurrentAzimuth;
        var tab = App.Find("Undo").WorldArea.Center;
        // The drag starts on the Undo button and ends beside it, and where it starts decides that
        // the camera stays put.
        Host.Drag(tab, tab - new Vector2(100, 0));
        Assert.Equal(azimuth, camera.CurrentAzimuth);

        Host.Drag(new Vector2(50, 500), new Vector2(150, 500));
        Assert.NotEqual(azimuth, camera.CurrentAzimuth);
    }

    [Fact]
    public void A_slider_s_drag_is_one_step_and_its_number_is_typed_key_by_key()
    {
        Open();
        App.Click("Body");
        var parameter = Editor.SelectedParameters.OfType<CombinedParameterViewModel>().First();
        var cell = App.FindAll("CombinedParameterTransform")[0].Owner;
        var knob = cell.FindDescendant("Knob")!.GetComponent<UIRect>()!.WorldArea.Center;
        Host.Drag(knob, knob + new Vector2(80, 0));
        App.Settle();
        // A range is enough, since the exact value depends on the slider's width on screen.
        Assert.InRange(parameter.CombinedValue, 0.2f, 0.6f);
        App.Click("Undo");
        // One Undo brings back 0 and empties the history, so the frames of the drag were merged
        // into a single step.
        Assert.Equal((0, false), (parameter.CombinedValue, Editor.CanUndo));

        var box = cell.FindDescendant("Number")!;
        // The second number lies below the slider's minimum and is held at -1. The box then shows
        // the accepted value with two decimals, not what was typed.
        foreach (var (typed, value, shown) in ((string, float, string)[])[("0.25", 0.25f, "0.25"), ("-9", -1, "-1.00")])
        {
            Host.Click(box.GetComponent<UIRect>()!);
            Host.Press(Key.A, KeyModifiers.Control);
            // Typing one character at a time makes the box pass through unfinished texts such as
            // "-" and "0.", which it must not rewrite.
            foreach (var key in typed)
                Host.Type($"{key}");

            Host.Press(Key.Enter);
            Assert.Equal((value, shown), (parameter.CombinedValue, box.GetComponentInTree<TextGraphic>()!.Text));
        }
    }

    /// <summary>
    /// Covers no pick, a single click, and a drag that picks a colour in several frames.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(6)]
    public void Cancelling_the_picker_takes_back_however_many_colours_were_picked(int picks)
    {
        Open();
        App.Click("Hair");
        var color = Editor.ColorCollection.SelectedColor!.Color;
        var swatches = Editor.ColorCollection.ColorItems.Count();
        App.Click("ColorAddItemCellTransform");
        // Opening the picker on a new swatch changes neither the colour nor the history yet.
        Assert.Equal((color, false), (Editor.ColorItem!.Color, Editor.CanUndo));

        if (picks == 1)
            Host.Click(App.PointIn("Hue", new(0.5f, 0.6f)));
        else if (picks > 1)
            DragAcross("Hue", new(0.5f, 0.1f), new(0.5f, 0.6f), picks);

        Assert.Equal(picks > 0, Editor.ColorItem.Color != color);
        App.Click("Cancel");
        Assert.Equal((Mode.ModelPresetsSelection, false), (Main.Mode, Editor.CanUndo));
        // Cancel also removes the added swatch, so the number of colours is what it was before.
        Assert.Equal((color, swatches), (Editor.ColorCollection.SelectedColor!.Color, Editor.ColorCollection.ColorItems.Count()));
    }

    [Fact]
    public void The_picker_shows_its_hue_and_keeps_it_through_black()
    {
        Open();
        App.Click("Hair");
        App.Click("ColorAddItemCellTransform");
        // A third of the way up the hue bar is pure green. The next drag ends below the field and
        // is held at its lower edge, which is black.
        DragAcross("Hue", new(0.5f, 0.9f), new(0.5f, 1 / 3f));
        DragAcross("SaturationValue", new(0.5f, 0.5f), new(0.8f, -0.2f));
        Assert.Equal(Color.Black, Editor.ColorItem!.Color);
        // Black has no hue of its own, so the field near its bright, saturated corner shows
        // whether green was remembered.
        Assert.True(Pixel(Host.Draw(), "SaturationValue", 0.95f, 0.95f) is { R: < 40, G: > 220, B: < 40 });

        // Ends beyond the top right corner and is held there, at full saturation and brightness,
        // so the result is close to (0, 1, 0).
        DragAcross("SaturationValue", new(0.8f, 0.1f), new(1.1f, 1.1f));
        AssertNear(Vector3.UnitY, Editor.ColorItem.Color.ToVector().AsVector3(), 0.05f);
    }

    /// <summary>
    /// Built anew at each read from the selected category, so it follows a change of category.
    /// </summary>
    private List<PresetOptionViewModel> Presets =>
        [.. Editor.SelectedBodyPresetCategory!.PresetSelectionBarItems.OfType<PresetOptionViewModel>()];

    private void Open(string language = "en", int width = 420, int height = 750, CharacterType type = CharacterType.Female)
    {
        App = new RunningProgram(language);
        Host.Resize(width, height);
        App.SignIn();
        App.BeginCharacter(type);
    }

    private void DragAcross(string name, Vector2 from, Vector2 to, int frames = 6)
    {
        Host.Drag(App.PointIn(name, from), App.PointIn(name, to), frames);
        App.Settle();
    }

    /// <summary>
    /// The var pattern matches any value and serves to name the point within the expression, so the
    /// default is never returned.
    /// </summary>
    private Color32 Pixel(Picture picture, string name, float x, float y) =>
        App.PointIn(name, new(x, y)) is var point ? picture[(int)point.X, (int)point.Y] : default;

    /// <summary>
    /// Looks at a grid of 20 by 20 points from 0.2 to 0.77 of the area each way and returns the
    /// lowest green value. For i = 45 the column is 5 and the row 45 / 20 = 2, which gives the
    /// point (0.35, 0.26).
    /// </summary>
    private int DarkestOf(Picture picture, string name) =>
        Enumerable.Range(0, 400).Min(i => Pixel(picture, name, 0.2f + i % 20 * 0.03f, 0.2f + i / 20 * 0.03f).G);
}
