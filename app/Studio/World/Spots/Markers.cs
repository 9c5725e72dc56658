using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Keeps an element of the stage screen at a spot's point on the screen.</summary>
public abstract class SpotFollower : Component, ILateUpdate
{
    protected abstract Spot? Followed { get; }

    void ILateUpdate.LateUpdate()
    {
        if (Followed.OrNull() is { } spot)
            Transform.Position = new Vector3(spot.GetScreenPoint(), 0);
    }
}

/// <summary>Keeps the interaction button at its spot.</summary>
public sealed class InteractionMarker : SpotFollower
{
    public InteractionSpot? targetInteraction;

    protected override Spot? Followed => targetInteraction;
}

/// <summary>Keeps an item's card at the item.</summary>
public sealed class FactoryInfomation : SpotFollower
{
    public FactorySpot? factorySpot;

    protected override Spot? Followed => factorySpot;
}
