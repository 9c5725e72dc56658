using System.Collections;
using Kelvo.Engine.Scenes;

namespace Kelvo;

/// <summary>
/// Raises an event when a press has lasted long enough. Lifting any finger, or leaving the element, ends all waiting.
/// </summary>
public sealed class PointerHoldEventEmitter : Control
{
    // The keyboard cannot hold it.
    public PointerHoldEventEmitter() => IsTabStop = false;

    /// <summary>How long the press must last, in seconds of real time.</summary>
    [Setting] public float Duration { get; set; } = 1;

    public Signal<PointerEvent>? OnPointerHold { get; set; }

    public override void OnPointerDown(PointerEvent pointer) => StartTask(Hold(pointer));

    public override void OnPointerUp(PointerEvent pointer) => StopAllTasks();

    public override void OnPointerExit(PointerEvent pointer)
    {
        base.OnPointerExit(pointer);
        StopAllTasks();
    }

    private IEnumerator Hold(PointerEvent press)
    {
        yield return Wait.RealSeconds(Duration);
        OnPointerHold?.Invoke(press);
    }
}
