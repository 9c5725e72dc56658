/*
 * Drives an on-screen stick and a jump button with mouse and finger input and checks what they
 * report. The constructor wires both to lists that record tilts and presses in order, so a test
 * also notices one report too many. Positions handed to the host are in pixels, hence the factor
 * Density in the two centres.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Studio.UI.Controller.View;

namespace Kelvo.Tests;

/// <summary>A stick of radius 16 around (40, 40) and a jump button around (150, 40).</summary>
public sealed class ControllerTests : HudTest
{
    private static readonly Vector2 StickCenter = new Vector2(40, 40) * Density, JumpCenter = new Vector2(150, 40) * Density;

    private readonly List<Vector3> tilts = [];
    private readonly List<string> jumps = [];
    private readonly Element controls;

    public ControllerTests()
    {
        var art = Model.Resources;
        var knob = new Element { X = Fixed(14), Y = Fixed(14), Children = { new CornerRadius { Radius = 7 } } };
        var stick = new Element
        {
            X = Fixed(32), Y = Fixed(32), Children = { new JoyStick { OnStickTilt = { tilts.Add } }, knob },
        };
        var jump = new EventTriggerButton
        {
            OnPointerDownEvent = { () => jumps.Add("down") }, OnPointerUpEvent = { () => jumps.Add("up") },
        };
        controls = Show(new Element
        {
            X = Fill(), Y = Fill(),
            Children = { Slot(40, 40, art.StageStickBackground, stick), Slot(150, 22, art.StageJump, jump) },
        });

        static Element Slot(float x, float size, Sprite? sprite, MarkupNode control) =>
            new() { X = Fixed(size, 0, x), Y = Fixed(size, 0, 40), Children = { new Image { Sprite = sprite }, control } };
    }

    [Fact]
    public void The_stick_follows_the_pointer_to_the_edge_and_reports_each_move_and_one_release()
    {
        Host.MouseDown(StickCenter + new Vector2(0, 4 * Density));
        Host.Do(new MouseMoved(StickCenter + new Vector2(0, 8 * Density)));
        Host.Step(5);
        Host.Do(new MouseMoved(StickCenter + new Vector2(300, 400)));
        // The pointer is far outside, so the knob stops 16 units out along (0.6, 0.8); with its
        // radius of 7 it reaches 23 and covers the point at 21.
        Assert.Equal(White, ColorAt(Draw("controller"), new Vector2(40) + new Vector2(0.6f, 0.8f) * 21));
        Host.MouseUp(StickCenter + new Vector2(300, 400));

        // A tilt is the distance over the radius: 4 / 16 = 0.25, 8 / 16 = 0.5, then (300, 400) cut
        // to length 1. Neither the idle frames nor the release at an unmoved place add a tilt of
        // their own before the final zero.
        Assert.Equal(
            [new(0, 25, 0), new(0, 50, 0), new(60, 80, 0), Vector3.Zero],
            tilts.Select(tilt => Vector3.Round(tilt * 100)));
        Assert.Equal(White, ColorAt(Host.Draw(), new Vector2(40)));
    }

    [Fact]
    public void The_jump_lasts_from_press_to_release_wherever_that_is()
    {
        Host.MouseDown(JumpCenter);
        Host.Do(new MouseMoved(StickCenter));
        Assert.Equal(["down"], jumps);

        Host.MouseUp(StickCenter);
        // Hiding the controls after the release must not send a second "up".
        controls.IsActive = false;
        Assert.Equal(["down", "up"], jumps);
        Assert.Empty(tilts);
    }

    [Fact]
    public void Hiding_the_controls_lets_go_of_both()
    {
        // 12 pixels are 4 units, a tilt of 0.25.
        Host.Do(
            new FingerChanged(1, FingerPhase.Down, StickCenter + Vector2.UnitX * 12),
            new FingerChanged(2, FingerPhase.Down, JumpCenter));
        controls.IsActive = false;

        Assert.Equal([25, 0], tilts.Select(tilt => MathF.Round(tilt.X * 100)));
        Assert.Equal(["down", "up"], jumps);
    }
}
