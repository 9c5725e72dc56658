namespace Kelvo.View;

/// <summary>An element of that size, whether a layout group places it or it lies in the middle of its parent.</summary>
public sealed class Square : Element
{
    public Square(float side, params MarkupNode[] nodes)
    {
        X = Fixed(side);
        Y = Fixed(side);
        Children.Add(new LayoutElement { MinWidth = side, MinHeight = side, PreferredWidth = side, PreferredHeight = side });
        Children.Add(nodes);
    }
}
