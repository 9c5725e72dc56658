/*
 * Lets markup set the hold time and listen for the hold: Duration is mirrored onto the body, and
 * Initialize hands the body this node's own signal, so both raise the same one.
 */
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
