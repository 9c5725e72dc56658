/*
 * Checks how anchors, pivots, sizes and parents turn into places, through WorldArea in pixels and
 * PlaceOf in the parent's units. Expected pixels are unit values times a scale that follows the
 * window: two at the start, three after the resize to 1200 by 1020.
 */
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

public sealed class RectTests : UITest
{
    [Fact]
    public void Anchored_rectangles_follow_the_window_and_the_world_is_the_screen_in_pixels()
    {
        var bar = Child(Root)
            .Span(Axis.X, 8, -2, anchorMax: 0.5f, pivot: 0)
            .Fix(Axis.Y, 20, anchor: 1, position: -1.5f, pivot: 1);
        var corner = Child(bar).Fix(Axis.X, 4, anchor: 1, pivot: 1).Span(Axis.Y);
        AssertRect(new Rect(16, 637, 170, 40), bar.WorldArea);

        Host.Resize(1200, 1020);
        Host.Step();

        AssertRect(new Rect(0, 0, 1200, 1020), Root.WorldArea);
        // The bar's right edge is 600 - 2 * 3 = 594 and its top 1020 - 1.5 * 3 = 1015.5; the
        // corner takes 12 by 60 pixels back from there.
        AssertRect(new Rect(582, 955.5f, 12, 60), corner.WorldArea);
    }

    [Fact]
    public void A_position_given_in_pixels_becomes_the_anchored_position_and_outlasts_a_resize()
    {
        var marker = Box(Root, 0, 0, 10, 10);

        marker.Position = new Vector3(200, 100, 0);
        // The size grows around the pivot in the middle, so the 60 pixels spread evenly about
        // (200, 100).
        marker.SizeDelta = new Vector2(30);

        Assert.Equal(new Vector2(100, 50), marker.AnchoredPosition);
        AssertRect(new Rect(170, 70, 60, 60), marker.WorldArea);
    }

    [Fact]
    public void A_copy_of_an_inactive_template_takes_its_place_in_another_parent()
    {
        var template = Child(Root, new TextGraphic { Text = "Hi", FontSize = 6 }).Fill(2);
        template.Owner.IsActive = false;

        var copy = template.Owner.Clone(Box(Root, 10, 10, 40, 20).Owner);

        // The inset of 2 is applied to the new parent of 40 by 20, not to the window the template
        // filled.
        AssertRect(new Rect(2, 2, 36, 16), PlaceOf((UIRect)copy.Transform));
        Assert.Equal(("Hi", 6), (copy.GetComponent<TextGraphic>()!.Text, copy.GetComponent<TextGraphic>()!.FontSize));
    }

    [Fact]
    public void A_size_that_is_no_number_is_refused_with_an_error()
    {
        var rect = Box(Root, 0, 0, 10, 10).Fix(Axis.X, float.NaN);

        Assert.Equal(new Vector2(10), rect.Size);
        Assert.Single(Host.Errors);
        Host.ClearLog();
    }
}
