/*
 * Uses the settings pages by their visible texts and checks what follows: a stored quality, opened
 * web addresses, a question before logout, a copied version. Open pushes a page directly and lets
 * it settle, so the tests need not click their way to it. What the program hands to the system is
 * read back from App.Device and Clipboard.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class SettingsTests : ScreenTest
{
    [Fact]
    public void A_picked_quality_is_checked_named_in_the_settings_and_kept()
    {
        StartPastHint();
        Open(Mode.Settings);

        // The names are those of the language that this process used first.
        var names = Main.Quality.Presets.Select(preset => preset.Name).ToList();
        App.ClickText(names[1]);
        AssertChecked(1);

        App.ClickText(names[3]);
        AssertChecked(3);
        App.Click("Back");
        Assert.Equal(Mode.Settings, Main.Mode);
        Assert.Contains(names[3], App.Texts);

        // Only a choice that was saved can still be checked after the restart.
        App.Restart();
        Open(Mode.Quality);
        AssertChecked(3);

        // Assert.Single also proves that the former row has lost its check. The row is the
        // preset's index, the same as in the list of names.
        void AssertChecked(int row) =>
            Assert.True(Assert.Single(App.FindAll("Check")).Owner.IsWithin(App.FindAll("Preset")[row].Owner));
    }

    [Fact]
    public void The_rows_open_their_pages_and_Logout_only_asks()
    {
        App.SignIn();
        Open(Mode.About);
        foreach (var row in new[] { "Terms of Service", "Privacy Policy", "Guidelines", "Model Terms of Use" })
            App.ClickText(row);
        App.ClickText("Copyright notation");
        Assert.Equal(Mode.Licenses, Main.Mode);
        Open(Mode.Settings);
        App.ClickText("Account Settings");
        Host.StepUntil(() => App.Device.OpenedAddresses.Count == 5);

        Assert.Equal(
            ["/terms", "/privacy", "/mobile/guidelines", "/help/model-terms", "/settings"],
            App.Device.OpenedAddresses.Select(address => new Uri(address).AbsolutePath));
        App.Click("Logout");
        Assert.Equal((Overlay.LogoutConfirmation, "Ada"), (Main.ActiveOverlay, Main.User?.Name));
    }

    [Theory]
    [InlineData(0.9f, false)]
    [InlineData(1.1f, true)]
    public void The_version_is_copied_by_holding_it_for_a_second(float seconds, bool isCopied)
    {
        App.FinishLogin();
        Open(Mode.About);
        // Emptied first, so that text left from before cannot look like a copy in the case where
        // none is expected.
        Clipboard.Text = "";
        var point = App.Find("Version").WorldArea.Center;

        Host.MouseDown(point);
        // Ten steps share the time: 0.09 seconds each stay below the second in total, 0.11 each
        // pass it.
        Host.Step(10, seconds / 10);
        Host.MouseUp(point);

        Assert.Equal(isCopied ? (Main.Version, "Version info was copied.") : ("", ""), (Clipboard.Text, Main.Toast.Message));
        Assert.Contains(Main.Version, App.Texts);
    }

    private void Open(Mode mode)
    {
        Main.PushMode(mode);
        App.Settle();
    }
}
