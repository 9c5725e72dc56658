namespace Kelvo.View;

/// <summary>Makes the buttons that show one of the <see cref="Glyphs"/>.</summary>
public static class IconButtons
{
    /// <summary>A bare glyph in a square of that size.</summary>
    public static Element Plain(string name, string glyph, Action onClick, float size = 21) =>
        Plain(name, new Icon(glyph, 11, Gray60), onClick, size);

    public static Element Plain(string name, Icon icon, Action onClick, float size = 21) =>
        Plain(name, icon, new Button { OnClick = { onClick } }, size);

    public static Element Plain(string name, Icon icon, Button button, float size = 21) =>
        new Square(size, [icon, .. PointerShade.Over(button, size / 2)]) { Name = name };

    /// <summary>The arrow that leads back, at the left end of a bar.</summary>
    public static Element Back(Action onClick)
    {
        var button = Plain("Back", Glyphs.Back, onClick);
        button.X = Fixed(21, anchor: 0, position: 2, pivot: 0);
        return button;
    }

    public static Element Round(string name, string glyph, Action onClick) =>
        new DefaultActionButtonTransform { Name = name, OnClick = { onClick }, Children = { Face(glyph, Gray60) } };

    /// <summary>The blue one, for what is advised.</summary>
    public static Element Primary(string name, string glyph, Action onClick) =>
        new PrimaryActionButtonTransform { Name = name, OnClick = { onClick }, Children = { Face(glyph, White) } };

    private static Element Face(string glyph, Color color) =>
        new() { X = Fill(), Y = Fill(), Children = { new Icon(glyph, 11, color) } };
}
