/*
 * Checks how touch, mouse, wheel and pinch input turn into fingers and into the Down, Tap and Up
 * signals. Fingers is shared static state, so EventsOf listens only while an action runs and
 * returns what it heard as a line of words. Host.Do feeds in the events of one frame, and
 * Host.Step moves on to the next, where deltas and simulated fingers are gone.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Tests.UI;

public sealed class FingerTests : UITest
{
    [Theory]
    [InlineData(3, 4, "down tap up")]
    [InlineData(20, 0, "down up")]
    [InlineData(3, 60, "down up")]
    public void A_brief_press_in_place_is_a_tap_told_before_its_release(int frames, float moved, string expected) =>
        Assert.Equal(expected, EventsOf(() => Host.Drag(new(100), new(100 + moved, 100), frames)));

    [Fact]
    public void A_finger_knows_where_it_is_was_and_began()
    {
        Host.Do(new FingerChanged(7, FingerPhase.Down, new(110, 100)));
        Host.Do(new FingerChanged(7, FingerPhase.Moved, new(120, 100)));
        // Both moves fall in one frame, so the last position is the one before them, (120, 100).
        // Seen from the centre the finger goes from 20 to the right to 30 above, a quarter turn
        // counterclockwise.
        Host.Do(new FingerChanged(7, FingerPhase.Moved, new(115, 110)), new FingerChanged(7, FingerPhase.Moved, new(100, 130)));

        var (finger, center) = (Assert.Single(Fingers.All), new Vector2(100));
        Assert.Equal(
            (10, 20, 30),
            (finger.StartDistanceFrom(center), finger.LastDistanceFrom(center), finger.DistanceFrom(center)));
        Assert.Equal(MathF.PI / 2, finger.TurnAbout(center, center), 1e-5f);

        var camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 90 });
        // With a 90 degree field the view is 6.8 high at a depth of 3.4. Over 680 pixels that is
        // 0.01 a pixel, so a delta of (-20, 30) becomes (-0.2, 0.3).
        AssertNear(new Vector3(-0.2f, 0.3f, 0), finger.WorldDelta(3.4f, camera), 1e-3f);

        Host.Step();
        Assert.Equal(Vector2.Zero, finger.Delta);
    }

    [Fact]
    public void A_right_drag_is_two_fingers_moving_together() => Assert.Equal("down down up up", EventsOf(() =>
    {
        Host.MouseDown(new(100), MouseButton.Right);
        Host.Do(new MouseMoved(new(103, 96)));
        Assert.Equal([new(3, -4), new(3, -4)], Fingers.All.Select(finger => finger.Delta));
        Host.MouseUp(new(103, 96), MouseButton.Right);
    }));

    [Theory]
    [InlineData(1, 0, -0.1f)]
    [InlineData(-2, 0, 0.2346f)]
    [InlineData(0, 1.25f, -0.2f)]
    public void Wheel_and_pinch_are_two_fingers_for_one_frame(float notches, float pinch, float axis) =>
        Assert.Equal("down down up up", EventsOf(() =>
        {
            // A pinch of 0 selects the wheel. The expected axis is 0.9 to the power of the
            // notches, less 1, so -2 notches give 1.2346 - 1; for a pinch it is 1 / 1.25 - 1 =
            // -0.2.
            Host.Do(pinch > 0 ? new Pinched(pinch, new(100)) : new WheelTurned(new(0, notches), new(100)));
            Assert.Equal(2, Fingers.All.Count);
            Assert.Equal(axis, Fingers.WheelAxis, 1e-4f);
            Host.Step();
            Assert.Equal((0, 0), (Fingers.All.Count, Fingers.WheelAxis));
        }));

    private static string EventsOf(Action act)
    {
        var log = new List<string>();
        (Signal<Finger> Signal, Action<Finger> Listener)[] heard =
            [(Fingers.Down, _ => log.Add("down")), (Fingers.Tap, _ => log.Add("tap")), (Fingers.Up, _ => log.Add("up"))];
        Array.ForEach(heard, pair => pair.Signal.AddListener(pair.Listener));
        act();
        // Removal needs the same delegates that were added, which is why they are kept in the
        // array; listeners left behind would go on hearing later input.
        Array.ForEach(heard, pair => pair.Signal.RemoveListener(pair.Listener));
        return string.Join(' ', log);
    }
}
