/*
 * Connects eight pointer events of its component to signals that a page can listen to. Initialize
 * makes the connections after the base class has copied the settings; it declares no settings of
 * its own.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>Hands the pointer's events on its element to a page.</summary>
public class EventTrigger : ComponentNode<PointerTrigger>
{
    /// <summary>
    /// The signals are made with the node, before there is a component, so handlers can be added
    /// while the page is still being built.
    /// </summary>
    public Signal<PointerEvent> OnPointerEnter { get; } = new();
    public Signal<PointerEvent> OnPointerExit { get; } = new();
    public Signal<PointerEvent> OnPointerDown { get; } = new();
    public Signal<PointerEvent> OnPointerUp { get; } = new();
    public Signal<PointerEvent> OnPointerClick { get; } = new();
    public Signal<PointerEvent> OnBeginDrag { get; } = new();
    public Signal<PointerEvent> OnDrag { get; } = new();
    public Signal<PointerEvent> OnEndDrag { get; } = new();

    protected internal override void Initialize()
    {
        base.Initialize();
        // Needs the component that Attach has added; each read of Body looks the property up
        // again, so it is kept in a local.
        var trigger = Body!;
        trigger.Entered.Add(OnPointerEnter);
        trigger.Exited.Add(OnPointerExit);
        trigger.Pressed.Add(OnPointerDown);
        trigger.Released.Add(OnPointerUp);
        trigger.Clicked.Add(OnPointerClick);
        trigger.DragBegan.Add(OnBeginDrag);
        trigger.Dragged.Add(OnDrag);
        trigger.DragEnded.Add(OnEndDrag);
    }
}
