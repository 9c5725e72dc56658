/*
 * Shows one button at a time and drives it with a simulated pointer and counted frames, checking
 * size, colours, clicks and holds. The clicks field counts whatever the button reports, and starts
 * at zero in each case because xUnit makes a new instance for every one.
 */
using Kelvo.Engine.Hosting;

namespace Kelvo.Tests;

public sealed class ButtonTests : PageTest
{
    private int clicks;

    [Fact]
    public void A_text_button_sizes_itself_around_its_label_and_a_plain_one_has_none()
    {
        var labelled = Show(new DefaultTextButtonTransform { Text = "Rename" });
        var plain = Show(new TextButtonTransform { Text = "Rename" });

        // The label's own size plus 24 by 12 of padding. The plain button makes no label even from
        // a given Text, so only the padding remains.
        Assert.Equal(Preferred(All<Text>(labelled).Single().Parent!) + new Vector2(24, 12), Preferred(labelled));
        Assert.Equal(new Vector2(24, 12), Preferred(plain));
        Assert.Empty(TextsOf(plain));

        static Vector2 Preferred(Element element) =>
            new(element.Body!.Measure(Axis.X).Preferred, element.Body.Measure(Axis.Y).Preferred);
    }

    [Fact]
    public void A_button_appears_in_its_state_fades_between_states_and_clicks_only_while_interactable()
    {
        var button = Show(new PrimaryTextButtonTransform { Interactable = false, OnClick = { () => clicks++ } });
        var ground = All<CornerRadius>(Named(button, "Foreground")).Single().Body!;
        Assert.Equal(new Color32(178, 223, 253), (Color32)ground.Color);
        // Must not count: the single click expected at the end comes from the later press.
        Click(button);

        button.Interactable = true;
        Host.Step(10);
        Host.MouseDown(PointOf(button));
        Host.Step(2);
        Assert.InRange(ground.Rect.LocalScale.X, 0.971f, 0.999f);
        Host.Step(4);
        Assert.Equal((new Color32(0, 128, 218), 0.97f), ((Color32)ground.Color, ground.Rect.LocalScale.X));

        Host.MouseUp(PointOf(button));
        // Moves the pointer away, so that the button fades to its normal colour.
        Host.Do(new MouseMoved(Vector2.Zero));
        Host.Step(20);
        Assert.Equal((new Color32(0, 150, 250), 1), ((Color32)ground.Color, clicks));
        Assert.True(All<AnimatorNode>(button).Single().Body!.IsAsleep);
    }

    /// <summary>
    /// Offsets run from the middle of the 7 by 18 tab. 6.2 is 2.7 past its side and -14.7 is 5.7
    /// past its end, both still taken; 7 is 3.5 past the side and missed.
    /// </summary>
    [Theory]
    [InlineData(6.2f, 0, 1)]
    [InlineData(0, -14.7f, 1)]
    [InlineData(7, 0, 0)]
    public void A_drawer_closer_takes_touches_beyond_its_edges(float x, float y, int expectedClicks)
    {
        var closer = Show(new DrawerCloserButtonTransform { X = Fixed(7), Y = Fixed(18), OnClick = { () => clicks++ } });
        Host.Click(PointOf(closer, x, y));

        Assert.Equal(expectedClicks, clicks);
    }

    [Theory]
    [InlineData(200, false, 1)]
    [InlineData(50, false, 0)]
    [InlineData(200, true, 0)]
    public void A_hold_takes_a_second_of_real_time_on_the_element(int frames, bool leaves, int expectedHolds)
    {
        var row = Show(new Element
        {
            Children = { new Image(), new PointerHoldEventEmitterNode { OnPointerHold = { _ => clicks++ } } },
        });
        // With game time stopped, only real time can complete the hold.
        Time.Scale = 0;

        Host.MouseDown(PointOf(row));
        Host.Do(new MouseMoved(PointOf(row, x: leaves ? 60 : 1)));
        Host.Step(frames);
        Host.MouseUp(PointOf(row));
        // Time enough for a hold to be reported late if the release had not ended it.
        Host.Step(100);

        Assert.Equal(expectedHolds, clicks);
    }
}
