using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.UI;

/// <summary>
/// The fingers on the screen, for gestures. The mouse plays along: its left button is one finger; its right button,
/// and the wheel or a trackpad's pinch for as long as they turn, are two fingers in one place.
/// </summary>
public static class Fingers
{
    private const float ReferenceDensity = 200;

    /// <summary>The share by which one notch brings things nearer.</summary>
    private const float ZoomPerNotch = 0.1f;

    private static readonly List<Finger> Held = [], OfMouse = [];
    private static readonly Dictionary<long, Finger> OfScreen = [];
    private static bool isLeftDown, isRightDown;
    private static Vector2 mouse;
    private static long frame = -1;

    static Fingers() => UIInput.Start();

    /// <summary>The held fingers, in the order in which they went down.</summary>
    public static IReadOnlyList<Finger> All => Held;

    public static Signal<Finger> Down { get; } = new();

    /// <summary>Raised just before <see cref="Up"/>, for a finger that was down only briefly and stayed in place.</summary>
    public static Signal<Finger> Tap { get; } = new();

    public static Signal<Finger> Up { get; } = new();

    /// <summary>Turns pixels into those of a screen of 200 dots per inch.</summary>
    public static float ScalingFactor => Screen.Density > 0 ? ReferenceDensity / Screen.Density : 1;

    /// <summary>
    /// This frame's zoom by wheel or trackpad, signed like a pinch: the share by which a camera's distance should grow.
    /// It is negative for spreading fingers and for a wheel turned away from the user, and always above -1.
    /// </summary>
    public static float WheelAxis { get; private set; }

    /// <summary>This frame's notches of the wheel, positive away from the user.</summary>
    public static float WheelNotches { get; private set; }

    internal static void Receive(InputEvent input)
    {
        BeginFrame();
        switch (input)
        {
            case FingerChanged finger:
                Touch(finger);
                break;
            case MouseMoved moved:
                PlayMouse(moved.Position);
                break;
            case MouseButtonChanged { Button: not MouseButton.Middle } button:
                (button.Button == MouseButton.Left ? ref isLeftDown : ref isRightDown) = button.IsDown;
                PlayMouse(button.Position);
                break;
            case WheelTurned { Delta.Y: not 0 } wheel:
                WheelNotches += wheel.Delta.Y;
                Zoom(MathF.Pow(1 - ZoomPerNotch, wheel.Delta.Y), wheel.Position);
                break;
            case Pinched { Scale: > 0 } pinch:
                Zoom(1 / pinch.Scale, pinch.Position);
                break;
        }
    }

    internal static void ReleaseMouse()
    {
        isLeftDown = false;
        isRightDown = false;
        OfMouse.ForEach(finger => finger.MayTap = false);
        PlayMouse(mouse);
    }

    internal static void Reset()
    {
        Held.Clear();
        OfMouse.Clear();
        OfScreen.Clear();
        isLeftDown = false;
        isRightDown = false;
        frame = -1;
        WheelAxis = 0;
        WheelNotches = 0;
    }

    /// <summary>Runs before the frame's first event, or without one after all; further calls do nothing.</summary>
    internal static void BeginFrame()
    {
        if (frame == Time.Frame)
            return;

        frame = Time.Frame;
        WheelAxis = 0;
        WheelNotches = 0;
        foreach (var finger in Held)
            finger.LastPosition = finger.Position;

        PlayMouse(mouse);
    }

    private static void Zoom(float factor, Vector2 position)
    {
        WheelAxis = MathF.Max((1 + WheelAxis) * factor, 0.01f) - 1;
        PlayMouse(position);
    }

    private static void PlayMouse(Vector2 position)
    {
        mouse = position;
        foreach (var finger in OfMouse)
            finger.MoveTo(position);

        var wanted = isRightDown || WheelAxis != 0 ? 2 : isLeftDown ? 1 : 0;
        while (OfMouse.Count < wanted)
            OfMouse.Add(Put(position));

        if (wanted == 2)
            OfMouse[0].MayTap = OfMouse[1].MayTap = false;

        while (OfMouse.Count > wanted)
        {
            var last = OfMouse[^1];
            OfMouse.Remove(last);
            Lift(last);
        }
    }

    private static void Touch(FingerChanged change)
    {
        if (!OfScreen.TryGetValue(change.Id, out var finger))
        {
            if (change.Phase == FingerPhase.Down)
                OfScreen[change.Id] = Put(change.Position);

            return;
        }

        finger.MoveTo(change.Position);
        finger.MayTap &= change.Phase != FingerPhase.Cancelled;
        if (change.Phase is FingerPhase.Up or FingerPhase.Cancelled && OfScreen.Remove(change.Id))
            Lift(finger);
    }

    private static Finger Put(Vector2 position)
    {
        var finger = new Finger(position);
        Held.Add(finger);
        Down.Invoke(finger);
        return finger;
    }

    private static void Lift(Finger finger)
    {
        if (finger.IsTap)
            Tap.Invoke(finger);

        Up.Invoke(finger);
        Held.Remove(finger);
    }
}
