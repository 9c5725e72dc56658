/*
 * Builds the prompt in two layers: a shade as wide as the whole window, and over it a column that
 * is held inside the safe area. The column is aligned to its lower edge and stacks the message on
 * the drawing. In the drawing, plane, arrows and phone lie on top of one another, since their
 * element has no layout group.
 */
namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Asks the user to scan the floor: a message and a drawing over a shade along the window's lower edge.</summary>
public sealed class ScanPromptTransform : Page<MainViewModel>
{
    /// <summary>
    /// Both the size of the glyph and the side of the square that it masks; the two must agree.
    /// </summary>
    private const int PlaneSize = 56;

    public ScanPromptTransform()
    {
        X = Fill();
        Y = Fill();
        // The shade comes first so that it is drawn beneath the words, and stays outside the safe
        // area's frame so that it reaches the window's edges.
        Build(Fade(), new Element
        {
            Name = "GraphicsAndText", [FrameProperty] = Bind(main => main.SafeArea),
            Children =
            {
                new VerticalLayoutGroup
                {
                    ChildAlignment = Alignment.LowerCenter, ExpandsHeight = false, Padding = new(Top: 18, Bottom: 18),
                    Spacing = 9,
                },
                Spacers.Tall(),
                Message(),
                Graphics(),
            },
        });
    }

    private static Element Fade()
    {
        // Both ends are black and differ only in alpha, so no other tint appears between them.
        // Halfway up the 98 units the alpha is about 0.32.
        var (dark, clear) = (Color.Black with { A = 0.64f }, Color.Black with { A = 0 });
        return new Element
        {
            Name = "Fade", X = Fill(pivot: 0), Y = Fixed(98, anchor: 0, pivot: 0),
            Children = { new QuadImage { Quad = new(new(0, 0, dark), new(0, 1, clear), new(1, 1, clear), new(1, 0, dark)) } },
        };
    }

    /// <summary>The words have a dark plate of their own: the shade has all but ended there, and a floor may be bright.</summary>
    private static Element Message()
    {
        var words = Bind(main => main.Messages.Main.View.Studio.Stage.ScanPromptTransform.Text);
        var label = new Label(words, 7, GrayWhite, Fonts.Bold) { Alignment = Alignment.MiddleCenter, LineSpacing = 1.1f };
        var plate = new Element
        {
            Children =
            {
                new CornerRadius { Radius = 6, Color = StageButtons.Glass with { A = 0.64f } },
                new VerticalLayoutGroup
                {
                    Padding = new(Left: 9, Right: 9, Top: 5, Bottom: 5), ExpandsWidth = false, ExpandsHeight = false,
                },
                new Element { Name = "Text", Children = { label } },
            },
        };
        // The outer element may be as wide as the column, while the plate in it is centred and not
        // widened, so the dark ground ends 9 units beside the words.
        return new Element
        {
            Children =
            {
                new VerticalLayoutGroup { ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false, ExpandsHeight = false },
                plate,
            },
        };
    }

    /// <summary>
    /// The layout sets aside a height of 48 for a plane of 56, so the plane's square reaches 8
    /// units beyond its place.
    /// </summary>
    private static Element Graphics() => new()
    {
        Name = "Graphics",
        Children =
        {
            new LayoutElement { PreferredWidth = PlaneSize, PreferredHeight = 48 },
            Plane(),
            new Element { Name = "Arrows", Children = { new Icon(Glyphs.ARArrows, 44, new WhiteFade60()) } },
            new Element { Name = "Phone", Children = { new Icon(Glyphs.ARPhone, 18, new Color32(218, 218, 218)) } },
        },
    };

    /// <summary>The glyph is only a mask, through which a white shows that fades into the distance.</summary>
    private static Element Plane()
    {
        // The upper corners lie at 0.5, so the white covers the lower 28 of the 56 units and fades
        // from 0.84 to 0.32 on the way up. Whatever the glyph has above the middle stays unseen,
        // as the mask does not draw it.
        var (near, far) = (Color.White with { A = 0.84f }, Color.White with { A = 0.32f });
        var white = new QuadImage { Quad = new(new(0, 0, near), new(0, 0.5f, far), new(1, 0.5f, far), new(1, 0, near)) };
        return new Element
        {
            Name = "Plane", X = Fixed(PlaneSize), Y = Fixed(PlaneSize),
            Children =
            {
                new Icon(Glyphs.ARPlane, PlaneSize, Color.White) { Wraps = false, Truncates = false },
                new Mask { ShowsGraphic = false },
                new Element { X = Fill(pivot: 0), Y = Fill(pivot: 0), Children = { white } },
            },
        };
    }
}
