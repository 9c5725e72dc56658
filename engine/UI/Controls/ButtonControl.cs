/*
 * Funnels pointer clicks and Enter or Space into one signal.
 */
namespace Kelvo.Engine.UI;

/// <summary>A control that is clicked.</summary>
public class ButtonControl : Control, IClickHandler
{
    public Signal Clicked { get; } = new();

    public virtual void OnPointerClick(PointerEvent pointer) => Activate();

    public override void Activate()
    {
        // OnKey doesn't check this, so keys too are refused here.
        if (IsUsable)
            Clicked.Invoke();
    }
}
