/*
 * Tests the editor's colour lists, for hair, eyes and skin, together with the undo history and the
 * colours that the model really wears. Actions go through the view models, and results are read
 * back from the model's parameters, so a highlight and the worn colour can be compared. Pick
 * stands in for the picker screen: it adds a swatch, writes a run of colours to it and returns it.
 * The caller then leaves by PopMode to keep the colour, or calls CancelColor to take it back.
 */
using Kelvo.Main;
using Kelvo.Main.ModelEditor;
using Kelvo.Main.ModelEditor.ColorCollection;
using Kelvo.Main.ModelEditor.ColorItem;
using Kelvo.Main.ModelEditor.EyeColorSet;

namespace Kelvo.Tests;

public sealed class ColorViewModelTests : EditorViewModelTest
{
    private static readonly Color Teal = new(0, 0.5f, 0.5f), Lime = new(0.5f, 1, 0);

    private ColorCollectionViewModel Palette => Editor.ColorCollection;

    private EyeColorSetCollectionViewModel Eyes => Editor.EyeColorSetCollection;

    /// <summary>
    /// Reads the worn colour through a new target at each use, independent of which swatch claims
    /// to be selected.
    /// </summary>
    private Color Hair => new FrontHairColorSettingTarget(Context).GetColor();

    private (Color Left, Color Right) Irises => (Iris("Left"), Iris("Right"));

    [Theory]
    [InlineData("#E8443F", "#CE514D", "#C23935")]
    [InlineData("#6E5B4D", "#554B44", "#483B32")]
    [InlineData("#000000", "#000000", "#000000")]
    public void Shade_and_rim_are_darker_colours_of_the_same_hue(string code, string shade, string rim)
    {
        var color = PresetColors.StringToColor(code);

        Assert.True(SwatchColors.ColorEquals(PresetColors.StringToColor(shade), HairColorSettingTarget.GetShadeColor(color)));
        Assert.True(SwatchColors.ColorEquals(PresetColors.StringToColor(rim), SwatchColors.RimOf(color)));
    }

    [Fact]
    public void The_palette_follows_the_history_and_a_cancelled_picker_takes_back_only_its_own_colours()
    {
        Open();
        Select("HairSet");
        var red = Swatches(Palette.PresetColorItems)[2];
        red.Select();
        Assert.Equal(red.Color, Hair);

        Pick(Palette, red.Color, Teal);
        Main.PopMode();
        var teal = Palette.SelectedColor!;
        // The empty run cancels before anything was picked. The other first writes Teal, which is
        // already worn, and then Lime. Both must end at Teal with the earlier swatch highlighted.
        foreach (var run in new Color[][] { [], [Teal, Lime] })
        {
            Pick(Palette, run).CancelColor(() => { }, Log.Exception);
            Main.PopMode();
            Assert.Equal((Teal, true), (Hair, teal.IsSelected));
        }

        // Deleting the swatch does not take its colour out of the history. Undo goes back to red,
        // and after Redo a selected Teal swatch has to stand at the front again.
        teal.Delete();
        Host.Await(Editor.Undo);
        Assert.True(red.IsSelected);
        Host.Await(Editor.Redo);
        Assert.Equal((Teal, true), (Swatches(Palette.ColorItems)[0].Color, Swatches(Palette.ColorItems)[0].IsSelected));
        Assert.Equal(
            Swatches(Palette.CustomColorItems).Select(swatch => swatch.Color),
            App.Model.colorCollection.ToPersistencyState().CustomColorItems.Select(item => item.Color));
        // A preset was not added by the picker, so cancelling it fails. The failure comes through
        // the error callback, which Host.Await is given here as its result.
        Assert.IsType<IndexOutOfRangeException>(Host.Await<Exception>((done, _) => red.CancelColor(() => { }, done)));
    }

    [Fact]
    public void Eyes_are_coloured_singly_or_together_and_an_undo_only_moves_the_highlight()
    {
        Open();
        var odd = Eyes.ColorSetItems.OfType<EyeColorSetItemViewModel>().Last();
        var green = Swatches(Eyes.PresetColorItems)[5];
        var before = Eyes.SelectedColorSet!;
        odd.IsSelected = true;
        Assert.Equal((PresetColors.StringToColor("#DF918D"), PresetColors.StringToColor("#7A3980")), Irises);

        Host.Await(Editor.Undo);
        // Undo highlights the earlier set again and leaves the odd one in the list, unselected.
        Assert.Equal((true, false, false, true), (before.IsSelected, odd.IsSelected, Editor.CanUndo, Editor.CanRedo));

        odd.IsSelected = true;
        Eyes.AddColorSet();
        Assert.Equal(Mode.EyeColorSetCollectionConfiguration, Main.Mode);
        // With bulk edit off only the left iris takes the colour, and the right keeps that of the
        // set from which the new one started.
        green.Select();
        Assert.Equal((green.Color, odd.RightEyeColor), Irises);

        Eyes.IsBulkEditEnabled = true;
        // In bulk mode both irises turn green and then Lime. Cancelling must give each its own
        // former colour, not the same one to both.
        var picked = Pick(Eyes, green.Color, Lime);
        Assert.Equal((Lime, Lime), Irises);
        Host.Await(picked.CancelColor);
        Assert.Equal((green.Color, odd.RightEyeColor), Irises);
        Assert.Equal(Irises, (Eyes.SelectedColorSet!.LeftEyeColor, Eyes.SelectedColorSet.RightEyeColor));

        var stored = App.Model.eyeColorSetCollection.ToPersistencyState();
        // The cancelled swatch must not be stored, while the new colour set has to survive being
        // saved and loaded.
        Assert.Empty(stored.CustomColorItems);
        Assert.Equal(
            green.Color, EyeColorSetCollectionModel.CreateWithPersistencyState(stored).customColorSetItems[0].leftEyeColor);

        // Setting the property changes the set alone, and the model follows when UpdateColors is
        // called.
        Eyes.SelectedColorSet.LeftEyeColor = Teal;
        Assert.Equal(green.Color, Irises.Left);
        Eyes.SelectedColorSet.UpdateColors();
        Assert.Equal(Teal, Irises.Left);
    }

    [Fact]
    public void A_skin_is_one_edit_and_an_unknown_one_adds_nothing()
    {
        Open();
        var skins = Editor.SkinColorSetCollection.ColorSetItems;
        skins[12].IsSelected = true;
        // Closes the first choice as a step of its own, so the Undo below returns to skin 12 and
        // not to the start.
        Context.FlushPendingHistory();
        skins[17].IsSelected = true;
        Assert.Equal(
            PresetColors.StringToColor("#418F7F"), Context.GetColorParameter(Worn("Level0.Skin")!, "Level0Skin_ShadowColor"));

        Host.Await(Editor.Undo);
        // Lime belongs to no skin in the list. The count must stay at 21 and the highlight on skin
        // 12.
        Context.SetColorParameter(Worn("Level0.Skin")!, [new("Level0Skin_MainColor", Lime)]);

        Assert.Equal((21, skins[12]), (skins.Count, Assert.Single(skins, skin => skin.IsSelected)));
    }

    /// <summary>
    /// Leaves out list entries of other kinds, so an index counts colours alone.
    /// </summary>
    private static List<ColorItemViewModel> Swatches(IEnumerable<IColorItemViewModel> items) =>
        [.. items.OfType<ColorItemViewModel>()];

    /// <summary>Opens the picker on a new swatch, and writes as the picker does.</summary>
    private ColorItemViewModel Pick(SwatchListViewModel list, params Color[] run)
    {
        list.AddColor();
        Assert.Equal(Mode.ColorPicker, Main.Mode);
        foreach (var color in run)
            Editor.ColorItem!.Color = color;

        return Editor.ColorItem!;
    }

    private Color Iris(string side) => Context.GetColorParameter(Worn("Level3.Iris")!, $"Level2Iris_{side}OverlayColor");
}
