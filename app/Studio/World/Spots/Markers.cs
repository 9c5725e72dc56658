using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Keeps an element of the stage screen at a spot's point on the screen.</summary>
public abstract class SpotFollower : Component, ILateUpdate
{
    protected abstract Spot? Followed { get; }

    /// <summary>What is seen of the element: as a rule the card that it holds.</summary>
    protected virtual SceneTransform Shape => Owner.Children[0].Transform;

    void ILateUpdate.LateUpdate()
    {
        if (Followed.OrNull() is not { } spot)
            return;

        var point = spot.GetScreenPoint();
        Transform.Position = new Vector3(point, 0);
        if (point != Spot.OffScreen && Owner.GetComponentInParents<SpotArea>() is { } area)
            Transform.Position += new Vector3(area.WayIn((UIRect)Shape), 0);
    }
}

/// <summary>Keeps the interaction button at its spot.</summary>
public sealed class InteractionMarker : SpotFollower
{
    public InteractionSpot? targetInteraction;

    protected override Spot? Followed => targetInteraction;

    protected override SceneTransform Shape => Transform;
}

/// <summary>Keeps an item's card at the item.</summary>
public sealed class FactoryInfomation : SpotFollower
{
    public FactorySpot? factorySpot;

    protected override Spot? Followed => factorySpot;
}
