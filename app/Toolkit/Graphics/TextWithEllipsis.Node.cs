namespace Kelvo.UI.View;

/// <summary>A label that ends in "…" where it does not fit.</summary>
public sealed class TextWithEllipsis : TextNode<UI.TextWithEllipsis>
{
    protected override object? DefaultOf(BindableProperty property) =>
        property == ContentProperty ? "New Text" : base.DefaultOf(property);
}
