using Kelvo.Engine.Scenes;
using Kelvo.Events;

namespace Kelvo.Touch;

/// <summary>
/// Turns the fingers that went down on its own element into a drag (one finger), or a pan and a pinch (two), each frame. With a
/// mouse, the left button drags, the right one pans and the wheel pinches.
/// </summary>
public sealed class TransformGesture : Component, IUpdate
{
    private const float PinchPerPixel = 0.006f;

    private readonly List<Finger> validFingers = [];

    /// <summary>One finger's movement in pixels.</summary>
    public Vector2Event OnSetDelta { get; set; } = new();

    /// <summary>Two fingers' movement, whatever the density.</summary>
    public Vector2Event OnSetPan { get; set; } = new();

    /// <summary>Negative while two fingers spread.</summary>
    public FloatEvent OnSetPinch { get; set; } = new();

    /// <summary>The pixel between two fingers.</summary>
    public Vector2Event OnSetCenter { get; set; } = new();

    /// <summary>The pixel at which a tap began.</summary>
    public Vector2Event OnTap { get; set; } = new();

    public void FingerDown(Finger finger)
    {
        if (IsUnder(finger))
            validFingers.Add(finger);
    }

    public void FingerUp(Finger finger) => validFingers.Remove(finger);

    public void FingerTap(Finger finger)
    {
        if (validFingers.Count > 0 && IsUnder(finger))
            OnTap.Invoke(finger.StartPosition);
    }

    void IUpdate.Update()
    {
        if (validFingers is [var finger])
            OnSetDelta.Invoke(finger.Delta);

        if (validFingers.Count != 2)
            return;

        // A listener may leave the screen, which empties the list.
        var pinch = Gesture.GetPinchScale(validFingers, PinchPerPixel);
        var center = Gesture.GetScreenCenter(validFingers);
        OnSetPan.Invoke(Gesture.GetScaledDelta(validFingers));
        OnSetPinch.Invoke(pinch);
        OnSetCenter.Invoke(center);
    }

    protected override void OnEnabled()
    {
        Fingers.Down.AddListener(FingerDown);
        Fingers.Up.AddListener(FingerUp);
        Fingers.Tap.AddListener(FingerTap);
    }

    protected override void OnDisabled()
    {
        Fingers.Down.RemoveListener(FingerDown);
        Fingers.Up.RemoveListener(FingerUp);
        Fingers.Tap.RemoveListener(FingerTap);

        // Their release would go unheard, and they would count for ever.
        validFingers.Clear();
    }

    private bool IsUnder(Finger finger) => HitTest.Topmost(finger.Position)?.Owner == Owner;
}
