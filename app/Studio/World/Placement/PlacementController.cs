using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Placement;

/// <summary>Holds a further model until the user confirms its place.</summary>
public sealed class PlacementController : Component
{
    public SceneObject? PlaceObject { get => field.OrNull(); private set; }

    public void SetPlaceObject(SceneObject model) => PlaceObject = model;

    public bool TryPlacement()
    {
        PlaceObject = null;
        return IsActiveAndEnabled;
    }
}
