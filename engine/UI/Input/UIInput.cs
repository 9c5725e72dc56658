using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.UI;

/// <summary>Hands what the user does to the elements, to the control with the focus and to <see cref="Fingers"/>.</summary>
public static class UIInput
{
    private static readonly Dictionary<long, Pointer> Touches = [];
    private static Pointer mouse = new(isTouch: false);

    /// <summary>That of the last finger that was lifted, which may come down again for a double tap.</summary>
    private static Pointer? lifted;

    private static bool isMouseInside, hadFocus;
    private static long backFrame = -1;

    static UIInput()
    {
        RawInput.Received.AddListener(Receive);
        FrameLoop.Input.AddListener(FinishFrame);
        FrameLoop.Ended.AddListener(() =>
        {
            Touches.Clear();
            mouse = new Pointer(isTouch: false);
            lifted = null;
            isMouseInside = false;
            hadFocus = false;
            backFrame = -1;
            Focus.Reset();
            Fingers.Reset();
        });
    }

    /// <summary>Whether Escape went down in this frame and no text field had a use for it.</summary>
    public static bool BackPressed => backFrame == Time.Frame;

    /// <summary>Answers as <see cref="BackPressed"/> does, and keeps the key from all who ask later in the frame.</summary>
    public static bool TakeBack()
    {
        var wasPressed = BackPressed;
        backFrame = -1;
        return wasPressed;
    }

    /// <summary>Has input heard from now on; the static constructor does the work.</summary>
    internal static void Start()
    {
    }

    private static void Receive(InputEvent input)
    {
        // An earlier event of this frame may have opened a page, which must be in place before it is hit.
        UILayout.Run();
        Fingers.Receive(input);
        switch (input)
        {
            case MouseMoved moved:
                MoveMouse(moved.Position);
                break;
            case MouseExited:
                isMouseInside = false;
                mouse.Leave();
                break;
            case MouseButtonChanged { Button: MouseButton.Left } button:
                MoveMouse(button.Position);
                if (button.IsDown)
                    mouse.Press();
                else
                    mouse.Release();

                break;
            case WheelTurned wheel:
                MoveMouse(wheel.Position);
                mouse.TurnWheel(wheel.Delta);
                break;
            case FingerChanged finger:
                Touch(finger);
                break;
            case KeyChanged { IsDown: true } key:
                Press(key);
                break;
            case TextEntered entered:
                (Focus.Current as TextField)?.Type(entered.Text);
                break;
            case TextComposed composed:
                (Focus.Current as TextField)?.Compose(composed);
                break;
        }
    }

    private static void FinishFrame()
    {
        // No release comes for what was held when the window lost the focus.
        if (hadFocus && !Screen.HasFocus)
        {
            mouse.Cancel();
            Fingers.ReleaseMouse();
        }

        hadFocus = Screen.HasFocus;
        Fingers.BeginFrame();

        // Elements also come and go under a mouse that rests.
        if (isMouseInside)
            mouse.MoveTo(mouse.Position);
    }

    private static void MoveMouse(Vector2 position)
    {
        isMouseInside = true;
        mouse.MoveTo(position);
    }

    private static void Touch(FingerChanged finger)
    {
        if (finger.Phase == FingerPhase.Down && Touches.TryAdd(finger.Id, lifted ?? new Pointer(isTouch: true)))
            lifted = null;

        if (!Touches.TryGetValue(finger.Id, out var pointer))
            return;

        pointer.MoveTo(finger.Position);
        if (finger.Phase == FingerPhase.Down)
            pointer.Press();

        if (finger.Phase is FingerPhase.Down or FingerPhase.Moved)
            return;

        Touches.Remove(finger.Id);
        if (finger.Phase == FingerPhase.Up)
            pointer.Release();
        else
            pointer.Cancel();

        pointer.Leave();
        lifted = pointer;
    }

    private static void Press(KeyChanged key)
    {
        if (Focus.Current is { IsUsable: true } control && (control is TextField || Focus.IsReachable(control))
            && control.OnKey(key))
            return;

        if (key.Key == Key.Tab && (key.Modifiers & ~KeyModifiers.Shift) == 0)
            Focus.Step(backwards: key.Modifiers == KeyModifiers.Shift);
        else if (key is { Key: Key.Escape, IsRepeat: false })
            backFrame = Time.Frame;
        else
            HitTest.Topmost(Screen.Size / 2)?.Owner.GetComponentInParents<ScrollView>()?.OnKey(key.Key);
    }
}
