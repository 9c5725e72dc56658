/*
 * Walks one running program through the screens of the editor in one language, first for a new
 * character's body and then for its clothes, and has ScreenWalk look at each under a name of its
 * own. The order matters, since each click starts from the screen that the last one left, and the
 * verdict on all looks is asked for once at the end.
 */
using Kelvo.Main;

namespace Kelvo.Tests;

/// <summary>All screens of the editor.</summary>
public sealed class EditorWalkTests : ProgramTest
{
    [Theory]
    [InlineData("en")]
    [InlineData("ja")]
    public void Every_screen_of_the_editor_can_be_read_and_used_in_every_window(string language)
    {
        StartAtHome(language);
        App.ClearHome();
        var walk = new ScreenWalk(App, language);
        App.BeginCharacter();
        walk.Look("editor");
        foreach (var tab in (string[])["Face", "Hair", "Body"])
        {
            App.Click(tab);
            walk.Look($"editor-{tab}");
        }

        App.Click("Face");
        App.Click(App.CategoryCell("EyeballSet"));
        walk.Look("editor-irises");
        App.Click("ConfigurationOptionCellTransform");
        walk.Look("editor-sliders");
        App.Click("Cancel");
        App.Click("EyeColorSetAddItemCellTransform");
        walk.Look("editor-eye-colors");
        App.Click("ColorAddItemCellTransform");
        walk.Look("editor-color-picker");
        App.Click("Confirm");
        App.Click("EditColors");
        walk.Look("editor-own-colors");
        App.Click("Confirm");
        // Putting on a preset that isn't worn makes a real edit, without which Cancel would have
        // nothing to ask about.
        App.Click(App.Reveal(App.Presets.First(preset => !preset.Option.IsSelected).Cell));
        App.Click("Cancel");
        walk.Look("editor-discard", $"Dialogs/{Overlay.ModelEditionsCancellation}");
        // Closes the question without answering it, so the edit stays open and the request to
        // close the window must be refused.
        Main.ActiveOverlay = Overlay.None;
        Assert.False(Main.DeviceSheets.MayClose());
        App.Settle();
        walk.Look("sheet-close");
        Host.Press(Engine.Hosting.Key.Escape);
        App.Settle();
        Main.SaveModelAsNewCharacter("Mio");
        App.Settle();
        Main.EditSelectedClothing();
        App.Settle();
        walk.Look("editor-clothes");
        foreach (var index in Enumerable.Range(1, 3))
        {
            App.Click(App.Reveal(App.Categories[index].Cell));
            walk.Look($"editor-clothes-{index}");
        }

        walk.AssertNoFaults();
    }
}
