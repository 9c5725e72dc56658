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
