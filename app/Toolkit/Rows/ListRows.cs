namespace Kelvo.View;

/// <summary>The parts that the rows of all lists share.</summary>
public static class ListRows
{
    /// <summary>The room at both ends of a row.</summary>
    public const float Margin = 7;

    private const float Spacing = 4;

    /// <summary>The cells side by side, and a line below them that starts under the first.</summary>
    public static MarkupNode[] Ruled(params MarkupNode[] cells) =>
        [new VerticalLayoutGroup { ExpandsHeight = false }, Cells(bottom: 4, cells), Divider(Margin)];

    public static Element Cells(float bottom, params MarkupNode[] cells) => new()
    {
        Children =
        {
            new LayoutElement { MinHeight = 20 },
            new HorizontalLayoutGroup
            {
                Padding = new(Left: Margin, Right: Margin, Top: 5, Bottom: bottom), Spacing = Spacing,
                ChildAlignment = Alignment.MiddleLeft, ExpandsWidth = false, ExpandsHeight = false,
            },
            cells,
        },
    };

    public static Element Divider(float inset) => new()
    {
        Children =
        {
            new LayoutElement { MinHeight = 1, PreferredHeight = 1 },
            new Element { X = Fill(inset), Y = Fill(), Children = { new Image { Color = Gray20 } } },
        },
    };

    /// <summary>The cell that takes the width which the others leave.</summary>
    public static Element Title(Binding text) => new()
    {
        Children = { new LayoutElement { PreferredWidth = 0, FlexibleWidth = 1 }, Lines.Of(text, 6, Gray90, Fonts.Bold) },
    };

    /// <summary>A square picture with round corners, which keeps a margin's distance from the next cell.</summary>
    public static Element Picture(MarkupNode picture, float size, float radius) => new()
    {
        Children =
        {
            new LayoutElement { MinWidth = size + Margin - Spacing, MinHeight = size },
            new Element
            {
                X = Fixed(size, anchor: 0, pivot: 0), Y = Fixed(size),
                Children =
                {
                    new CornerRadius { Color = Gray10, Radius = radius },
                    new Mask(),
                    new Element { X = Fill(), Y = Fill(), Children = { picture } },
                },
            },
        },
    };

    public static Element Detail(Binding text) => new() { Children = { Lines.Of(text, 6, Gray40, Fonts.Bold) } };

    /// <summary>The arrow that says that the row leads on.</summary>
    public static Element Chevron() => new PrevTransform
    {
        Color = Gray40, Size = 7, LocalEulerAngles = new Vector3(0, 0, 180),
        Children = { new LayoutElement { MinWidth = 7, PreferredWidth = 7, PreferredHeight = 7 } },
    };

    public static Element Check(Binding isShown) =>
        new() { Name = "Check", [Element.IsActiveProperty] = isShown, Children = { new Icon(Glyphs.Check, 7, OrvaneBlue) } };

    /// <summary>The small heading of the rows that follow, and perhaps a link at its right end.</summary>
    public static Element Heading(Binding text, float top, params LinkTransform[] links) => new()
    {
        Children =
        {
            new HorizontalLayoutGroup
            {
                Padding = new(Left: Margin, Right: Margin - LinkTransform.Margin, Top: top, Bottom: 2),
                ChildAlignment = Alignment.MiddleLeft, ExpandsWidth = false, ExpandsHeight = false,
            },
            new Element { Children = { new LayoutElement { FlexibleWidth = 1 }, Lines.Of(text, 5, Gray40, Fonts.Bold) } },
            links,
        },
    };

    /// <summary>One row for each item, from the top.</summary>
    public static Element Of<TRow>(Binding items, VerticalLayoutGroup? group = null) where TRow : Element, new() => new()
    {
        ItemTemplate = DataTemplate.Of<TRow>(), [Element.ItemsSourceProperty] = items,
        Children = { group ?? new VerticalLayoutGroup() },
    };

    /// <summary>Makes the whole row a button.</summary>
    public static MarkupNode[] Pressable(Action onClick) => PointerShade.Over(new Button { OnClick = { onClick } }, radius: 0);
}
