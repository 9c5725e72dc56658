/*
 * Checks settings rows by clicking them and then reading the row, the bound model and the elements
 * found by name. ShowBound ties a row's flag to Model.IsChecked before the row is shown, so a test
 * can see whether a change starts in the row or in the model.
 */
using Kelvo.Main.View;

namespace Kelvo.Tests;

public sealed class SettingsRowTests : PageTest
{
    [Fact]
    public void A_click_flips_the_row_with_the_check_mark_and_writes_its_flag()
    {
        var row = ShowBound(new SettingsToggleTransform());

        foreach (var expected in new[] { true, false })
        {
            Click(row);
            Assert.Equal((expected, expected, expected), (row.IsOn, Model.IsChecked, Named(row, "Check").IsActive));
        }
    }

    [Fact]
    public void The_switch_moves_only_with_its_flag()
    {
        var clicks = 0;
        var row = ShowBound(new SettingsSlideToggleTransform { OnClick = { () => clicks++ } });

        // The click reaches OnClick but leaves both the flag and the On element as they were. The
        // element follows once the model itself changes.
        Click(row);
        Assert.Equal((1, false, false), (clicks, Model.IsChecked, Named(row, "On").IsActive));
        Model.IsChecked = true;
        Assert.True(Named(row, "On").IsActive);
    }

    [Fact]
    public void A_long_label_is_cut_short_of_the_value()
    {
        // Eighty letters overrun the row, so the label has to give way while the value stays
        // whole.
        var row = Show(new SettingsButtonTransform { X = Fill(), Label = new string('m', 80), Value = "Highest" });

        Assert.EndsWith("…", TextsOf(row)[0]);
        Assert.Equal("Highest", TextsOf(row)[1]);
    }

    [Fact]
    public void The_cancel_row_tells_of_a_click()
    {
        var clicks = 0;
        Click(Show(new SettingsActionSheetCancelButtonTransform { Label = "Cancel", OnClick = { () => clicks++ } }));
        Assert.Equal(1, clicks);
    }

    private T ShowBound<T>(T row) where T : SettingsFlagRowTransform
    {
        row[SettingsFlagRowTransform.IsOnProperty] = Bind<SampleModel>(model => model.IsChecked);
        return Show(row);
    }
}
