using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// Turns the moves, presses and releases of the mouse or of one finger into the events of the elements under it.
/// </summary>
internal sealed class Pointer(bool isTouch)
{
    /// <summary>How many canvas units a press must move to become a drag.</summary>
    private const float DragThreshold = 2.5f;
    private const double DoubleClickSeconds = 0.4;

    /// <summary>The seconds from which on a frame is so long that a press may have come before its picture was seen.</summary>
    private const float SlowFrame = 0.05f;

    /// <summary>How many canvas units may lie between the taps of a double tap, since fingers hit no spot twice.</summary>
    private const float DoubleTapReach = 20;

    private readonly PointerEvent state = new() { IsTouch = isTouch };
    private readonly List<SceneObject> hovered = [];
    private SceneObject? pressed, lastPressed, dragged;
    private double pressedAt = double.NegativeInfinity;
    private long pressedInFrame;
    private float threshold;

    public Vector2 Position => state.Position;

    public void MoveTo(Vector2 position)
    {
        state.Delta = position - state.Position;
        state.Position = position;
        Hover(HitTest.Topmost(position)?.Owner);
        if (dragged is null || state.Delta == Vector2.Zero)
            return;

        if (!state.IsDragging && Vector2.Distance(position, state.PressPosition) >= threshold)
            BeginDrag();

        if (state.IsDragging)
            Send<IDragHandler>(dragged, static (handler, state) => handler.OnDrag(state));
    }

    public void Press()
    {
        Cancel();
        var scale = state.Hit?.GetComponentInParents<UICanvas>()?.ScaleFactor ?? 1;

        // A press that came during a long frame is heard of only after it, and was aimed at what was there before it.
        var follows = Time.RealNow - Time.RealDelta - pressedAt < DoubleClickSeconds &&
                      Vector2.Distance(state.Position, state.PressPosition) < (isTouch ? DoubleTapReach : DragThreshold) * scale;
        state.ClickCount = follows ? state.ClickCount + 1 : 1;
        state.PressPosition = state.Position;
        pressedAt = Time.RealNow;
        var aimedInFrame = follows ? pressedInFrame : Time.RealDelta > SlowFrame ? Time.Frame - 1 : Time.Frame;
        pressedInFrame = Time.Frame;
        pressed = Nearest<IPressHandler>() ?? Nearest<IClickHandler>();

        // On a slow machine, a press may have been meant for what lay here before the control appeared. So is the second press
        // of a double click, if the first one has brought the control, and not just hidden it for a moment.
        if (Handler<Control>(pressed)?.WasThereBefore(pressed == lastPressed ? Time.Frame : aimedInFrame) == false)
            pressed = null;

        lastPressed = pressed;
        dragged = Nearest<IDragHandler>();
        threshold = Handler<IDragHandler>(dragged) is { WaitsForThreshold: false } ? 0 : DragThreshold * scale;

        // The second press of a double click may fall beside the field of a dialog that the first has opened.
        var control = Handler<Control>(pressed);
        if (control is not null || state.ClickCount == 1)
            Focus.FollowPress(control);

        Send<IPressHandler>(pressed, static (handler, state) => handler.OnPointerDown(state));
        Send<IDragHandler>(dragged, static (handler, state) => handler.OnDragPossible(state));
    }

    public void Release()
    {
        var clicked = pressed == Nearest<IClickHandler>() ? pressed : null;
        EndPress();
        Send<IClickHandler>(clicked, static (handler, state) => handler.OnPointerClick(state));
        Cancel();
    }

    /// <summary>Ends the press and the drag, if any, without a click.</summary>
    public void Cancel()
    {
        EndPress();
        if (state.IsDragging)
            Send<IDragHandler>(dragged, static (handler, state) => handler.OnDragEnd(state));

        dragged = null;
        state.IsDragging = false;
    }

    public void Leave() => Hover(null);

    public void TurnWheel(Vector2 notches)
    {
        state.Wheel = notches;
        Send<IWheelHandler>(Nearest<IWheelHandler>(), static (handler, state) => handler.OnWheel(state));
        state.Wheel = Vector2.Zero;
    }

    private static T? Handler<T>(SceneObject? target) where T : class => (target?.Transform as UIRect)?.Running<T>();

    private void BeginDrag()
    {
        state.IsDragging = true;
        if (pressed != dragged)
            EndPress();

        Send<IDragHandler>(dragged, static (handler, state) => handler.OnDragBegin(state));
    }

    private void EndPress()
    {
        Send<IPressHandler>(pressed, static (handler, state) => handler.OnPointerUp(state));
        pressed = null;
    }

    private void Hover(SceneObject? hit)
    {
        state.Hit = hit;
        for (var i = hovered.Count - 1; i >= 0; i--)
        {
            var left = hovered[i];
            if (hit is not null && hit.IsWithin(left))
                continue;

            hovered.RemoveAt(i);
            Send<IHoverHandler>(left, static (handler, state) => handler.OnPointerExit(state));
        }

        Enter(hit);
    }

    private void Enter(SceneObject? target)
    {
        if (target is null || hovered.Contains(target))
            return;

        Enter(target.Parent);
        hovered.Add(target);
        Send<IHoverHandler>(target, static (handler, state) => handler.OnPointerEnter(state));
    }

    private SceneObject? Nearest<T>() where T : class
    {
        var target = state.Hit;
        while (target is not null && Handler<T>(target) is null)
            target = target.Parent;

        return target;
    }

    private void Send<T>(SceneObject? target, Action<T, PointerEvent> call) where T : class
    {
        for (var i = 0; i < target?.Components.Count; i++)
        {
            if (target.Components[i] is { IsActiveAndEnabled: true } and T handler)
                Callback.Run((handler, state, call), static job => job.call(job.handler, job.state));
        }
    }
}
