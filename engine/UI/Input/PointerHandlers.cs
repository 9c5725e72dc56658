namespace Kelvo.Engine.UI;

// An event goes to the topmost graphic's object or else to its nearest ancestor with a running handler, and to no other.

/// <summary>Told while a pointer is over its object or anything below it; every ancestor is told, not only the nearest.</summary>
public interface IHoverHandler
{
    void OnPointerEnter(PointerEvent pointer);

    void OnPointerExit(PointerEvent pointer);
}

/// <summary>Takes presses. A press also ends when a drag of another object takes it over.</summary>
public interface IPressHandler
{
    void OnPointerDown(PointerEvent pointer);

    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Takes a press that is released over the same object.</summary>
public interface IClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>Takes drags that begin on its object or below it.</summary>
public interface IDragHandler
{
    /// <summary>False for handles that follow the smallest movement; others let a shaky press stay a click.</summary>
    bool WaitsForThreshold => true;

    /// <summary>Runs at the press that may become a drag.</summary>
    void OnDragPossible(PointerEvent pointer)
    {
    }

    void OnDragBegin(PointerEvent pointer)
    {
    }

    void OnDrag(PointerEvent pointer);

    void OnDragEnd(PointerEvent pointer)
    {
    }
}

/// <summary>Takes the mouse wheel and two-finger scrolling.</summary>
public interface IWheelHandler
{
    void OnWheel(PointerEvent pointer);
}

/// <summary>Can keep a point of the screen from hitting its object and everything below it.</summary>
public interface IHitFilter
{
    bool AllowsHit(Vector2 screenPoint);
}
