namespace Kelvo.Engine.UI;

/// <summary>A control that is clicked.</summary>
public class ButtonControl : Control, IClickHandler
{
    public Signal Clicked { get; } = new();

    /// <summary>On a slow machine, a click may have been meant for what lay here before the button appeared.</summary>
    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (HasBeenSeen)
            Activate();
    }

    public override void Activate()
    {
        if (IsUsable)
            Clicked.Invoke();
    }
}
