using Kelvo.Events;

namespace Kelvo.Touch.View;

/// <summary>
/// Puts a <see cref="Touch.TransformGesture"/> on an element, which needs a graphic to be touched, if only a clear one.
/// </summary>
public sealed class TransformGesture : ComponentNode<Touch.TransformGesture>
{
    public Vector2Event OnSetDelta { get; } = new();
    public Vector2Event OnSetPan { get; } = new();
    public FloatEvent OnSetPinch { get; } = new();
    public Vector2Event OnSetCenter { get; } = new();
    public Vector2Event OnTap { get; } = new();

    protected override void Initialize()
    {
        base.Initialize();
        var body = Body!;
        body.OnSetDelta = OnSetDelta;
        body.OnTap = OnTap;
        body.OnSetPan = OnSetPan;
        body.OnSetPinch = OnSetPinch;
        body.OnSetCenter = OnSetCenter;
    }
}
