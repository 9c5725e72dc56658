/*
 * Opens the editor on a new character, wears each preset in turn and saves one picture per preset
 * category. The test moves through the face, hair and clothing screens, and KeepCategories selects
 * each category there. Sheet then clicks the tiles one by one, waits for the screen to settle, and
 * has Copy move the tile and the character out of the drawn window. The images are for people to
 * judge, so nothing is asserted about them.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Main.ModelEditor.Category;

namespace Kelvo.Tests;

/// <summary>
/// Puts on every preset that the editor offers, when KELVO_PRESETS asks for it, and keeps a sheet of each category in
/// "app/presets": every tile beside the character that wears its preset.
/// </summary>
public sealed class PresetSheetTests : ProgramTest
{
    private const string ForPeople = "Its sheets are for people: set KELVO_PRESETS.";
    private const int Columns = 4, WornWidth = 420;

    /// <summary>
    /// The value "1" keeps every preset category. Other text is a case-sensitive filter on names
    /// such as Female-HairFront.
    /// </summary>
    private static readonly string? Wanted = Environment.GetEnvironmentVariable("KELVO_PRESETS");

    public static bool AreSomeWanted => !string.IsNullOrEmpty(Wanted);

    [Theory(Skip = ForPeople, SkipUnless = nameof(AreSomeWanted))]
    [InlineData(CharacterType.Female)]
    [InlineData(CharacterType.Male)]
    public void Every_tile_is_kept_beside_its_preset_when_worn(CharacterType type)
    {
        App = RunningProgram.AtHome(type: type);
        App.ClearHome();
        Host.Resize(608, 1080, 2);
        App.BeginCharacter(type);
        App.Click("Face");
        KeepCategories(type);
        App.Click("Hair");
        KeepCategories(type);
        Main.SaveModelAsNewCharacter("Mio");
        App.Settle();
        Main.EditSelectedClothing();
        App.Settle();
        KeepCategories(type);
    }

    private void KeepCategories(CharacterType type)
    {
        for (var i = 0; i < App.Categories.Count; i++)
        {
            // The name is read after the click because it comes from the category that is then
            // selected.
            App.Click(App.Reveal(App.Categories[i].Cell));
            var name = $"{type}-{App.Editor.SelectedCategory!.TransferableGroupType.Split('.')[^1]}";
            if (App.Editor.SelectedCategory is PresetCategoryViewModel && (Wanted is "1" || name.Contains(Wanted!)))
                Gallery.Keep(Sheet(), $"app/presets/{name}");
        }
    }

    private Picture Sheet()
    {
        var model = App.Find($"{Main.Mode}/ModelArea").WorldArea;
        var worn = new Rect(model.Center.X - WornWidth / 2, model.Y, WornWidth, model.Height);
        // Needs at least one preset, and takes the first tile's width for all of them.
        var tileWidth = (int)App.Presets[0].Cell.WorldArea.Width;
        var (width, height) = (tileWidth + WornWidth, (int)worn.Height);
        // Rounds up so that a part-filled row still gets its space: 9 presets give (9 + 3) / 4 = 3
        // rows.
        var rows = (App.Presets.Count + Columns - 1) / Columns;
        var sheet = new Picture(Columns * width, rows * height);
        for (var i = 0; i < App.Presets.Count; i++)
        {
            var (preset, cell) = App.Presets[i];
            App.Click(App.Reveal(cell));

            // The tile would be shaded under the pointer.
            Host.Send(new MouseExited());
            Host.StepUntil(() => preset.Preview is not null);
            App.Settle();
            var window = Host.Draw();
            // Rows are placed from the bottom, so the first preset lands at the top. With 3 rows,
            // preset 5 goes to column 1 at bottom = (3 - 1 - 1) * height.
            var (left, bottom) = (i % Columns * width, (rows - 1 - i / Columns) * height);
            Copy(window, cell.WorldArea, sheet, left, bottom);
            Copy(window, worn, sheet, left + tileWidth, bottom);
        }

        return sheet;
    }

    private static void Copy(Picture window, Rect area, Picture sheet, int left, int bottom)
    {
        // Copies row by row, as only the pixels within one row are handed out as a span. The area
        // must fit into the sheet to the right of left.
        for (var y = 0; y < (int)area.Height; y++)
            window.Row((int)area.Y + y).Slice((int)area.X, (int)area.Width).CopyTo(sheet.Row(bottom + y)[left..]);
    }
}
