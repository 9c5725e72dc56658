/*
 * Passes the calls that Pointer makes on its element on to signals, which listeners can join
 * without a handler class of their own. On a plain release over the element, Released comes first,
 * then Clicked, then DragEnded if a drag was running.
 */
namespace Kelvo.Engine.UI;

/// <summary>Hands the presses, clicks and drags of its element to listeners; none of them reaches an ancestor.</summary>
public class PointerTrigger : UIComponent, IHoverHandler, IPressHandler, IClickHandler, IDragHandler
{
    public Signal<PointerEvent> Entered { get; } = new();
    public Signal<PointerEvent> Exited { get; } = new();
    public Signal<PointerEvent> Pressed { get; } = new();
    public Signal<PointerEvent> Released { get; } = new();
    public Signal<PointerEvent> Clicked { get; } = new();
    public Signal<PointerEvent> DragBegan { get; } = new();
    public Signal<PointerEvent> Dragged { get; } = new();
    public Signal<PointerEvent> DragEnded { get; } = new();

    /// <summary>
    /// Makes Pointer's threshold 0, so the first move that is not zero raises DragBegan and then
    /// Dragged. A press held by this same object outlives that, so a drag released over it still
    /// raises Clicked.
    /// </summary>
    bool IDragHandler.WaitsForThreshold => false;

    void IHoverHandler.OnPointerEnter(PointerEvent pointer) => Entered.Invoke(pointer);

    void IHoverHandler.OnPointerExit(PointerEvent pointer) => Exited.Invoke(pointer);

    void IPressHandler.OnPointerDown(PointerEvent pointer) => Pressed.Invoke(pointer);

    void IPressHandler.OnPointerUp(PointerEvent pointer) => Released.Invoke(pointer);

    void IClickHandler.OnPointerClick(PointerEvent pointer) => Clicked.Invoke(pointer);

    void IDragHandler.OnDragBegin(PointerEvent pointer) => DragBegan.Invoke(pointer);

    void IDragHandler.OnDrag(PointerEvent pointer) => Dragged.Invoke(pointer);

    void IDragHandler.OnDragEnd(PointerEvent pointer) => DragEnded.Invoke(pointer);
}
