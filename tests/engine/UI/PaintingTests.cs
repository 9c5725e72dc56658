/*
 * Checks the pixels that the interface puts on screen: edges, focus rings, masks, tints, textures
 * and the order of drawing. The tests build a tree, take a picture with Host.Draw and compare
 * single pixels or whole areas with the expected colour. Several draw once before a change, so
 * that anything kept from the earlier picture would show up as an error. Pictures count pixels
 * from the lower left, two to a unit unless a test sets the scale.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

// The screen is black where nothing is drawn.
public sealed class PaintingTests : UITest
{
    [Theory]
    [InlineData(1f, false)]
    [InlineData(2.84f, false)]
    [InlineData(6.5f, false)]
    [InlineData(2.84f, true)]
    public void A_disc_of_the_arc_sprite_is_round_and_smooth_as_a_graphic_and_as_a_mask(float scale, bool isMask)
    {
        Root.Owner.GetComponent<UICanvas>()!.ScaleFactor = scale;
        var disc = Box(Root, 5, 5, 21, 21, new RoundedBox(88));
        // The mask hides its own graphic, so what is seen is the white child cut to the disc, and
        // the same coverage must come out.
        if (isMask)
            Child(disc.Owner.AddComponent(new ShapeMask { ShowsGraphic = false }).Rect, Solid());

        var picture = Host.Draw();

        for (var i = 0; i < 200 * 200; i++)
        {
            var (y, x) = Math.DivRem(i, 200);
            // The radius of 88 is cut down to half the box, 10.5, with the centre at 15.5.
            // Coverage falls from 1 to 0 over one pixel across the edge: at scale 1, pixel (25,
            // 15) is 10 from the centre and full, and (26, 15) is 11 away and empty.
            var covered = MathUtil.Clamp01(0.5f + 10.5f * scale - Vector2.Distance(new(x + 0.5f, y + 0.5f), new(15.5f * scale)));
            Assert.Equal(covered, picture[x, y].R / 255f, 0.15f);
        }
    }

    [Fact]
    public void A_graphic_is_drawn_where_it_lies_now_whatever_has_moved_it_since_the_last_picture()
    {
        var parent = Box(Root, 10, 40, 50, 50);
        var box = Box(parent, 0, 0, 10, 10, Solid());
        Action[] changes =
        [
            () => parent.AnchoredPosition += new Vector2(30, 0),
            () => box.SizeDelta = new Vector2(20),
            () => box.Pivot = Vector2.One,
            () => parent.LocalScale = new Vector3(0.5f),
            () => parent.LocalScale = Vector3.One,
            () => box.Owner.SetParent(Box(Root, 90, 90, 50, 50).Owner),
            () => Host.Resize(380, 900),
        ];
        // The changes add up, and the picture before each one gives the renderer something that
        // may go stale.
        foreach (var change in changes)
        {
            Host.Draw();
            change();
            var (picture, area) = (Host.Draw(), box.WorldArea);
            // The count catches remains at the old place as well as a wrong size; the pixel near
            // the corner catches a wrong position.
            Assert.Equal(area.Width * area.Height, picture.Pixels.Count(pixel => pixel.R > 128), tolerance: 1);
            AssertPixel(Color.White, picture, (int)area.X + 1, (int)area.Y + 1);
        }
    }

    [Fact]
    public void The_ring_of_a_control_that_fills_its_list_is_cut_off_nowhere()
    {
        var list = Box(Root, 20, 20, 60, 40, new RectClip());
        Child(list, Solid(), new ButtonControl()).Fill();
        Host.Press(Key.Tab);

        var (picture, area) = (Host.Draw(), list.WorldArea);

        // The far edges lie one past the last pixel, hence the - 1. The clip has the same bounds
        // as the button, so a ring outside the button would be cut away.
        var (left, bottom, right, top) = ((int)area.X, (int)area.Y, (int)area.XMax - 1, (int)area.YMax - 1);
        var ring = new Color32(0, 150, 250);
        AssertPixel(ring, picture, left, (bottom + top) / 2);
        AssertPixel(ring, picture, right, (bottom + top) / 2);
        AssertPixel(ring, picture, (left + right) / 2, bottom);
        AssertPixel(ring, picture, (left + right) / 2, top);
    }

    [Fact]
    public void The_ring_of_a_text_field_lies_round_its_ground_and_not_round_its_text()
    {
        var ground = new RoundedBox(4);
        var box = Box(Root, 20, 20, 60, 40, ground);
        // The field is 6 units smaller than its ground on each side. A ring round the field itself
        // would lie inside the box, not 3 pixels outside it.
        Child(box, new TextField { TargetGraphic = ground }).Fill(6);
        Host.Press(Key.Tab);

        var area = box.WorldArea;
        AssertPixel(new Color32(0, 150, 250), Host.Draw(), (int)area.X - 3, (int)area.Center.Y);
    }

    [Fact]
    public void The_ring_of_a_bare_glyph_lies_within_its_control()
    {
        var glyph = new TextGraphic();
        var box = Box(Root, 20, 20, 60, 60, glyph, new ButtonControl { TargetGraphic = glyph });
        Host.Press(Key.Tab);

        var (picture, area) = (Host.Draw(), box.WorldArea);

        // With a text as its target the ring is drawn inwards, so it is found 20 pixels inside the
        // box and not 3 outside.
        AssertPixel(new Color32(0, 150, 250), picture, (int)area.X + 20, (int)area.Center.Y);
        AssertPixel(Color.Black, picture, (int)area.X - 3, (int)area.Center.Y);
    }

    [Fact]
    public void The_ring_of_an_animated_control_lies_on_the_edge_of_its_rim()
    {
        var box = Box(Root, 20, 20, 60, 40, Solid(), new ButtonControl { Transition = ControlTransition.Animation });
        Host.Press(Key.Tab);

        var (picture, area) = (Host.Draw(), box.WorldArea);

        AssertPixel(new Color32(0, 150, 250), picture, (int)area.X, (int)area.Center.Y);
        AssertPixel(Color.Black, picture, (int)area.X - 3, (int)area.Center.Y);
    }

    [Fact]
    public void A_quad_is_measured_from_the_pivot_and_blends_its_corners_even_outside_its_rectangle()
    {
        // The rectangle hangs below the screen with its pivot on the lower edge. Corners count
        // from that pivot in rectangle sizes, so the quad covers 0 to 100 units above it: red at
        // pixel 0, an even mix at 100 and nothing past 200.
        var fade = new QuadGraphic { Quad = new(new(0, 0, Red), new(0, 1, Blue), new(1, 1, Blue), new(1, 0, Red)) };
        Child(Root, fade).Span(Axis.X, pivot: 0).Fix(Axis.Y, 100, anchor: 0, pivot: 1);

        var picture = Host.Draw();

        AssertPixel(Red, picture, 370, 0);
        AssertPixel(new Color(0.5f, 0, 0.5f), picture, 10, 100);
        AssertPixel(Color.Black, picture, 10, 202);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_mesh_has_a_smooth_slanted_edge_and_no_seam_inside(bool isShaded)
    {
        Color32 red = new(255, 0, 0), other = isShaded ? new(255, 255, 0) : red;
        Box(Root, 0, 0, 50, 50,
            new Polygon(
                [new(new(0, 0), red), new(new(1, 0), other), new(new(0.5f), red), new(new(0, 1), red)], [0, 1, 2, 3, 2, 0]));

        var picture = Host.Draw();

        // The slanted edge runs through the centres of the pixels (i, 99 - i), so they are about
        // half covered, and two pixels further right nothing is drawn. The diagonal (i, i) is the
        // side shared by both triangles and must stay full.
        for (var i = 5; i < 45; i++)
        {
            Assert.Equal((255, 0), (picture[i, i].R, picture[i + 2, 99 - i].R));
            Assert.InRange(picture[i, 99 - i].R, 60, 195);
        }

        // The corner at (1, 0) has a weight of about 0.78 at this pixel, and 0.78 * 255 is 199;
        // without shading there is no green.
        Assert.InRange(picture[80, 2].G, isShaded ? 190 : 0, isShaded ? 210 : 0);
    }

    [Fact]
    public void Neighbours_leave_no_gap_and_hairlines_keep_one_weight_at_an_odd_density()
    {
        // At this density a box is 17.3 pixels wide and a hairline 1.19, so edges fall between
        // pixels unless they are snapped.
        Root.Owner.GetComponent<UICanvas>()!.ScaleFactor = 2.37f;
        for (var i = 0; i < 12; i++)
        {
            Box(Root, i * 7.3f, 0, 7.3f, 10, Solid());
            Box(Root, 1 + i * 7.3f, 20, 0.5f, 10, Solid());
        }

        var picture = Host.Draw();

        // Twelve boxes reach 87.6 * 2.37 = 207.6, so the first 207 pixels must be full. In the
        // other row, twelve full pixels mean that each hairline takes exactly one, with no faint
        // neighbour.
        Assert.All(picture.Row(5)[..207].ToArray(), pixel => Assert.Equal(255, pixel.R));
        Assert.Equal(Enumerable.Repeat<byte>(255, 12), picture.Row(55).ToArray().Select(pixel => pixel.R).Where(red => red > 0));
    }

    [Fact]
    public void Masks_and_clips_nest_groups_fade_and_children_may_draw_outside_a_parent_that_is_out_of_view()
    {
        var outer = Box(Root, 0, 0, 100, 100, new RoundedBox(50) { Color = Red }, new ShapeMask());
        var inner = Box(outer, 50, 0, 100, 100, new RoundedBox(50), new ShapeMask { ShowsGraphic = false });
        // The child is far larger than the clip, so its visible shape comes only from the clip and
        // the two masks.
        Child(Box(inner, -50, 0, 200, 50, new RectClip()), Solid(Green)).Fill(-200);
        var away = Box(Root, -500, 0, 10, 10, new GraphicGroup { Alpha = 0.5f });
        var child = Child(away, Solid(Blue));
        // The parent is out of view in this first picture; its child must still appear when it is
        // moved into view.
        Host.Draw();
        child.Position = new Vector3(100, 400, 0);

        var picture = Host.Draw();

        // The discs have a radius of 100 pixels round (100, 100) and (200, 100), and the clip ends
        // at y 100. Green needs both discs and the clip: (150, 110) is above the clip, (110, 20)
        // is outside the inner disc and (195, 20) outside both.
        AssertPixel(Green, picture, 150, 90);
        AssertPixel(Red, picture, 150, 110);
        AssertPixel(Red, picture, 110, 20);
        AssertPixel(Color.Black, picture, 195, 20);
        AssertPixel(new Color(0, 0, 0.5f), picture, 100, 400);
    }

    [Fact]
    public void What_is_drawn_follows_every_change_of_the_tree()
    {
        var (back, front) = (Box(Root, 0, 0, 50, 50, Solid(Red)), Box(Root, 0, 0, 50, 50));
        var disc = new RoundedBox(25) { Color = Green };
        var text =
            new TextGraphic { FontSize = 50, Color = Blue, Alignment = Alignment.MiddleCenter, Wraps = false, Truncates = false };
        (Action Change, Color Seen)[] steps =
        [
            (() => { }, Red), (() => front.Owner.AddComponent(disc), Green), (() => disc.Color = Blue, Blue),
            (() => front.Owner.SiblingIndex = 0, Red), (() => back.Owner.IsActive = false, Blue),
                (() => disc.Enabled = false, Color.Black),
            (() => back.Owner.IsActive = true, Red), (() => back.LocalScale = Vector3.Zero, Color.Black),
            (() => Box(Root, -80, 20, 10, 10, text), Color.Black), (() => text.Text = "●●●●●", Blue),
                (() => text.Owner.Destroy(), Color.Black),
        ];

        // The steps share one tree, so each colour depends on those before. The text's box stays
        // left of the screen, and only its overflowing glyphs reach pixel (50, 50), so it must not
        // be skipped because of its box.
        foreach (var (change, seen) in steps)
        {
            change();
            AssertPixel(seen, Host.Draw(), 50, 50);
        }
    }

    [Fact]
    public void A_glyph_can_be_a_mask()
    {
        var glyph = new TextGraphic { Text = "●", FontSize = 50, Alignment = Alignment.MiddleCenter, Truncates = false };
        Child(Box(Root, 0, 0, 50, 50, glyph, new ShapeMask { ShowsGraphic = false }), Solid(Green));

        var picture = Host.Draw();

        // The centre lies inside the round glyph; the pixel near the corner is inside the box but
        // outside the glyph.
        AssertPixel(Green, picture, 50, 50);
        AssertPixel(Color.Black, picture, 8, 8);
    }

    [Fact]
    public void A_multiplied_tint_brightens_a_dark_graphic()
    {
        var image = Solid(new Color32(50, 50, 50));
        Child(Root, image,
            new ButtonControl { TargetGraphic = image, Colors = new() { Normal = new(0.35774f, 0.67573f, 0), Multiplier = 5 } });

        // The factor exceeds 1 and must not be cut off before it is multiplied: 50 / 255 * 0.35774
        // * 5 = 0.351.
        AssertPixel(new Color(0.351f, 0.662f, 0), Host.Draw(), 190, 340);
    }

    [Theory]
    [InlineData("memory")]
    [InlineData("target")]
    [InlineData("material")]
    public void A_texture_stands_upright_with_straight_alpha_and_shows_its_changes(string kind)
    {
        var source = new Texture2D(1, 2) { Filter = TextureFilter.Point };
        var target = new RenderTexture(8, 8);
        var material = kind == "material" ? new RenderMaterial("Kelvo/Copy") : null;
        Box(Root, 0, 0, 50, 50, new TextureGraphic { Texture = kind == "target" ? target : source, Material = material });

        foreach (var upper in new[] { Red, Blue })
        {
            // The first pixel is the lower one. Half transparent green over black must give 0.5;
            // applying its alpha twice would give 0.25.
            source.SetPixels([new Color32(0, 255, 0, 128), (Color32)upper]);
            FullScreenPass.Draw(source, target);
            var picture = Host.Draw();
            AssertPixel(upper, picture, 50, 90);
            AssertPixel(new Color(0, 0.5f, 0), picture, 50, 10);
        }
    }

    [Fact]
    public void The_interface_lies_over_the_camera_frame_after_frame_and_after_a_resize()
    {
        new SceneObject("Camera").AddComponent(new Camera { BackgroundColor = Blue });
        Box(Root, 0, 0, 20, 20, new RoundedBox(5) { Color = Red with { A = 0.5f } });

        // The repeated width draws a second frame without a resize. If the earlier picture were
        // not cleared, the half transparent red would build up from 0.5 to 0.75.
        foreach (var width in new[] { 380, 380, 900, 380 })
        {
            Host.Resize(width, 680);
            var picture = Host.Draw();
            AssertPixel(new Color(0.5f, 0, 0.5f), picture, 20, 20);
            AssertPixel(Blue, picture, width - 1, 679);
        }
    }
}
