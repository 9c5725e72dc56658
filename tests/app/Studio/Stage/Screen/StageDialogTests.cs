/*
 * Checks what may lie above what on the stage screen: dialogs, the loading overlay, critical
 * errors and the tutorial. The tests put a scripted stage behind the real screen, open an overlay
 * through the view model, and then click as a user would. Clicks that get past an overlay show up
 * in the scripted stage's Inputs, so an empty list proves that it blocks them.
 */
using StageOverlay = Kelvo.Main.Studio.Overlay;

namespace Kelvo.Tests;

public sealed class StageDialogTests : StageScreenTest
{
    [Theory]
    [InlineData(StageOverlay.Exit, "ExitDialog/Confirm", true)]
    [InlineData(StageOverlay.Exit, "ExitDialog/Cancel", false)]
    [InlineData(StageOverlay.Reconnect, "ReconnectDialog/Confirm", false)]
    [InlineData(StageOverlay.Reconnect, "ReconnectDialog/Close", true)]
    [InlineData(StageOverlay.CriticalError, "ErrorDialog/OK", true)]
    [InlineData(StageOverlay.Share, "ShareDialog/Cancel", false)]
    [InlineData(StageOverlay.UploadKelvoHubComplete, "UploadCompleteDialog/Close", false)]
    public void A_dialog_blocks_the_stage_and_its_answer_leaves_it_or_keeps_it_as_it_was(
        StageOverlay overlay, string answer, bool leaves)
    {
        StartAtHome("ja");
        var stage = EnterWhiteStage();
        // Opens the Emotion drawer, so that there is something a dialog could wrongly close or a
        // new visit could wrongly inherit.
        Click("Pose");
        Stage.Overlay = overlay;
        App.Settle();
        App.Keep($"stage/dialog-{overlay}");
        // Both clicks aim at what lies under the dialog, a button and the bare stage; each would
        // be recorded in Inputs if it came through.
        Click("Jump");
        Host.Click(new Vector2(20, 800));
        Assert.Equal((overlay, 0), (Stage.Overlay, stage.Inputs.Count));

        Click(answer);
        Assert.Equal((StageOverlay.None, leaves), (Stage.Overlay, Main.ModeIsHome));
        // After an answer that leaves, the drawers can only be judged on a new visit, which must
        // start with none open.
        if (leaves)
            EnterWhiteStage();

        Assert.Equal(leaves ? "" : "Emotion", OpenDrawers);
    }

    [Fact]
    public void A_visit_that_ends_without_a_dialog_leaves_no_drawer_open_for_the_next()
    {
        StartAtHome();
        EnterWhiteStage();
        Click("ReplaceModel");
        Stage.Exit(preserveAnimationAndLogo: true, onExitAtNext: null);
        EnterWhiteStage();

        Assert.Equal("", OpenDrawers);
    }

    [Fact]
    public void The_loading_overlay_covers_the_exit_dialog_but_not_a_critical_error()
    {
        StartAtHome();
        // Without the load event the loading overlay stays up. The exit dialog then exists beneath
        // it but cannot be clicked.
        var stage = EnterWhiteStage(loads: false);
        Stage.ConfirmExit();
        App.Settle();
        Assert.False(IsOnTop("ExitDialog/Confirm"));

        stage.RaiseErrors();
        App.Settle();
        App.Keep("stage/error-while-loading");
        Assert.True(IsOnTop("ErrorDialog/OK"));
        Assert.Contains("Message", App.Texts);
    }

    [Theory]
    [InlineData("en", 570, 1020)]
    [InlineData("ja", 1100, 800)]
    public void The_tutorial_shows_each_page_whole_and_then_gives_the_controls_back(string language, int width, int height)
    {
        StartAtHome(language);
        EnterWhiteStage();
        Resize(width, height);
        Stage.StartTutorial();
        Stage.UpdateUIVisibility();
        App.Settle();
        for (var page = 0; page < 6; page++)
        {
            App.Keep($"stage/tutorial-{language}-{page}");
            var message = Stage.Tutorial.CurrentTutorialPage!.Message;
            // The last three characters of the message must be among those drawn, so a page whose
            // end is cut off fails.
            Assert.EndsWith(message[^3..], SeenTextOf(message));
            Assert.False(IsShown("Controls"));
            Click("Next");
        }

        Assert.Equal((false, true, true), (IsShown("TutorialTransform"), IsOnTop("Exit"), IsOnTop("Stick")));
    }
}
