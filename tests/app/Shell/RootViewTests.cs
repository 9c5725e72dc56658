/*
 * Drives the whole program and checks what its root view shows: the screens, the drawer, the toast
 * and banner, and the sky with the shadow. Each test reaches its first screen by signing in or
 * through StartAtHome, changes the state through Main or by clicks, and then looks the result up
 * by path in App. App.Settle lets movements end before a resting position is read, and leaving it
 * out is how a test catches a page while it still moves.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class RootViewTests : ProgramTest
{
    /// <summary>
    /// Looks at the direct children of the owner of Screens, so a screen that stays active behind
    /// the current one appears as a second name and breaks the comparison.
    /// </summary>
    private string[] ShownScreens =>
        [.. App.Find("Screens").Owner.Children.Where(screen => screen.IsActive).Select(screen => screen.Name)];

    [Fact]
    public void One_screen_shows_at_a_time_and_is_the_same_when_one_comes_back()
    {
        Assert.Equal(["Splash"], ShownScreens);
        Assert.Null(App.TryFind("Drawer"));

        App.SignIn();
        App.MakeCharacter();
        // Kept from before the tour through the other modes, so that Assert.Same can tell a Home
        // that was only hidden from one that was built anew.
        var share = App.Find("Home/Share");
        foreach (var mode in (Mode[])[Mode.Settings, Mode.Quality, Mode.About, Mode.Announcement, Mode.CharacterSelection])
        {
            Main.PushMode(mode);
            Assert.Equal([$"{mode}"], ShownScreens);
        }

        Main.ReturnToHome();
        Assert.Equal(["Home"], ShownScreens);
        Assert.Same(share, App.Find("Home/Share"));
    }

    [Fact]
    public void A_page_comes_in_from_the_right_and_going_back_from_the_left()
    {
        StartAtHome();
        Main.PushMode(Mode.Settings);
        // Read before App.Settle, while the page is still on its way; after settling its X must be
        // 0.
        Assert.True(Shift("SettingsTransform") > 0);

        App.Settle();
        Assert.Equal(0, Shift("SettingsTransform"));

        Main.PopMode();
        Assert.True(Shift("HomeTransform") < 0);

        float Shift(string page) => App.Find(page).WorldArea.X;
    }

    [Fact]
    public void The_drawer_is_narrow_in_a_wide_window_and_leads_to_the_settings_and_back()
    {
        StartAtHome();
        Host.Resize(1400, 800);
        Main.HomeStudioActionButtonTutorial.CompleteTutorial();
        App.Settle();
        App.Click("OpenDrawer");
        App.Keep("shell/drawer");
        Assert.Contains("Ada", App.Texts);
        Assert.Equal(0, App.Find("Drawer").WorldArea.X);
        Assert.InRange(App.Find("Drawer").WorldArea.Width, 200, 350);
        Assert.True(App.Find("Drawer/Help").WorldArea.Y > 400);

        App.Click("Drawer/Settings");
        Assert.Equal((Mode.Settings, Overlay.None, null), (Main.Mode, Main.ActiveOverlay, App.TryFind("Drawer")));

        Host.Press(Key.Escape);
        App.Settle();
        // This click needs Home on view, so it also proves that Escape led back from the settings.
        App.Click("Home/Share");
        App.Click("ShareTransform/Close");
        Assert.Equal((Mode.Home, Overlay.None, null), (Main.Mode, Main.ActiveOverlay, App.TryFind("ShareTransform")));
    }

    [Fact]
    public void A_toast_replaces_the_one_before_lets_clicks_through_and_leaves_while_the_banner_stays()
    {
        App.FinishLogin();
        Main.VRMUploadingMessage.Show();
        Main.Toast.ShowWarningAndForget("First");
        Host.Step(60);
        Main.Toast.ShowAndForget("<b>Second</b>");
        // The dialog is opened while the toast is up, so the click on the toast can close it only
        // by passing through the toast.
        Main.ActiveOverlay = Overlay.LoginFailureMessage;
        App.Settle();
        App.Keep("shell/toast");
        // The toast before was a warning, so its look must not carry over to this plain one.
        Assert.Equal(White, App.FindText("<b>Second</b>").Owner.GetComponent<TextGraphic>()!.Color);

        App.Click("Toast/Foreground");
        Assert.Equal(Overlay.None, Main.ActiveOverlay);

        Host.Step(180);
        Assert.Null(App.TryFind("Toast/Foreground"));
        Assert.NotNull(App.TryFind("UploadBanner/Foreground"));

        Main.VRMUploadingMessage.Hide();
        App.Settle();
        Assert.Null(App.TryFind("UploadBanner/Foreground"));
    }

    [Fact]
    public void The_sky_fills_the_window_and_the_shadow_lies_under_the_feet_but_is_no_part_of_the_character()
    {
        StartAtHome();
        Host.Resize(1000, 700);
        Main.HomeStudioActionButtonTutorial.CompleteTutorial();
        App.Settle();
        var shadow = App.Entry.Owner.GetComponentsInTree<SoftShadow>().Single();
        var shaded = App.Keep("shell/home-wide");
        shadow.Enabled = false;
        // Drawn with no time passing, so that the character does not move on and the difference
        // comes from the shadow alone.
        var plain = Host.Draw(seconds: 0);
        shadow.Enabled = true;
        // Counts the pixels whose green falls by more than 12 with the shadow on: 200 against 180
        // counts, 200 against 190 does not.
        Assert.True(plain.Pixels.Zip(shaded.Pixels).Count(pair => pair.First.G - pair.Second.G > 12) > 500);
        Assert.Empty(Main.ModelOrigin!.GetComponentsInTree<SoftShadow>());

        Main.EditSelectedModel();
        App.Settle();
        var editor = App.Keep("shell/editor-wide");
        // Two points at the left edge and one near the far corner of the 1000 by 700 window;
        // strong blue there means that the sky reaches the edges.
        Assert.All([editor[2, 2], editor[2, 350], editor[997, 697]], pixel => Assert.True(pixel.B > 240, $"{pixel}"));
    }
}
