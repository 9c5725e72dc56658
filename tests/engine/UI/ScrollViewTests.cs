/*
 * Checks scrolling by drag, wheel, scrollbar and Tab on the view that the constructor sets up
 * before each test. The list hangs from the top, so its AnchoredPosition.Y is 0 at the start and
 * 1000 - 100 = 900 at the end. Drags are given in pixels, two to a unit.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

// A view of 100 over a list of 1000, which begins at its top.
public sealed class ScrollViewTests : UITest
{
    private readonly ScrollView scroll = new() { Horizontal = false };
    private readonly UIRect list;

    public ScrollViewTests()
    {
        scroll.Viewport = Child(Box(Root, 0, 0, 100, 100, scroll, Solid())).Fill();
        scroll.Content = list = Child(scroll.Viewport).Span(Axis.X).Fix(Axis.Y, 1000, anchor: 1, pivot: 1);
        Host.Step();
    }

    [Fact]
    public void A_swipe_glides_on_slows_down_and_stops_when_the_view_is_disabled()
    {
        // The finger moves 160 pixels, or 80 units, in 20 frames, which is 240 units a second at
        // 60 frames; the sideways part must not move the list.
        Host.Drag(new(100, 20), new(140, 180), frames: 20);
        var speed = scroll.Velocity.Y;
        Assert.InRange(speed, 200, 240);

        Host.Step(60);
        Assert.Equal(0.135f * speed, scroll.Velocity.Y, 0.1f);
        Assert.Equal(0, list.AnchoredPosition.X);

        // Switching off drops the speed that is left; otherwise the list would glide on from 0
        // once the view is enabled again.
        scroll.Enabled = false;
        list.AnchoredPosition = Vector2.Zero;
        scroll.Enabled = true;
        Host.Step(5);
        Assert.Equal(Vector2.Zero, list.AnchoredPosition);
    }

    [Theory]
    [InlineData(ScrollMovement.Elastic, -30.556f, 0)]
    [InlineData(ScrollMovement.Clamped, 0, 0)]
    [InlineData(ScrollMovement.Unrestricted, -80, -80)]
    public void Content_pulled_past_its_end_gives_way_as_its_movement_says(ScrollMovement movement, float pulled, float atRest)
    {
        scroll.Movement = movement;
        scroll.Inertia = false;
        Host.MouseDown(new(100, 180));
        // This pulls the list 80 units past its start. The elastic -30.556 equals 100 * (1 - 1 /
        // (0.55 * 80 / 100 + 1)) with its sign turned.
        Host.Do(new MouseMoved(new(100, 20)));
        Assert.Equal(pulled, list.AnchoredPosition.Y, 0.01f);

        Host.MouseUp(new(100, 20));
        Host.Step(60);

        Assert.Equal(atRest, list.AnchoredPosition.Y, 0.001f);
        Assert.Equal(Vector2.Zero, scroll.Velocity);
    }

    [Fact]
    public void The_wheel_scrolls_within_the_ends_and_each_move_is_told_once()
    {
        var told = new List<float>();
        scroll.Scrolled.AddListener(position => told.Add(MathF.Round(position.Y, 3)));

        foreach (var notches in new[] { -9, -100, 100, 1 })
        {
            Host.Do(new WheelTurned(new(0, notches), new(100)));
            Host.Step(3);
        }

        // Nine notches move 180 of 900 units, so the position falls from 1 to 0.8. The next two
        // turns stop at the ends, and the last one, already at the top, tells nothing.
        Assert.Equal([0.8f, 0, 1], told);
    }

    [Fact]
    public void A_scrollbar_shows_and_moves_the_view_and_gives_back_its_room_when_all_fits()
    {
        var bar = new ScrollbarControl { Direction = TrackDirection.BottomToTop };
        bar.Handle = Child(Box(scroll.Rect, 90, 0, 10, 100, bar), Solid()).Fill();
        scroll.VerticalScrollbar = bar;
        Host.Step();
        AssertRect(new Rect(0, 90, 10, 10), PlaceOf(bar.Handle));
        Assert.Equal(93, scroll.View.Size.X);

        // The handle of 10 has 90 units to travel; 90 pixels are 45 units, half of that, so the
        // list moves half of 900.
        Host.Drag(new(190, 190), new(190, 100));
        Assert.Equal(450, list.AnchoredPosition.Y, 0.01f);

        list.SizeDelta = list.SizeDelta with { Y = 1e5f };
        Host.Step();
        // In proportion the handle would be 0.1 units long, but it stays at 10 so that it can
        // still be grabbed.
        Assert.Equal(10, bar.Handle.Size.Y, 0.01f);

        list.SizeDelta = list.SizeDelta with { Y = 40 };
        Host.Step(90);
        Assert.Equal((false, 100), (bar.Owner.IsActive, scroll.View.Size.X));
        Assert.Equal(0, list.AnchoredPosition.Y, 0.001f);
    }

    [Fact]
    public void Tab_brings_a_control_into_view()
    {
        Box(list, 0, 500, 100, 20, new ButtonControl(), Solid());

        Host.Press(Key.Tab);

        // The button's lower edge is 500 below the list's top, so 400 would just show it; the view
        // goes 6 further.
        Assert.Equal(406, list.AnchoredPosition.Y, 0.01f);
    }
}
