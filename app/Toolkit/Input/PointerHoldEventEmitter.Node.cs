using Kelvo.Engine;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;

namespace Kelvo.View;

/// <summary>Tells a page that its element has been pressed and held.</summary>
public sealed class PointerHoldEventEmitter : ComponentNode<Kelvo.PointerHoldEventEmitter>
{
    public static readonly BindableProperty<float> DurationProperty =
        Mirror(nameof(Duration), 1f, (body, value) => body.Duration = value);

    public float Duration { get => GetValue(DurationProperty); set => SetValue(DurationProperty, value); }

    public Signal<PointerEvent> OnPointerHold { get; } = new();

    protected override void Initialize()
    {
        base.Initialize();
        Body!.OnPointerHold = OnPointerHold;
    }
}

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
