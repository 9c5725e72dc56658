/*
 * Lets a page listen for press and release through signals that the node owns.
 */
namespace Kelvo.Studio.UI.Controller.View;

/// <summary>Puts a <see cref="Controller.EventTriggerButton"/> on an element.</summary>
public sealed class EventTriggerButton : ControlNode<Controller.EventTriggerButton>
{
    public Signal OnPointerDownEvent { get; } = new();
    public Signal OnPointerUpEvent { get; } = new();

    protected override void Initialize()
    {
        base.Initialize();
        // These replace the component's own signals, so handlers belong on the node.
        Body!.OnPointerDownEvent = OnPointerDownEvent;
        Body.OnPointerUpEvent = OnPointerUpEvent;
    }
}
