/*
 * Builds the common frame of the carousel screens. A derived class calls BuildCarousel from its
 * constructor with its lines, a pager made by Pager and a binding for the delete button, and
 * supplies the three click handlers. The back button uses the inherited OnClickPrev.
 */
namespace Kelvo.Main.View;

/// <summary>A screen that pages through tiles, with two lines about the middle one above and its actions below.</summary>
public abstract class CarouselScreen : ColumnScreen
{
    /// <summary>
    /// The handlers are only handed over as delegates here and run on a click, so a derived
    /// constructor can call this.
    /// </summary>
    protected void BuildCarousel(Element[] lines, Element pager, Binding canDelete)
    {
        var delete = IconButtons.Round("Delete", Glyphs.Trash, OnClickDelete);
        // Only Delete depends on a binding, so that the last item can be kept; Rename and Add stay
        // active.
        delete[IsActiveProperty] = canDelete;
        BuildColumn(
            Bar(IconButtons.Back(OnClickPrev)),
            Half(
                new VerticalLayoutGroup
                {
                    ChildAlignment = Alignment.MiddleCenter, ExpandsHeight = false, Padding = new(Left: 8, Right: 8), Spacing = 2,
                },
                lines),
            pager,
            Half(
                new HorizontalLayoutGroup
                {
                    ChildAlignment = Alignment.LowerCenter, Padding = new(Bottom: 5), ExpandsWidth = false, ExpandsHeight = false,
                },
                [
                    delete,
                    IconButtons.Round("Rename", Glyphs.Pencil, OnClickRename),
                    IconButtons.Round("Add", Glyphs.Add, OnClickAdd),
                ]));
    }

    /// <summary>
    /// Runs from the button that canDelete shows or hides.
    /// </summary>
    protected abstract void OnClickDelete();

    protected abstract void OnClickRename();

    protected abstract void OnClickAdd();

    internal static Element Headline(Binding text) =>
        new() { Children = { Lines.Of(text, 9, TextOnWhite.High, Fonts.Bold, Alignment.MiddleCenter) } };

    protected static Element Caption(Binding text) =>
        new() { Children = { Lines.Of(text, 6, TextOnWhite.Medium, Fonts.Bold, Alignment.MiddleCenter) } };

    /// <summary>The tile with that index stands in the middle, and its neighbours stay visible beside it.</summary>
    internal static Element Pager<TTile>(Binding items, Binding index, Vector2 tileSize, float spacing = 0)
        where TTile : Element, new()
    {
        // Created before the other elements because the content and the viewport below both bind
        // to this one node.
        var pager = new StickyScrollRect { Vertical = false, [StickyScrollRect.IndexProperty] = index };
        // The row starts at the left edge with width 0, and the fitter widens it to its tiles.
        // Three tiles of 88 without spacing make 264, and the tile with index 2 begins at 176.
        var tiles = new Element
        {
            Name = "Tiles", X = Fixed(0, anchor: 0, pivot: 0), Y = Fill(),
            ItemTemplate = DataTemplate.Of<TTile>(), [ItemsSourceProperty] = items,
            Children =
            {
                new HorizontalLayoutGroup { Spacing = spacing },
                new ContentSizeFitter { Horizontal = ContentFit.Preferred },
                new StickyScrollRectContent { [StickyScrollRectContent.ScrollRectProperty] = Bind(pager, node => node.Body) },
            },
        };
        // The viewport is just one tile wide, while the pager around it takes the full width. That
        // puts a single tile in the middle and leaves room at its sides for the neighbours.
        return new Element
        {
            Name = "Pager",
            Children =
            {
                new LayoutElement { MinHeight = tileSize.Y },
                pager,
                new Image { Color = Color.Clear },
                new Element
                {
                    X = Fixed(tileSize.X), Y = Fill(), [BodyProperty] = Bind(pager, node => node.Viewport), Children = { tiles },
                },
            },
        };
    }

    /// <summary>
    /// Both halves have the same flexible height, so they share the spare room above and below the
    /// pager equally.
    /// </summary>
    private static Element Half(MarkupNode group, MarkupNode[] parts) =>
        new() { Children = { new LayoutElement { FlexibleHeight = 1 }, group, parts } };
}
