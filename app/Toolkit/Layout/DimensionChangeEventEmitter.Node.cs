namespace Kelvo.View;

/// <summary>Tells a page the first size of its element, and each later one.</summary>
public sealed class DimensionChangeEventEmitter : ComponentNode<Kelvo.DimensionChangeEventEmitter>
{
    public Signal<UIRect> OnDimensionChange { get; } = new();

    protected override void Initialize()
    {
        base.Initialize();
        Body!.OnDimensionChange = OnDimensionChange;
    }
}
