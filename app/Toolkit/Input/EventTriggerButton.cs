namespace Kelvo.Studio.UI.Controller;

/// <summary>A button for what lasts as long as it is held: it reports press and release apart, and has no pressed look.</summary>
public sealed class EventTriggerButton : Control
{
    private bool isHeld;

    public EventTriggerButton() => IsTabStop = false;

    public Signal OnPointerDownEvent { get; set; } = new();

    /// <summary>Also raised when the button is hidden while it is held.</summary>
    public Signal OnPointerUpEvent { get; set; } = new();

    public override void OnPointerDown(PointerEvent pointer)
    {
        isHeld = true;
        OnPointerDownEvent.Invoke();
    }

    public override void OnPointerUp(PointerEvent pointer) => Release();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (isHeld)
            Release();
    }

    private void Release()
    {
        isHeld = false;
        OnPointerUpEvent.Invoke();
    }
}
