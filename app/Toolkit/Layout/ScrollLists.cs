namespace Kelvo.View;

/// <summary>Lists that scroll within their element, one cell for each item.</summary>
public static class ScrollLists
{
    /// <summary>The width in which a row fades into its white ground at either end, within the padding that rows have.</summary>
    private const float FadeWidth = 5;

    /// <summary>
    /// A row that scrolls sideways; its cells are as high as they like to be. In a wide window it keeps to the column of its
    /// page, at whose edges it fades, since they cannot be seen.
    /// </summary>
    public static Element Row(
        Binding items, DataTemplate cells, HorizontalLayoutGroup group, LayoutElement size, ScrollRect? scroll = null)
    {
        var content = new Element
        {
            X = Fixed(0, anchor: 0, pivot: 0), Y = Fill(),
            Children = { group, new ContentSizeFitter { Horizontal = ContentFit.Preferred, Vertical = ContentFit.Preferred } },
        };
        scroll ??= new ScrollRect();
        scroll.Vertical = false;
        var row = Viewport(scroll, Listing(content, items, cells), size);
        row.Children.Add([new RectMask(), Fade(side: 0), Fade(side: 1)]);
        return row;
    }

    /// <summary>A column or a grid that hangs from the top and takes the height that is left.</summary>
    public static Element Column(Binding items, DataTemplate cells, MarkupNode group, ScrollRect? scroll = null) =>
        Upright(Listing(Hanging([group]), items, cells), scroll ?? new ScrollRect());

    /// <summary>Such a column for a list that makes its own cells, as copies of a template.</summary>
    public static Element Column(MarkupNode group, Element template) => Upright(Hanging([group, template]), new ScrollRect());

    /// <summary>
    /// A thin bar at the right edge of the list's element, which can be taken over a broader strip. While all is in view it is
    /// not there.
    /// </summary>
    public static Element Bar(ScrollRect scroll)
    {
        scroll.VerticalVisibility = ScrollbarVisibility.AutoHide;
        var bar = new Scrollbar
        {
            Direction = TrackDirection.BottomToTop, Transition = ControlTransition.None,
            [Scrollbar.BodyProperty] = Bind(scroll, node => node.VerticalScrollbar),
        };
        var line = new CornerRadius { Radius = 0.5f, Color = new BlackFade40 { Destination = GrayWhite } };
        var handle = new Element
        {
            X = Fill(), Y = Fixed(0), [Element.BodyProperty] = Bind(bar, node => node.HandleRect),
            Children = { new Element { X = Fixed(1), Y = Fill(), Children = { line } } },
        };
        return new Element
        {
            Name = "Scrollbar", X = Fixed(7, anchor: 1, pivot: 1), Y = Fill(7, -7),
            Children = { new LayoutElement { IgnoreLayout = true }, bar, new Image { Color = Color.Clear }, handle },
        };
    }

    /// <param name="side">0 for the left end, 1 for the right one.</param>
    private static Element Fade(float side)
    {
        var inwards = 1 - 2 * side;
        var clear = GrayWhite with { A = 0 };
        var fade = new Quad(new(0, 0, GrayWhite), new(0, 1, GrayWhite), new(inwards, 1, clear), new(inwards, 0, clear));
        return new Element
        {
            X = Fixed(FadeWidth, anchor: side, pivot: side), Y = Fill(pivot: 0),
            Children = { new QuadImage { Quad = fade, RaycastTarget = false } },
        };
    }

    private static Element Hanging(MarkupNode[] nodes) => new()
    {
        X = Fill(), Y = Fixed(0, anchor: 1, pivot: 1),
        Children = { nodes, new ContentSizeFitter { Vertical = ContentFit.Preferred } },
    };

    private static Element Upright(Element content, ScrollRect scroll)
    {
        scroll.Horizontal = false;
        var column = Viewport(scroll, content, new LayoutElement { FlexibleHeight = 1 });
        column.Children.Add(new RectMask());
        return column;
    }

    private static Element Listing(Element content, Binding items, DataTemplate cells)
    {
        content.ItemTemplate = cells;
        content[Element.ItemsSourceProperty] = items;
        return content;
    }

    private static Element Viewport(ScrollRect scroll, Element content, LayoutElement size)
    {
        content[Element.BodyProperty] = Bind(scroll, node => node.Content);
        return new Element { Children = { scroll, size, new Image { Color = Color.Clear }, content } };
    }
}
