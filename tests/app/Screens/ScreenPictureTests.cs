/*
 * Walks through the program's screens in two languages and three window shapes, keeps a picture of
 * each, and checks that the buttons can be reached. One long test signs in, makes characters and
 * news, and calls Look at each stop. Look resizes the window, keeps the picture and hands over to
 * AssertButtonsFit, which examines only the page now showing.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class ScreenPictureTests : ScreenTest
{
    private static readonly (string Name, int Width, int Height)[] Shapes =
        [("tall", 432, 768), ("square", 768, 768), ("wide", 1280, 720)];

    [Theory]
    [InlineData("en")]
    [InlineData("ja")]
    public void In_a_window_of_any_shape_every_screen_has_its_buttons_inside_and_large_enough(string language)
    {
        App = new(language);
        App.FinishLogin();
        // The showcase gets its camera some time after the login screen, and a picture taken
        // earlier would lack it.
        Host.StepUntil(() => App.Model.welcome.welcomeShowcaseManager.PreviewCameraController?.Camera is { Enabled: true });
        Look("welcome");
        App.SignIn();
        Look("types");
        App.MakeCharacter("Ren", CharacterType.Male);
        App.MakeCharacter();
        // The long names here and in the news below are there to strain the layout where space is
        // narrowest.
        MakeModel("A name for a model that is far too long to fit on one line of a tall window");
        Look("hint");
        App.Click("Hint");
        ReceiveNews("Kelvo is here", "A title that is so long that it needs a second line in a window that is tall");
        Look("home");
        Main.ActiveOverlay = Overlay.Share;
        Look("share");
        Main.ActiveOverlay = Overlay.None;
        foreach (var mode in new[]
        {
            Mode.CharacterSelection, Mode.ModelSelection, Mode.Announcement, Mode.Settings, Mode.Quality, Mode.About,
            Mode.Licenses, Mode.ShareVRMUpload, Mode.Accounts, Mode.Splash,
        })
        {
            // The modes are pushed one upon another without going back, so their order is also the
            // path through the program.
            Main.PushMode(mode);
            Look(mode.ToString());
        }

        void Look(string screen)
        {
            foreach (var (shape, width, height) in Shapes)
            {
                Resize(width, height);
                App.Keep($"screens/{screen}-{language}-{shape}");
                AssertButtonsFit($"{screen}, {shape}");
            }
        }
    }

    /// <summary>Only the tiles of a carousel may leave the window.</summary>
    private void AssertButtonsFit(string where)
    {
        // The share overlay lies over a mode's page, so while it is open its own buttons are the
        // ones to check.
        var page = App.Find(Main.ActiveShare ? "ShareTransform" : $"Screens/{Main.Mode}");
        var buttons = page.Owner.GetComponentsInTree<ButtonControl>()
            .Where(button => button.IsActiveAndEnabled && button.Name is not ("Character" or "Model"));
        Assert.All(buttons, button =>
        {
            var area = button.Rect.WorldArea;
            // Less than one unit of overhang is let through for rounding: an edge at -0.5 passes,
            // one at -1 fails.
            var isInside = area.Min is { X: > -1, Y: > -1 } && Screen.Size - area.Max is { X: > -1, Y: > -1 };
            Assert.True(isInside, $"{button.Name} leaves the window on {where}.");
            Assert.True(button.Rect.Size is { X: >= 18, Y: >= 18 }, $"{button.Name} is {button.Rect.Size} on {where}.");
        });
    }
}
