namespace Kelvo.UI.View;

/// <summary>Puts a <see cref="TextSizeLimit"/> on the element of a text.</summary>
public sealed class TextSizeLimitNode : ComponentNode<TextSizeLimit>
{
    public static readonly BindableProperty<Vector2> LimitProperty =
        Mirror(nameof(Limit), Vector2.Zero, (body, value) => body.Limit = value);

    public Vector2 Limit { get => GetValue(LimitProperty); set => SetValue(LimitProperty, value); }
}
