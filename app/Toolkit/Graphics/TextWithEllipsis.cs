namespace Kelvo.UI;

/// <summary>A text that is never cut off silently: what does not fit is drawn as "…", while its text stays whole.</summary>
public sealed class TextWithEllipsis : TextGraphic
{
    public TextWithEllipsis() => Ellipsis = true;
}
