/*
 * Follows a new user from the first start to a saved character on Home, and checks that this
 * character is drawn whole. The first test walks through every step and then restarts on the same
 * data; the second starts at Home and compares the posed model with the camera's view.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class FirstStartTests : ProgramTest
{
    [Fact]
    public void The_first_start_leads_through_sign_in_download_and_editor_to_Home_and_the_next_goes_there_at_once()
    {
        // Set before App is first read, which would start a default program. With no shared
        // downloads the bundles are missing, so the confirmation has to appear.
        App = new RunningProgram(sharesDownloads: false);
        Assert.True(Main is { ModeIsSplash: true, IsLoggingIn: true });
        App.FinishLogin();
        Assert.True(Main is { ModeIsWelcome: true, ActiveBackdrop: false, User: null });

        App.BeginSignIn();
        Host.StepUntil(() => Main.ActiveBundleDownloadConfirmation);
        Assert.True(Main.IsLoggingIn);
        App.FinishLogin();
        Assert.Equal((Mode.CharacterTypeSelection, 1f), (Main.Mode, Main.BundleDownloadProgress.Progress));

        App.BeginCharacter(CharacterType.Male);
        Main.ConfirmEditionsAndReturnToHome(ModelPresetModificationOrigin.ModelPresetsSelector);
        Assert.Equal((Mode.ModelPresetsSelection, Overlay.CharacterNaming), (Main.Mode, Main.ActiveOverlay));
        Main.SaveModelAsNewCharacter("Ren");
        Assert.Equal((Mode.Home, Overlay.None), (Main.Mode, Main.ActiveOverlay));

        App.Stop();
        // Starts on the data that the stopped program left, so user and character must come from
        // what was saved.
        App.Start();
        Host.StepUntil(() => !Main.IsLoggingIn);
        Assert.Equal((Mode.Home, Overlay.None, "Ada"), (Main.Mode, Main.ActiveOverlay, Main.User!.Name));
        Assert.True(Main.Characters is [{ Name: "Ren", Type: CharacterType.Male, Thumbnail: not null }]);
    }

    [Fact]
    public void On_Home_the_character_stands_whole_in_the_window()
    {
        StartAtHome();
        Host.Step(300);
        var picture = App.Keep("home-character");

        var camera = App.Model.previewCameraController.Camera!;
        var seen = Main.ModelOrigin!.GetComponentsInTree<SkinnedRenderer>()
            .SelectMany(renderer => renderer.PosedVertices()).Select(point => camera.WorldToViewport(point).Y).ToList();
        // Viewport heights run from 0 at the bottom to 1 at the top: the feet lie 2 to 20 percent
        // up, the crown 75 to 98.
        Assert.InRange(seen.Min(), 0.02f, 0.2f);
        Assert.InRange(seen.Max(), 0.75f, 0.98f);
        // The vertices would fit even if nothing were drawn, so the centre must also differ from
        // the left edge.
        Assert.NotEqual(picture[0, picture.Height / 2], picture[picture.Width / 2, picture.Height / 2]);
    }
}
