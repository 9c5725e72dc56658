namespace Kelvo.UI.View;

/// <summary>Marks the element that holds a pager's pages; <see cref="ScrollRect"/> is bound to the pager's body.</summary>
public sealed class StickyScrollRectContent : ComponentNode<UI.StickyScrollRectContent>
{
    public static readonly BindableProperty<UI.StickyScrollRect?> ScrollRectProperty =
        Mirror<UI.StickyScrollRect?>(nameof(ScrollRect), null, (body, value) => body.ScrollRect = value);

    public UI.StickyScrollRect? ScrollRect { get => GetValue(ScrollRectProperty); set => SetValue(ScrollRectProperty, value); }
}
