namespace Kelvo.Studio.World.View;

/// <summary>Moves its element to an interaction spot's point on the screen.</summary>
public sealed class InteractionMarker : ComponentNode<World.InteractionMarker>
{
    public static readonly BindableProperty<InteractionSpot?> TargetInteractionProperty =
        Mirror<InteractionSpot?>(nameof(TargetInteraction), null, (body, value) => body.targetInteraction = value);

    public InteractionSpot? TargetInteraction
    {
        get => GetValue(TargetInteractionProperty);
        set => SetValue(TargetInteractionProperty, value);
    }
}

/// <summary>Moves its element to a factory spot's point on the screen.</summary>
public sealed class FactoryInfomation : ComponentNode<World.FactoryInfomation>
{
    public static readonly BindableProperty<FactorySpot?> TargetFactorySpotProperty =
        Mirror<FactorySpot?>(nameof(TargetFactorySpot), null, (body, value) => body.factorySpot = value);

    public FactorySpot? TargetFactorySpot
    {
        get => GetValue(TargetFactorySpotProperty);
        set => SetValue(TargetFactorySpotProperty, value);
    }
}
