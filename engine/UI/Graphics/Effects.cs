using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>Clips the children, and their hits, to the element's rectangle.</summary>
public class RectClip : UIComponent, IHitFilter
{
    public bool AllowsHit(Vector2 screenPoint) => Rect.ContainsScreenPoint(screenPoint);
}

/// <summary>Clips the children to the shape of the element's graphic, and fades them with its tint. Masks nest.</summary>
public class ShapeMask : UIComponent, IHitFilter
{
    [Setting] public bool ShowsGraphic { get; set; } = true;

    public bool AllowsHit(Vector2 screenPoint) => Rect.Running<Graphic>() is null || Rect.ContainsScreenPoint(screenPoint);
}

/// <summary>Fades, disables or lets hits through an element and everything below it, while it is enabled.</summary>
public class GraphicGroup : UIComponent, IHitFilter
{
    [Setting] public float Alpha { get; set; } = 1;
    [Setting] public bool Interactable { get; set; } = true;
    [Setting] public bool TakesHits { get; set; } = true;

    public bool AllowsHit(Vector2 screenPoint) => TakesHits;
}
