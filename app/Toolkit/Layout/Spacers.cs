namespace Kelvo.View;

/// <summary>Empty elements that take the room which a row or a column has left.</summary>
public static class Spacers
{
    public static Element Wide() => new() { Children = { new LayoutElement { FlexibleWidth = 1 } } };

    public static Element Tall() => new() { Children = { new LayoutElement { FlexibleHeight = 1 } } };
}
