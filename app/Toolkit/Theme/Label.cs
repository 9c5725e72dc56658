namespace Kelvo.View;

/// <summary>A text in one of the program's fonts, the regular one unless another of <see cref="Fonts"/> is given.</summary>
public class Label : Text
{
    public Label(string content, int size, Color color, Binding? font = null)
    {
        Content = content;
        FontSize = size;
        Color = color;
        this[FontProperty] = font ?? Fonts.Regular;
    }

    public Label(Binding content, int size, Color color, Binding? font = null) : this("", size, color, font) =>
        this[ContentProperty] = content;
}

/// <summary>One of the <see cref="Glyphs"/>, in the middle of its element.</summary>
public sealed class Icon : Label
{
    public Icon(string glyph, int size, Color color) : base(glyph, size, color, Fonts.Icons) =>
        Alignment = Alignment.MiddleCenter;
}

/// <summary>Makes the texts that keep to one line.</summary>
public static class Lines
{
    /// <summary>The height of a line, in font sizes.</summary>
    private const float Height = 1.25f;

    /// <summary>
    /// The components that show a plain text, such as a name that the user typed, and end it in "…" where it does not fit.
    /// </summary>
    public static MarkupNode[] Of(
        Binding content, int size, Color color, Binding font, Alignment alignment = Alignment.MiddleLeft) =>
    [
        new LayoutElement { PreferredHeight = Height * size },
        new TextWithEllipsis
        {
            FontSize = size, Color = color, Alignment = alignment, IsRich = false,
            [TextWithEllipsis.ContentProperty] = content,
            [TextWithEllipsis.FontProperty] = font,
        },
    ];
}
