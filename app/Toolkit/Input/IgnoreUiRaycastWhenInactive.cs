namespace Kelvo;

/// <summary>Lets touches hit its element only while the element's object is active.</summary>
public sealed class IgnoreUiRaycastWhenInactive : UIComponent, IHitFilter
{
    public bool AllowsHit(Vector2 screenPoint) => Owner.IsActiveInHierarchy;
}
