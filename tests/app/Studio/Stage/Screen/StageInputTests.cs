/*
 * Checks how pointer, wheel, stick and buttons become calls on the stage, and what a frame costs.
 * One scripted stage is entered for each test and records the name and value of the calls it gets.
 * Tests compare those records, scaled and rounded so that small errors of floating point do not
 * matter. The window is 570 by 1020 pixels at 3 pixels a unit unless a test resizes it.
 */
using Kelvo.Engine.Hosting;

namespace Kelvo.Tests;

public sealed class StageInputTests : StageScreenTest
{
    private readonly ScriptedStage stage;

    public StageInputTests()
    {
        StartAtHome();
        stage = EnterWhiteStage();
    }

    [Fact]
    public void The_picture_has_the_windows_pixels_also_where_only_the_units_grow_and_outlasts_a_window_of_no_size()
    {
        (int Width, int Height, float Scale)[] windows =
            [(380, 680, 1), (570, 1020, 1), (1140, 2040, 2), (0, 0, 2), (900, 500, 1)];
        // The query is lazy: the windows are resized one after another only when ToList runs in
        // the assertion. The window of 0 by 0 must still give a picture of 1 by 1, and the one
        // after it the full size again.
        var sizes = windows.Select(window =>
        {
            Resize(window.Width, window.Height, window.Scale);
            return (Stage.CameraTargetTexture!.Width, Stage.CameraTargetTexture.Height);
        });

        Assert.Equal([(380, 680), (570, 1020), (1140, 2040), (1, 1), (900, 500)], sizes.ToList());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_tap_selects_at_its_share_of_the_picture_and_in_photo_mode_also_focuses(int density)
    {
        Resize(570 * density, 1020 * density, density);
        Host.Click(Vector2.Zero);
        Click("Photo");
        // A quarter across and three quarters along gives (0.25, 0.75) at both densities, compared
        // below as (25, 75). The tap before photo mode adds a selection but no focus.
        Host.Click(Screen.Size * new Vector2(0.25f, 0.75f));

        Assert.Equal(
            [("SelectPlacedVRM", new(0, 0)), ("SelectPlacedVRM", new(25, 75)), ("FocusScreenSpace", new(25, 75))],
            stage.Inputs.Select(call => (call.Name, Vector2.Round(call.Value * 100))));
    }

    [Fact]
    public void A_drag_turns_the_wheel_zooms_and_a_right_drag_pans_but_none_that_begins_on_a_button()
    {
        var middle = Screen.Size / 2;
        // Starts on a button and ends on the bare stage; where a drag begins decides who gets it,
        // so the stage must hear nothing.
        Host.Drag(PixelOf("Photo"), middle);
        Host.Do(new WheelTurned(Vector2.UnitY, PixelOf("Exit")));
        Host.Step();
        Assert.Empty(stage.Inputs);

        // The drag arrives in several parts, so their sum is compared with the 100 pixels moved.
        // This comes before the wheel and the right drag, whose values would be added too.
        Host.Drag(middle, middle + new Vector2(100, 0), frames: 4);
        Assert.Equal(new Vector2(100, 0), stage.Inputs.Aggregate(Vector2.Zero, (sum, call) => sum + call.Value));
        Host.Do(new WheelTurned(Vector2.UnitY, middle));
        Host.MouseDown(middle, MouseButton.Right);
        Host.Do(new MouseMoved(middle + new Vector2(0, 30)));
        Host.MouseUp(middle + new Vector2(0, 30), MouseButton.Right);
        Assert.Equal(["SetSwipe", "SetPinch", "SetPan"], stage.Calls.Distinct());
    }

    [Fact]
    public void Stick_and_jump_report_changes_only_and_a_stage_that_is_left_hears_no_release()
    {
        var center = PixelOf("Stick");
        // Offsets are in units times 3 pixels. 8 units give half strength, 0.5, and 30 units give
        // no more than 1. The five frames of holding still must add no further Move.
        Host.MouseDown(center + new Vector2(8 * 3, 0));
        Host.Step(5);
        Host.Do(new MouseMoved(center + new Vector2(0, 30 * 3)));
        Host.MouseUp(center + new Vector2(0, 30 * 3));
        Click("Jump");
        // Jump is still held when the stage is left, so the expected list ends with a press that
        // has no release.
        Host.MouseDown(PixelOf("Jump"));
        Stage.Exit(preserveAnimationAndLogo: false, onExitAtNext: null);
        App.Settle();

        Assert.Equal(
            [
                ("Move", new(5, 0)), ("Move", new(0, 10)), ("Move", default),
                ("Jump", new(10, 0)), ("Jump", default), ("Jump", new(10, 0)),
            ],
            stage.Inputs.Select(call => (call.Name, Vector2.Round(call.Value * 10))));
    }

    [Fact]
    public void A_frame_at_rest_or_with_the_stick_moving_neither_allocates_nor_lays_out()
    {
        var center = PixelOf("Stick");
        // The moves are made in advance and the lists get room for 1000 entries, so that neither
        // the test's own objects nor growing lists count as a cost of the frames.
        InputEvent[] moves = [.. Enumerable.Range(0, 60).Select(i => new MouseMoved(center + new Vector2(i % 20, 30)))];
        stage.Inputs.Capacity = stage.Calls.Capacity = 1000;
        Assert.Equal((0, 0), CostOf(() => Host.Step(60)));

        Host.MouseDown(center);
        Assert.Equal((0, 0), CostOf(() =>
        {
            foreach (var move in moves)
                Host.Do(move);
        }));
    }

    /// <summary>What some frames cost when they are run a second time.</summary>
    private static (long Bytes, long Visits) CostOf(Action frames)
    {
        // The first run pays for what happens once, such as compiling methods, so that the second
        // shows only what recurs.
        frames();
        var (bytes, visits) = (GC.GetAllocatedBytesForCurrentThread(), UILayout.Visits);
        frames();
        return (GC.GetAllocatedBytesForCurrentThread() - bytes, UILayout.Visits - visits);
    }
}
