/*
 * Feeds touches, wheel turns and mouse moves to a gesture area and checks which callbacks fire, in
 * what order and with what values. Each callback adds a line of text to a list; Frame empties the
 * list, hands over one batch of input and returns the lines joined, so an empty string means that
 * nothing was reported. The host is created here directly, not by the page base, and is disposed
 * with the test.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Touch;
using static Kelvo.Engine.Hosting.FingerPhase;

namespace Kelvo.Tests;

/// <summary>A gesture area over the whole screen at 100 dots per inch, with something else on its lower left corner.</summary>
public sealed class GestureTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly List<string> heard = [];
    private readonly Element area;

    public GestureTests()
    {
        host.Resize(1000, 1000, displayScale: 100f / 72 / 3);
        var gesture = new TransformGestureNode
        {
            OnSetDelta = { value => Hear("delta", value) },
            OnSetPan = { value => Hear("pan", value) },
            OnSetPinch = { value => heard.Add(FormattableString.Invariant($"pinch {value:0.##}")) },
            OnSetCenter = { value => Hear("center", value) },
            OnTap = { value => Hear("tap", value) },
        };
        var button = new Element { X = Fixed(50, 0, 0, 0), Y = Fixed(50, 0, 0, 0), Children = { new Image() } };
        // The clear image covers the area without being seen, and the button comes last so that it
        // lies on top in its corner.
        area = new Element { X = Fill(), Y = Fill(), Children = { new Image { Color = Color.Clear }, gesture, button } };
        area.Place(UICanvas.Create().Owner);
        host.Step();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void One_finger_drags_two_pan_and_pinch_and_three_do_nothing()
    {
        Assert.Equal("delta 0 0", Frame(Touch(1, Down, 200, 200)));
        Assert.Equal("delta 100 0", Frame(Touch(1, Moved, 300, 200)));
        Assert.Equal("pan 0 0, pinch 0, center 400 200", Frame(Touch(2, Down, 500, 200)));
        // Finger 1 rests while finger 2 moves 100 pixels, a mean of 50, which pan reports doubled
        // at this density; delta above stays in pixels. The centre is the mean of 300 and 600.
        Assert.Equal("pan 100 0, pinch -0.3, center 450 200", Frame(Touch(2, Moved, 600, 200)));
        Assert.Equal("", Frame(Touch(3, Down, 700, 700)));
        // One batch takes three fingers down to one, so only the drag of the remaining finger is
        // reported, and no tap for the lifted one.
        Assert.Equal("delta 0 -7", Frame(Touch(3, Cancelled, 700, 700), Touch(1, Up, 300, 200), Touch(2, Moved, 600, 193)));
    }

    [Fact]
    public void A_finger_that_began_on_something_else_never_counts()
    {
        Assert.Equal("", Frame(Touch(1, Down, 10, 10)) + Frame(Touch(1, Moved, 400, 400)));
        // Finger 1 is still down; if it counted, this would be a pan.
        Assert.Equal("delta 0 0", Frame(Touch(2, Down, 500, 500)));
    }

    [Fact]
    public void A_tap_tells_where_it_began_and_leaves_no_finger_behind_when_it_hides_the_area()
    {
        // Hides the area while the tap is still being reported. A finger left behind would turn
        // the next touch into a pan.
        area.Children.OfType<TransformGestureNode>().Single().OnTap.AddListener(_ => area.IsActive = false);
        Frame(Touch(1, Down, 200, 200));
        Assert.Equal("tap 200 200", Frame(Touch(1, Up, 203, 201)));

        area.IsActive = true;
        Assert.Equal("delta 0 0", Frame(Touch(2, Down, 300, 300)));
    }

    [Fact]
    public void The_wheel_zooms_and_the_right_button_pans()
    {
        var point = new Vector2(400, 300);
        Assert.Equal("pan 0 0, pinch -0.1, center 400 300", Frame(new WheelTurned(Vector2.UnitY, point)));
        Assert.Equal("", Frame() + Frame(new WheelTurned(Vector2.UnitY, new Vector2(10))) + Frame());

        Frame(new MouseButtonChanged(MouseButton.Right, IsDown: true, point));
        Assert.Equal("pan 0 40, pinch 0, center 400 320", Frame(new MouseMoved(point with { Y = 320 })));
        Assert.Equal("", Frame(new MouseButtonChanged(MouseButton.Right, IsDown: false, point with { Y = 320 })));
    }

    [Fact]
    public void Quantities_are_means_over_the_fingers_that_are_there()
    {
        Frame(Touch(1, Down, 300, 400), Touch(2, Down, 500, 400));
        Frame(Touch(1, Moved, 400, 200), Touch(2, Moved, 400, 600));
        Finger?[] fingers = [null, .. Fingers.All];

        float[] measured =
        [
            Gesture.GetScreenDistance(fingers), Gesture.GetLastScaledDistance(),
            Gesture.GetStartScreenDistance(fingers, new(300, 400)),
            Gesture.GetPinchRatio(fingers), Gesture.GetTwistDegrees(fingers),
            Gesture.GetPinchRatio(null), Gesture.GetScreenDistance([null]),
        ];
        // Both fingers end 200 from (400, 400) after beginning 100 from it, so the ratio is 0.5,
        // and the last distance is 100 doubled by the density. From (300, 400) the starts are 0
        // and 200 away, a mean of 100. The line between the fingers turns from level to upright.
        // Without fingers the ratio is 1 and the distance 0.
        Assert.Equal([200, 200, 100, 0.5f, 90, 1, 0], measured.Select(value => MathF.Round(value, 2)));

        var center = Vector2.One;
        // Tuple parts are evaluated from left to right, so center is read after the call that may
        // change it.
        Assert.Equal((false, Vector2.One), (Gesture.TryGetScreenCenter([null], ref center), center));
        Assert.Equal((true, new Vector2(400)), (Gesture.TryGetScreenCenter(fingers, ref center), center));
    }

    private static FingerChanged Touch(int id, FingerPhase phase, float x, float y) => new(id, phase, new Vector2(x, y));

    /// <summary>
    /// The cast to int also turns a negative zero into 0, which would otherwise print as "-0".
    /// </summary>
    private void Hear(string name, Vector2 value) => heard.Add($"{name} {(int)MathF.Round(value.X)} {(int)MathF.Round(value.Y)}");

    private string Frame(params ReadOnlySpan<InputEvent> inputs)
    {
        heard.Clear();
        host.Do(inputs);
        return string.Join(", ", heard);
    }
}
