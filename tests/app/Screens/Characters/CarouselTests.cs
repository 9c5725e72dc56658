/*
 * Tests the paged lists of characters and models: selecting, renaming, deleting, opening and what
 * Home shows afterwards, along with the choice of a character type. The tests drive the app by
 * clicks, drags and keys, then compare Main with the tiles on the screen. Delete and Rename go
 * through the real dialogs, and AssertMiddle ties the selected index to the tile in the centre.
 * App.Restart is used where the result must also have been stored.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class CarouselTests : ScreenTest
{
    [Fact]
    public void The_selected_character_is_the_middle_one_after_a_click_a_drag_and_a_deletion()
    {
        StartPastHint();
        App.MakeCharacter("Ren", CharacterType.Male);
        App.MakeCharacter("Aoi");
        Resize(1280, 720);
        App.Click("Characters");
        // The character made last is selected, so Aoi is at index 2 after Hinata and Ren.
        AssertMiddle("Character", 2, "Aoi");
        Assert.Contains("1 models", App.Texts);

        App.Click(App.FindAll("Character")[0]);
        AssertMiddle("Character", 0, "Hinata");
        var middle = App.Find("Pager").WorldArea.Center;
        // Dragging 600 pixels to the left passes two tiles, from Hinata at 0 to Aoi at 2.
        Host.Drag(middle, middle - new Vector2(600, 0), restFrames: 10);
        AssertMiddle("Character", 2, "Aoi");

        Delete(Overlay.DeleteCharacterConfirmation);
        // Deleting the last tile selects its left neighbour. Deleting the first one, below, keeps
        // index 0, which then belongs to Ren.
        AssertMiddle("Character", 1, "Ren");
        App.Click(App.FindAll("Character")[0]);
        Delete(Overlay.DeleteCharacterConfirmation);
        AssertMiddle("Character", 0, "Ren");
        // The only character left can't be deleted.
        Assert.False(IsShown("Delete"));

        Rename(Overlay.CharacterRenaming, "Ran");
        AssertMiddle("Character", 0, "Ran");
        App.Click("Back");
        // Ren was made as male, so the type shows that Home has loaded the remaining character.
        Assert.Equal((Mode.Home, CharacterType.Male), (Main.Mode, App.Model.modelEditor!.Type));
        App.Restart();
        Assert.Equal("Ran", Assert.Single(Main.Characters).Name);
    }

    [Fact]
    public void Models_are_paged_renamed_and_deleted_and_a_click_on_the_middle_one_takes_it_Home()
    {
        StartPastHint();
        MakeModel("Second");
        MakeModel("Third");
        Resize(1280, 720);
        App.Click("Characters");
        Assert.Contains("3 models", App.Texts);
        App.Click("Character");
        AssertMiddle("Model", 2, "Third");

        Delete(Overlay.DeleteModelConfirmation);
        AssertMiddle("Model", 1, "Second");
        App.Click(App.FindAll("Model")[0]);
        Rename(Overlay.ModelRenaming, "First");
        AssertMiddle("Model", 0, "First");

        // The model is already in the middle, so this click opens it instead of selecting it.
        App.Click(App.FindAll("Model")[0]);
        Host.StepUntil(() => Main.ModeIsHome);
        Assert.Equal(Main.SelectedCharacter!.Models[0].Id, App.Model.modelEditor!.ModelId);
        App.Restart();
        Assert.True(Main.SelectedCharacter is { SelectedModelIndex: 0, Models: [{ Name: "First" }, { Name: "Second" }] });
    }

    [Fact]
    public void A_model_that_is_deleted_while_it_opens_leaves_its_neighbour_on_Home()
    {
        StartPastHint();
        MakeModel("Second");

        // Only a model of an older format takes more than a frame.
        App.Editor.Context.ActiveModel.Header.SpecificFormatVersion = 1;
        Main.SaveState(skipThumbnails: true);
        App.Click("Characters");
        App.Click("Character");
        // Clicked through Host so that the load is still running at the next line, where the test
        // depends on it.
        Host.Click(App.FindAll("Model")[1]);
        Assert.True(App.Model.IsLoadingEditor);
        Host.Click(App.Find("Delete"));
        App.Settle();
        // The load has ended behind the dialog. It must not switch to Home or close the question.
        Assert.Equal((Mode.ModelSelection, Overlay.DeleteModelConfirmation), (Main.Mode, Main.ActiveOverlay));

        App.Click("DeleteModelConfirmation/Confirm");
        App.Click("Back");
        App.Click("Back");
        // The deleted model was the selected one, so Home has to load its neighbour instead of
        // keeping the deleted model in the editor.
        Assert.True(Main is { ModeIsHome: true, IsSelectedModelLoaded: true, SelectedCharacter.SelectedModel.Name: "Hinata" });
    }

    [Fact]
    public void A_deleted_outfit_goes_from_the_portrait_at_once_and_Home_takes_a_new_one()
    {
        StartPastHint();
        Main.AddModelToCurrentCharacter();
        App.Settle();
        App.Editor.Context.SetHairSetColor(new Color(0.9f, 0.1f, 0.2f), new Color(0.5f, 0, 0.1f), Color.White);
        App.Settle();
        Main.SelectedCharacter!.SaveModelAsNewModel("Red");
        App.Settle();
        // The new outfit has red hair, so no blue may be left in the portrait before the deletion.
        Assert.Equal(0, BlueHair(), 0.01);

        App.Click("Characters");
        App.Click("Character");
        Delete(Overlay.DeleteModelConfirmation);
        App.Click("Back");
        App.Keep("portrait-after-deletion");
        // Measured before Home is open again, so this is the picture that replaces the deleted
        // outfit's portrait at once.
        var standIn = BlueHair();

        App.Click("Back");
        Assert.Equal(600, Main.SelectedCharacter.Thumbnail!.Height);
        var portrait = BlueHair();
        Assert.InRange(portrait, 0.05, 1);
        Assert.Equal(portrait, standIn, 0.01);
        App.Restart();
        Assert.Equal(portrait, BlueHair());

        // The share of the portrait, which also tells how near the face is.
        double BlueHair()
        {
            var picture = Main.SelectedCharacter!.Thumbnail!.ReadBack();
            Assert.Equal(picture.Width, picture.Height);
            // A pixel counts if its red is below 90 and its blue more than 20 above the red: red
            // 40 with blue 70 counts, red 80 with blue 95 does not.
            return picture.Pixels.Count(pixel => pixel.R < 90 && pixel.B > pixel.R + 20) / (double)picture.Pixels.Length;
        }
    }

    [Fact]
    public void The_keys_alone_choose_a_character_and_delete_it()
    {
        StartPastHint();
        App.MakeCharacter("Ren");
        App.MakeCharacter("Aoi");
        App.Click("Characters");
        // Aoi is selected at first. Left moves the selection to Ren before Enter opens the
        // question, which is why Ren is the one missing below.
        foreach (var key in new[] { Key.Tab, Key.Tab, Key.Left, Key.Tab, Key.Enter })
            Press(key);

        Press(Key.Tab, KeyModifiers.Shift);
        Press(Key.Enter);
        Assert.Equal(["Hinata", "Aoi"], Main.Characters.Select(character => character.Name));

        void Press(Key key, KeyModifiers modifiers = KeyModifiers.None)
        {
            Host.Press(key, modifiers);
            App.Settle();
        }
    }

    [Fact]
    public void Each_character_keeps_its_own_selected_model()
    {
        StartPastHint();
        MakeModel("Second");
        App.MakeCharacter("Ren");
        Resize(1280, 720);
        App.Click("Characters");

        // The character to open is not the selected one in any round, so the first click brings it
        // to the middle and the second opens its models. Returning to the first character shows
        // that its index was not overwritten by the other's.
        foreach (var (character, model, name) in new[] { (0, 1, "Second"), (1, 0, "Ren"), (0, 1, "Second") })
        {
            App.Click(App.FindAll("Character")[character]);
            App.Click(App.FindAll("Character")[character]);
            AssertMiddle("Model", model, name);
            App.Click("Back");
        }
    }

    [Fact]
    public void While_a_model_is_being_made_its_list_takes_neither_clicks_nor_keys()
    {
        StartPastHint();
        App.Click("Characters");
        App.Click("Character");
        // Set by hand to hold the app in a state that would otherwise pass quickly.
        Main.IsLoadingNewModel = true;

        foreach (var name in new[] { "Back", "Rename", "Add", "Model" })
        {
            Host.Click(App.Find(name));
            Host.Press(Key.Tab);
            Host.Press(Key.Enter);
        }

        Assert.Equal((Mode.ModelSelection, Overlay.None), (Main.Mode, Main.ActiveOverlay));
        Main.IsLoadingNewModel = false;
        // The same button works once the flag is cleared, so the flag was what held the clicks
        // back.
        App.Click("Add");
        Assert.Equal(Mode.ClothingEdition, Main.Mode);
    }

    [Fact]
    public void A_model_whose_file_is_gone_is_refused_with_a_toast_and_its_list_stays_usable()
    {
        StartPastHint();
        App.Click("Characters");
        App.Click("Character");
        // Deleted while the app runs, so the list still shows a model that can't be read.
        File.Delete(App.Model.persistency.GetKelvoFileFullPathForId(Main.SelectedCharacter!.SelectedModel!.Id)!);

        App.Click("Model");
        Host.StepUntil(() => Main.Toast.Message == "Failed to load model");
        App.Click("Add");
        Assert.Equal(("Failed to create model data", Mode.ModelSelection), (Main.Toast.Message, Main.Mode));
        // Opening the model and adding a new one each report one error, and the list can still be
        // left.
        Assert.Equal(2, App.TakeErrors().Count);
        App.Click("Back");
        Assert.Equal(Mode.CharacterSelection, Main.Mode);
    }

    [Theory]
    [InlineData(CharacterType.Male, "Female")]
    [InlineData(CharacterType.Female, "Male")]
    public void The_first_click_on_a_type_decides(CharacterType type, string other)
    {
        App.SignIn();
        Assert.True(App.Find("Male").WorldArea.Max.X < App.Find("Female").WorldArea.Min.X);
        // The place is read before the first click, since the button may be gone or moving when
        // the second one comes.
        var second = App.Find(other).WorldArea.Center;

        // No settling between the two clicks, so the second arrives while the first is still
        // taking effect.
        Host.Click(App.Find(type.ToString()));
        Host.Click(second);
        App.Settle();

        Assert.Equal((Mode.ModelPresetsSelection, type), (Main.Mode, App.Model.modelEditor!.Type));
        Main.PopMode();
        Assert.Equal(Mode.CharacterTypeSelection, Main.Mode);
    }

    [Fact]
    public void A_tile_darkens_under_the_pointer()
    {
        App.SignIn();
        var point = App.Find("Male").WorldArea.Min + new Vector2(15);
        var before = Host.Draw()[(int)point.X, (int)point.Y];

        Host.Do(new MouseMoved(point));
        App.Settle();

        // The same pixel is compared before and after. A tile that gets lighter gives a negative
        // difference and fails, as does one that turns nearly black.
        Assert.InRange(before.R - Host.Draw()[(int)point.X, (int)point.Y].R, 8, 40);
    }

    /// <summary>
    /// The dialog's element has the name of its enum value, such as
    /// DeleteModelConfirmation/Confirm, so renaming a value of Overlay breaks this path.
    /// </summary>
    private void Delete(Overlay question)
    {
        App.Click("Delete");
        App.Click($"{question}/Confirm");
    }

    private void Rename(Overlay dialog, string name)
    {
        App.Click("Rename");
        App.Click($"{dialog}/Field");
        // Selects the old name, so that typing replaces it instead of adding to it.
        Host.Press(Key.A, KeyModifiers.Control);
        Host.Type(name);
        App.Click($"{dialog}/Confirm");
    }

    private void AssertMiddle(string tiles, int index, string name)
    {
        // Gives the sliding tiles time to come to rest; the centre is checked to within one unit.
        Host.Step(120);
        // Any text other than Model is checked against the index of the selected character.
        var selected = tiles == "Model" ? Main.SelectedCharacter!.SelectedModelIndex : Main.SelectedCharacterIndex;
        Assert.Equal(index, selected);
        var tile = App.FindAll(tiles)[index];
        Assert.Equal(Screen.Size.X / 2, tile.WorldArea.Center.X, tolerance: 1f);
        // Single also requires that the tile has exactly one picture, and the picture must have
        // been loaded.
        Assert.NotNull(tile.Owner.GetComponentsInTree<TextureGraphic>().Single().Texture);
        Assert.Contains(name, App.Texts);
    }
}
