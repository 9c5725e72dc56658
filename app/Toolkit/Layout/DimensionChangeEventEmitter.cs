namespace Kelvo;

/// <summary>Raises an event with its rectangle for the first size that it has, and for each later one.</summary>
public sealed class DimensionChangeEventEmitter : UIComponent
{
    public Signal<UIRect>? OnDimensionChange { get; set; }

    protected override void OnResized() => OnDimensionChange?.Invoke(Rect);
}
