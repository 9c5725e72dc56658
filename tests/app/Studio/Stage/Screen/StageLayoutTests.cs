/*
 * Measures where the stage screen puts its parts and whether they can be seen, at several window
 * sizes and on light and dark ground. Places are compared in units through AreaOf, while colours
 * are read from pictures drawn in window pixels. The scripted stage behind the screen shows a
 * plain white background, which makes bars, notices and buttons measurable, and records the input
 * that gets through to it.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Main.Studio.Stage;

namespace Kelvo.Tests;

public sealed class StageLayoutTests : StageScreenTest
{
    private readonly ScriptedStage stage;

    public StageLayoutTests()
    {
        StartAtHome();
        stage = EnterWhiteStage();
    }

    [Theory]
    [InlineData(570, 1020, true)]
    [InlineData(1500, 1020, false)]
    [InlineData(1020, 1020, false)]
    public void The_bars_of_buttons_turn_with_the_window_and_a_drawer_takes_its_room_from_them(int width, int height, bool isTall)
    {
        Resize(width, height);
        // The windows used here have 3 pixels to a unit. 570 by 1020 is 190 by 340 units, so Photo
        // starts at (74, 18) and Pose 21 units further, at (95, 18). A square window is laid out
        // like a wide one.
        var size = new Vector2(width, height) / 3;
        var (photo, pose) = (AreaOf("Photo"), AreaOf("Pose"));
        Assert.Equal(isTall ? new(size.X / 2 - 21, 18) : new Vector2(size.X - 21, size.Y / 2), photo.Min);
        Assert.Equal(isTall ? new(21, 0) : new Vector2(0, -21), pose.Min - photo.Min);

        Click("Photo");
        Assert.Equal(isTall ? new(0, 26.5f) : new Vector2(-26.5f, 0), AreaOf("Pose").Center - AreaOf("Shutter").Center);
        Assert.Equal(new Rect(isTall ? 0 : size.X - 18, 0, 18, 18), AreaOf("Filters"));

        Click("Pose");
        // The open drawer takes 79 units from the controls: of 190 by 340 units, 190 by 261 are
        // left in the tall window.
        Assert.Equal(isTall ? new(0, 79, size.X, size.Y - 79) : new Rect(0, 0, size.X - 79, size.Y), AreaOf("Controls"));
    }

    [Fact]
    public void Each_button_leaves_only_its_own_drawer_open()
    {
        Click("Photo");
        (string Button, string Drawer)[] buttons = [("Pose", "Emotion"), ("Filters", "Photo"), ("ReplaceModel", "ReplaceModels")];
        // Goes through all nine ordered pairs, also each button with itself, so a second click
        // must not close the drawer. The mode is set to photo first, since Filters belongs to it.
        foreach (var (before, after) in buttons.SelectMany(before => buttons.Select(after => (before, after))))
        {
            Click(before.Button);
            Click(after.Button);
            // The first button stands on both sides only to be named when a pair fails.
            Assert.Equal((before, after.Drawer), (before, OpenDrawers));
        }

        Click("Filters");
        Click("CloseCamera");
        Assert.Equal(("", true), (OpenDrawers, Stage.ModeIsNormal));
    }

    [Fact]
    public void The_preview_hides_the_controls_and_a_drawer_that_was_closing_meanwhile_does_not_stick()
    {
        Click("Photo");
        Click("Pose");
        // No settling is asked for here, since the shutter has to hide the controls while the
        // drawer is still on its way out. Once the controls return, it must not be found open.
        Host.Click(App.Find("Stage/EmotionDrawerTransform/DrawerCloserButtonTransform"));
        Click("Shutter");
        Assert.Equal((true, false, false), (IsShown("PhotoPreview"), IsShown("Controls"), IsShown("CloseCamera")));

        Stage.Mode = Kelvo.Main.Studio.Stage.Mode.PhotoNormal;
        App.Settle();
        Assert.Equal("", OpenDrawers);
    }

    [Fact]
    public void Black_bars_cover_what_is_outside_the_photo_and_keep_drags_from_the_camera()
    {
        Resize(960, 540);
        Click("Photo");
        Stage.Photo.ChangeAspectParameter(PhotoViewModel.AspectRatio.Square);
        var picture = App.Keep("stage/bars");
        Host.Drag(new(100, 300), new(400, 300));

        // A square photo in a window of 960 by 540 is 540 wide and leaves (960 - 540) / 2 = 210
        // pixels on each side. The samples lie two pixels to either side of its edges at 210 and
        // 750. The drag above begins at 100, on a bar.
        Assert.Equal([0, 255, 255, 0], ((int[])[208, 212, 748, 752]).Select(x => (int)picture[x, 400].R));
        Assert.Empty(stage.Inputs);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0.04f)]
    public void Every_button_is_seen_and_shows_the_pointer_on_a_white_stage_and_on_a_dark_one(float brightness)
    {
        stage.camera!.BackgroundColor = new Color(brightness, brightness, brightness, 1);
        CheckAll("Exit", "ReplaceModel", "Photo", "Pose", "Stick", "Jump");
        Click("Photo");
        Click("Pose");
        CheckAll("CloseCamera", "Shutter", "Filters", "Poses", "EmotionDrawerTransform/DrawerCloserButtonTransform");

        void CheckAll(params string[] buttons)
        {
            // The pointer waits in the middle of the window, away from the buttons, so that this
            // picture shows them unlit.
            var resting = PointAt(Screen.Size / 2);
            Gallery.Keep(resting, $"app/stage/{(brightness < 1 ? "dark" : "white")}-{Stage.Mode}");
            foreach (var button in buttons)
            {
                var pixels = PixelsOf(button);
                var greys = pixels.Select(pixel => (int)resting[pixel.X, pixel.Y].G).ToList();
                var pointed = PointAt(PixelOf(button));
                var changed = pixels.Count(pixel => Math.Abs(pointed[pixel.X, pixel.Y].G - resting[pixel.X, pixel.Y].G) > 10);
                // Two separate demands: the green values within the button's area must span more
                // than 60 steps, and more than a twentieth of its pixels must change by over 10
                // when pointed at. For 3600 pixels that is more than 180.
                Assert.True(greys.Max() - greys.Min() > 60, $"{button} is too faint.");
                Assert.True(changed > pixels.Count / 20, $"{button} does not show the pointer.");
            }
        }
    }

    [Fact]
    public void A_notice_has_a_dark_ground_for_as_long_as_it_lasts_and_lets_taps_through()
    {
        Stage.Announcement!.Show("Ren joined.");
        Host.Click(Screen.Size / 2);
        // A point close to the middle of the 570 by 1020 window, where the notice lies. It is dark
        // while the notice shows and pure white again after 24 steps of a quarter second, 6
        // seconds in all.
        var shown = App.Keep("stage/notice")[285, 497].R;
        Host.Step(24, seconds: 0.25f);

        Assert.Equal((true, 255), (shown < 100, (int)Host.Draw()[285, 497].R));
        Assert.Equal(["SelectPlacedVRM"], stage.Calls);
    }

    private Picture PointAt(Vector2 pixel)
    {
        Host.Do(new MouseMoved(pixel));
        // Gives the button's change of colour time to finish before the picture is taken.
        Host.Step(15);
        return Host.Draw();
    }

    private List<(int X, int Y)> PixelsOf(string path)
    {
        var area = App.Find($"Stage/{path}").WorldArea;
        var rows = Enumerable.Range((int)area.Y, (int)area.Height);
        return [.. Enumerable.Range((int)area.X, (int)area.Width).SelectMany(x => rows.Select(y => (x, y)))];
    }
}
