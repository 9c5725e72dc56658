namespace Kelvo.Main.View;

/// <summary>A screen whose white ground covers the window, while its content is a column over the safe area.</summary>
public abstract class ColumnScreen : Page<MainViewModel>
{
    /// <summary>In a window that is wider than this, lists keep to the middle.</summary>
    protected const float ListWidth = 260;

    /// <summary>A list that nothing follows stays visible below the safe area, down to the edge of any window.</summary>
    private const float Overhang = 2000;

    protected void BuildColumn(params MarkupNode[] rows)
    {
        X = Fill();
        Y = Fill();
        Build(new Image { Color = GrayWhite }, new Element
        {
            [FrameProperty] = Bind(main => main.SafeArea),
            Children = { new VerticalLayoutGroup { ExpandsHeight = false, PaddingTop = 3 }, rows },
        });
    }

    protected static Element Bar(params MarkupNode[] parts) =>
        new() { Name = "Bar", Children = { new LayoutElement { MinHeight = 19, PreferredHeight = 19 }, parts } };

    /// <summary>The bar with the screen's title, and the arrow that leaves the screen.</summary>
    protected Element TitleBar(Binding title) => Bar(
        new Element
        {
            X = Fill(23, -23), Y = Fill(),
            Children = { Lines.Of(title, 7, TextOnWhite.High, Fonts.Bold, Alignment.MiddleCenter) },
        },
        IconButtons.Back(OnClickPrev));

    protected virtual void OnClickPrev() => Model.PopMode();

    /// <summary>The rows in a column that scrolls, and takes the height that is left.</summary>
    /// <param name="isLast">Whether nothing lies below the list.</param>
    protected static Element List(MarkupNode[] rows, bool isLast = true)
    {
        var scroll = new ScrollRect { Horizontal = false };
        var content = new Element
        {
            Name = "Content", X = Fill(), Y = Fixed(0, anchor: 1, pivot: 1), [BodyProperty] = Bind(scroll, list => list.Content),
            Children =
            {
                new VerticalLayoutGroup { ChildAlignment = Alignment.UpperCenter, ExpandsWidth = false },
                new ContentSizeFitter { Vertical = ContentFit.Preferred },
                new Element
                {
                    Children =
                    {
                        new LayoutElement { PreferredWidth = ListWidth, FlexibleWidth = 0 }, new VerticalLayoutGroup(), rows,
                    },
                },
            },
        };
        return new Element
        {
            Name = "List",
            Children =
            {
                scroll,
                new LayoutElement { FlexibleHeight = 1 },
                new Image { Color = Color.Clear },
                new Element { X = Fill(), Y = Fill(isLast ? -Overhang : 0), Children = { new RectMask(), content } },
                ScrollLists.Bar(scroll),
            },
        };
    }
}
