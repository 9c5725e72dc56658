using Kelvo.Engine.Markup;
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
        (body.OnSetDelta, body.OnTap) = (OnSetDelta, OnTap);
        (body.OnSetPan, body.OnSetPinch, body.OnSetCenter) = (OnSetPan, OnSetPinch, OnSetCenter);
    }
}
