/*
 * Checks the drawing pieces of the toolkit: blended colours, rounded meshes, outlines, shortened
 * text, the icon font and canvas scaling. Mesh tests compare exact vertex and index counts, while
 * pixel tests show a shape over a white image, draw a frame and sample points measured from the
 * middle of its box, whose edges lie 50 units away.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Tests;

public sealed class GraphicsTests : PageTest
{
    /// <summary>
    /// In the second case alpha 0.32 over 0.5 gives 0.32 + 0.5 × 0.68 = 0.66, and white contributes
    /// 0.5 × 0.68 / 0.66 = 0.5152. In the third the destination is itself a blend over white.
    /// </summary>
    [Fact]
    public void Translucent_colours_are_laid_over_their_destination_and_nest()
    {
        (Color Actual, Color Expected)[] cases =
        [
            (new BlackFade40(), new(0, 0, 0, 0.32f)),
            (new BlackFade40 { Destination = White with { A = 0.5f } }, new(0.5152f, 0.5152f, 0.5152f, 0.66f)),
            (new TextMediumEmphasis { Destination = new BlackFade30 { Destination = White } }, new(0.3024f, 0.3024f, 0.3024f)),
            (new OrvaneBlueFade40 { Destination = White }, new(0.68f, 0.8682f, 0.9937f)),
            (new WhiteFade50 { Destination = GrayBlack }, new(0.68f, 0.68f, 0.68f)),
            (new Gray10Fade40 { Destination = Gray10 }, Gray10),
        ];

        Assert.All(cases, pair => AssertNear(pair.Expected.ToVector(), pair.Actual.ToVector(), 1e-4f));
    }

    [Fact]
    public void A_square_with_oversized_radii_is_a_disc_and_nothing_without_its_sprite()
    {
        var shape = new CornerRadius { Radius = 500, Color = OrvaneBlue };
        var disc = Show(new Element { Children = { new Image(), new Element { Children = { shape } } } });
        var picture = Host.Draw();

        Assert.Equal((20, 54), (shape.Body!.Mesh.Vertices.Count, shape.Body.Mesh.Indices.Count));
        // One direction in each quadrant: 25, 115, 205 and 295 degrees. The radius is held to half
        // the box, so 49 is inside the disc, while 51 still falls on the white square behind it.
        for (var degrees = 25; degrees < 360; degrees += 90)
        {
            var direction = new Vector2(MathF.Cos(degrees * MathF.PI / 180), MathF.Sin(degrees * MathF.PI / 180));
            Assert.Equal(((Color32)OrvaneBlue, (Color32)White), (At(direction * 49), At(direction * 51)));
        }

        shape.Sprite = null;
        Assert.Empty(shape.Body.Mesh.Vertices);

        // The pattern always matches and only gives the point a name, so default is never
        // returned.
        Color32 At(Vector2 offset) => PointOf(disc, offset.X, offset.Y) is var at ? picture[(int)at.X, (int)at.Y] : default;
    }

    /// <summary>
    /// Quarter arcs of radius 10 are 15.7 units long, so a corner has 16 segments and 17 points, 68
    /// in all. Two rings make 136 vertices, and two triangles for each point 136 triangles; the
    /// fill adds 68 rim points and a middle one. A negative radius still gives 12 points a ring.
    /// </summary>
    [Theory]
    [InlineData(10, false, 136, 136)]
    [InlineData(10, true, 136 + 69, 136 + 68)]
    [InlineData(-5, false, 24, 24)]
    public void An_outline_has_about_one_segment_for_each_unit_of_its_arcs(
        float radius, bool isFilled, int vertices, int triangles)
    {
        var border = new Border { Radius = radius, Width = 2, FillEnabled = isFilled };
        Show(new Element { Children = { border } });

        Assert.Equal((vertices, triangles), (border.Body!.Mesh.Vertices.Count, border.Body.Mesh.Indices.Count / 3));
    }

    [Fact]
    public void An_outline_wider_than_its_radius_has_a_sharp_inner_corner_where_its_fill_begins()
    {
        var border = new Border { TopRight = 4, Width = 10, Color = Assertive, FillEnabled = true, FillColor = Blue10 };
        var box = Show(new Element { Children = { new Image(), new Element { Children = { border } } } });
        var picture = Host.Draw();

        // Along the diagonal the inner edge is 40 from the middle, between 39.2 and 41. The point
        // at 49.8 is 5.4 from the arc's centre at 46, outside its radius of 4, so the white shows.
        // The opposite corner has no radius and is covered to its tip.
        var seen = new[] { 39.2f, 41, 49.8f, -49.5f }.Select(along => PointOf(box, along, along))
            .Select(at => picture[(int)at.X, (int)at.Y]);
        Assert.Equal(
            [(Color32)Blue10, (Color32)Assertive, (Color32)White, (Color32)Assertive], seen, (a, b) => Gallery.AreAlike(a, b));
    }

    [Fact]
    public void A_text_that_does_not_fit_is_drawn_with_an_ellipsis_and_stays_whole()
    {
        var label = new TextWithEllipsis { Content = "ABCDEFGHIJKLMNOP", FontSize = 8 };
        var box = Show(new Element { X = Fixed(30), Y = Fixed(11), Children = { label } });
        Assert.Matches("^ABC.{0,3}…$", TextsOf(box).Single());
        Assert.Equal("ABCDEFGHIJKLMNOP", label.Body!.Text);

        box.X = Fixed(150);
        Host.Step();
        Assert.Equal(["ABCDEFGHIJKLMNOP"], TextsOf(box));
    }

    [Fact]
    public void Every_icon_is_in_the_icon_font()
    {
        using var font = SkiaSharp.SKTypeface.FromFile(BuiltInResources.Require("Fonts/kelvo-icons.ttf"));
        using var sized = font.ToFont();
        var icons = typeof(UI.Icons).GetFields().Select(icon => Assert.Single((string)icon.GetValue(null)!)).ToList();

        // The fields must come in the order of their codes, E000 to E034 with only E029 left out.
        Assert.Equal(Enumerable.Range(0xE000, 53).Where(code => code != 0xE029), icons.Select(icon => (int)icon));
        Assert.All(icons, icon => Assert.True(sized.ContainsGlyph(icon)));
    }

    [Fact]
    public void The_canvas_follows_the_screens_density()
    {
        // Differs from the expected 2, so the assertion passes only if the scaler sets the factor.
        Canvas.ScaleFactor = 1;
        Canvas.Owner.AddComponent<UI.CanvasScaler>();
        Host.Step();
        Assert.Equal(2, Canvas.ScaleFactor);

        // At factor 5 these pixels are again 190 by 340 units.
        Host.Resize(950, 1700, displayScale: 2);
        Host.Step();
        Assert.Equal(5, Canvas.ScaleFactor);
        Assert.Equal(2.2222f, UI.CanvasScaler.ScaleFor(0), precision: 4);
    }
}
