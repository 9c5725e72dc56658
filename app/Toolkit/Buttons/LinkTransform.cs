namespace Kelvo.View;

/// <summary>Words that can be pressed. A pill shows around them under the pointer.</summary>
public sealed class LinkTransform : Element
{
    /// <summary>The room at both sides of the words.</summary>
    public const float Margin = 6;

    private const float Height = 18;

    /// <param name="shade">The pill's colour, on a dark ground.</param>
    public LinkTransform(Text words, Button button, Color? shade = null) => Build(
    [
        new LayoutElement { MinHeight = Height },
        new HorizontalLayoutGroup
        {
            Padding = new(Left: Margin, Right: Margin), ChildAlignment = Alignment.MiddleCenter,
            ExpandsWidth = false, ExpandsHeight = false,
        },
        .. PointerShade.Over(button, Height / 2, shade),
        new Element { Children = { words } },
    ]);
}
