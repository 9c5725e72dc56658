/*
 * Covers the screen with white, a grey band above and a row of dots below, and lets one scroll
 * rect page through the tips. The pager lies over the whole page, while Tips lends it the viewport
 * and content that it moves. Its index is bound to TipIndex, whose setter tells every tip to
 * announce its colour again, and so the dots follow the pages. Tips and dots come from the same
 * Tips array and show only while HasExportedVRM is true.
 */
using Kelvo.Main.Studio.Stage.Progress;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Hides a stage while it is entered or left, and takes every touch. A drag anywhere on it turns the tips.</summary>
public sealed class ProgressTransform : Page<MainViewModel>
{
    /// <summary>The height of the grey band's lower edge, as a share of the screen's. The tips hang on that line.</summary>
    private const float BandEdge = 0.6f;

    private const float Margin = 7;

    /// <summary>
    /// Created in a field initialiser, thus before the constructor body runs, because Tips binds
    /// its elements to this very node.
    /// </summary>
    private readonly StickyScrollRect pager = new()
    {
        Vertical = false, [StickyScrollRect.IndexProperty] = Bind(main => main.Studio.Stage.Progress.TipIndex),
    };

    /// <summary>
    /// The band fills the height from 0.6 to the top and the dots' element fills it from the bottom
    /// to 0.6, so both meet at BandEdge. These heights are shares of the full screen, while the
    /// logo and the loading text sit in the safe area.
    /// </summary>
    public ProgressTransform() => Build(
        new Image { Color = White },
        pager,
        new Element { X = Fill(), Y = Fill(anchorMin: BandEdge), Children = { new Image { Color = Gray10 }, Tips() } },
        new Element
        {
            Name = "Dots", X = Across(Bind(main => main.SafeArea.X), Bind(main => main.SafeArea.Width)),
            Y = Fill(anchorMax: BandEdge), ItemTemplate = DataTemplate.Of<Dot>(),
            [IsActiveProperty] = Bind(main => main.Studio.Stage.HasExportedVRM),
            [ItemsSourceProperty] = Bind(main => main.Studio.Stage.Progress.Tips),
            Children =
            {
                new HorizontalLayoutGroup
                {
                    // The row hangs from the top of its element, so the dots lie 34 below the
                    // band's edge, aligned to the right.
                    ChildAlignment = Alignment.UpperRight, Spacing = 4, ExpandsWidth = false, ExpandsHeight = false,
                    Padding = new(Left: Margin, Right: Margin, Top: 34),
                },
            },
        },
        new Element { [FrameProperty] = Bind(main => main.SafeArea), Children = { Brand(), Corner() } });

    /// <summary>
    /// With anchor and pivot both 0, the position is the left edge and the size is the width. This
    /// keeps an element within the safe area sideways while its height still follows the full
    /// screen.
    /// </summary>
    private static FixedLayout Across(Binding left, Binding width) =>
        new() { Anchor = 0, Pivot = 0, [FixedLayout.PositionProperty] = left, [FixedLayout.SizeProperty] = width };

    private static Element Brand() => new()
    {
        X = Fill(), Y = Fill(),
        Children =
        {
            new HorizontalLayoutGroup { ExpandsWidth = false, ExpandsHeight = false },
            Padded(new Icon(Glyphs.LogoWireframe, 40, Gray30), new(Left: 6, Top: 18)),
            Padded(new Icon(Glyphs.Stars, 12, new Color32(255, 206, 0)), new(Right: 6, Top: 11)),
        },
    };

    /// <summary>
    /// The padding shifts the icon inside its own cell, which lets the two icons of a row hang at
    /// different heights, 18 and 11 from the top.
    /// </summary>
    private static Element Padded(Text text, Padding padding) => new()
    {
        Children =
        {
            new VerticalLayoutGroup { Padding = padding, ExpandsWidth = false, ExpandsHeight = false },
            new Element { Children = { text } },
        },
    };

    private static Element Corner() => new()
    {
        X = Fill(), Y = Fill(),
        Children =
        {
            new VerticalLayoutGroup
            {
                ChildAlignment = Alignment.LowerRight, ExpandsWidth = false, ExpandsHeight = false,
                Padding = new(Right: Margin, Bottom: 12), Spacing = 2,
            },
            new Element { Children = { new Icon(Glyphs.Logo, 20, Gray60) } },
            new Element
            {
                Children = { new Label(Bind(main => main.Messages.Main.View.Studio.Stage.ProgressTransform.Loading), 5, Gray60) },
            },
        },
    };

    /// <summary>
    /// Anchored at 0 in the band with no height, this element is the band's lower edge itself. It
    /// serves as the pager's viewport, so a page is as wide as the screen.
    /// </summary>
    private Element Tips() => new()
    {
        Name = "Tips", X = Fill(), Y = Fixed(0, anchor: 0, pivot: 1),
        [BodyProperty] = Bind(pager, node => node.Viewport),
        [IsActiveProperty] = Bind(main => main.Studio.Stage.HasExportedVRM),
        Children =
        {
            new Element
            {
                // The right anchor is the number of tips, counted in viewport widths: four tips
                // make the content four viewports wide, and the layout group shares that out as
                // one viewport for each page.
                X = new FillLayout { [FillLayout.AnchorMaxProperty] = Bind(main => main.Studio.Stage.Progress.Tips.Length) },
                Y = Fill(), ItemTemplate = DataTemplate.Of<TipPage>(),
                [BodyProperty] = Bind(pager, node => node.Content),
                [ItemsSourceProperty] = Bind(main => main.Studio.Stage.Progress.Tips),
                Children = { new HorizontalLayoutGroup() },
            },
        },
    };

    /// <summary>A line of no height: the title grows upward from it, and the body downward.</summary>
    private sealed class TipPage : Page<TipViewModel>
    {
        /// <summary>
        /// The title's bottom edge sits 4 above the line (pivot 0) and the body's top edge 4 below
        /// it (pivot 1). Extra lines of text therefore grow away from the line and never into each
        /// other.
        /// </summary>
        public TipPage() => Build(
            Row(Fixed(0, anchor: 0, position: 4, pivot: 0), new Label(
                Bind(tip => tip.Title), 9, new TextHighEmphasis { Destination = Gray10 }, Fonts.Bold)
            {
                LineSpacing = 1.4f, Alignment = Alignment.LowerLeft,
            }),
            Row(Fixed(0, anchor: 0, position: -4, pivot: 1), new Label(
                Bind(tip => tip.Body), 6, new TextMediumEmphasis { Destination = Gray10 })
            {
                LineSpacing = 1.57f, Alignment = Alignment.UpperLeft,
            }));

        /// <summary>
        /// The fitter sets the height from the text, and the pivot given in y decides which way it
        /// grows. The width is that of the safe area, as the page itself spans the full screen.
        /// </summary>
        private static Element Row(AxisLayout y, Text text) => new()
        {
            X = Across(Bind(tip => tip.Progress.Main.SafeArea.X), Bind(tip => tip.Progress.Main.SafeArea.Width)), Y = y,
            Children =
            {
                new VerticalLayoutGroup { Padding = new(Left: Margin, Right: Margin) },
                new ContentSizeFitter { Vertical = ContentFit.Preferred },
                new Element { Children = { text } },
            },
        };
    }

    private sealed class Dot : Page<TipViewModel>
    {
        /// <summary>
        /// The colour comes from comparing the tip's index with TipIndex: at TipIndex 2 the third
        /// dot is blue and the others are pale.
        /// </summary>
        public Dot() => Build(
            new LayoutElement { PreferredWidth = 4, PreferredHeight = 4 },
            new CornerRadius { Radius = 2, [CornerRadius.ColorProperty] = Bind(tip => tip.Color) });
    }
}
