/*
 * Clicks and drags on the Home screen and checks where they lead: to another mode, an overlay, a
 * turn of the camera or a reaction of the character. The hint that covers Home at first decides
 * how a test begins. Tests of what lies beneath it use StartPastHint, while those of the hint
 * itself use StartAtHome and see it hide, return or end.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class HomeTests : ScreenTest
{
    [Fact]
    public void Each_button_leads_where_it_should()
    {
        StartPastHint();
        (string Button, Mode Mode, Overlay Overlay)[] ways =
        [
            ("OpenDrawer", Mode.Home, Overlay.Drawer),
            ("Home/Share", Mode.Home, Overlay.Share),
            ("News", Mode.Announcement, Overlay.None),
            ("Characters", Mode.CharacterSelection, Overlay.None),
            ("ModelEditor", Mode.ModelPresetsSelection, Overlay.None),
        ];

        // The button's name is put on both sides of the comparison only so that a failure tells
        // which button went wrong. Escape has to bring Home back before the next click.
        foreach (var way in ways)
        {
            App.Click(way.Button);
            Assert.Equal(way, (way.Button, Main.Mode, Main.ActiveOverlay));
            Main.Escape();
            App.Settle();
        }

        App.Restart();
        App.Click("ClothingEditor");
        Assert.Equal((Mode.ClothingEdition, true), (Main.Mode, App.Model.modelEditor!.IsActive));
    }

    [Fact]
    public void A_drag_turns_the_camera_unless_it_starts_on_the_hint_or_a_button()
    {
        StartAtHome();
        // The camera's own movement would change the azimuth too and pass for a turn, so it must
        // end first.
        Host.StepUntil(() => !App.Model.previewCameraController.IsAnimating);
        Assert.False(DragTurns(Screen.Size / 2));
        // The same drag from the middle is tried with the hint there and again with it gone, so
        // only the hint can explain the difference.
        Main.HomeStudioActionButtonTutorial.CompleteTutorial();
        Assert.False(DragTurns(App.Find("Characters").WorldArea.Center));
        Assert.True(DragTurns(Screen.Size / 2));

        bool DragTurns(Vector2 from)
        {
            var camera = App.Model.previewCameraController;
            var before = camera.CurrentAzimuth;
            Host.Drag(from, from + new Vector2(80, 0));
            return camera.CurrentAzimuth != before;
        }
    }

    [Fact]
    public void A_click_beside_the_buttons_makes_the_character_react()
    {
        StartPastHint();
        var animator = Main.ModelOrigin!.GetComponentInTree<Animator>()!;
        // Waiting for the resting state makes sure that a state seen later is the answer to the
        // click.
        Host.StepUntil(() => animator.GetState().Name == "Home");

        Host.Click(Screen.Size / 2);
        Host.Step(40);

        Assert.StartsWith("HomeTap", animator.GetState().Name);
    }

    [Fact]
    public void The_hint_lies_on_the_studio_button_and_two_clicks_there_ask_for_the_stages_once()
    {
        StartAtHome();
        var requests = 0;
        // The stalled answer keeps the loading under way during the clicks that follow.
        App.Services.Faults.Stall(RunningProgram.AddressTablePath);
        // A change to true and one to false count alike, so the expected 1 means that loading
        // began once and has not ended.
        Main.Studio.PropertyChanged += (_, change) => requests += change.PropertyName == "IsLoadingWorlds" ? 1 : 0;
        var button = App.Find("Studio");
        Assert.Equal(button.WorldArea, App.Find("HintedStudio").WorldArea);

        Host.Click(button);
        Host.Step();
        Host.Click(button);
        // The mode stays Home after this click, as the program is still loading and must not leave
        // the screen.
        Host.Click(App.Find("Characters"));

        Assert.Equal((1, Mode.Home, false, true), (requests, Main.Mode, IsShown("Hint"), IsShown("Loading")));
    }

    [Fact]
    public void An_overlay_only_puts_the_hint_off_and_a_click_ends_it_for_that_account_alone()
    {
        StartAtHome();
        Main.ActiveOverlay = Overlay.Drawer;
        Assert.False(IsShown("Hint"));
        // The hint was hidden by the drawer but never clicked, so it has to be back after a
        // restart.
        App.Restart();
        App.Click(Assert.Single(App.FindAll("Bubble")));
        Assert.Equal((false, Mode.Home), (IsShown("Hint"), Main.Mode));

        App.Restart();
        Assert.False(IsShown("Hint"));
        // Bo has not clicked the hint, so it must show for him although the account before him has
        // ended it.
        App.SignIn("Bo");
        App.MakeCharacter();
        Main.Escape();
        Assert.Equal((true, Mode.Home), (IsShown("Hint"), Main.Mode));
    }
}
