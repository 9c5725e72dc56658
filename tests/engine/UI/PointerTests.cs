/*
 * Checks which control receives a press, click, drag or key, and when nothing may, by sending
 * simulated input through Host and comparing what the controls report. Tests build elements under
 * Root, mostly with the Button helper, whose listener adds the button's name to the shared log, so
 * the log gives the clicks in their order. Box takes units, while pointer positions are pixels
 * from the lower left, two to a unit here: a box of 50 at 0 covers pixels 0 to 100. Of overlapping
 * siblings, the one added later lies on top.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

public sealed class PointerTests : UITest
{
    private readonly List<string> log = [];

    [Fact]
    public void Hits_are_topmost_first_and_respect_flags_clips_and_turns()
    {
        Graphic back = Solid(), clear = Solid(Color.Clear), clipped = Solid(), turned = Solid();
        Child(Root, back).Fill();
        Box(Root, 0, 0, 50, 50, clear);
        // None of these three may be hit: the first refuses hits itself, the second has an
        // inactive owner, and the third sits in a group that refuses them.
        Box(Root, 0, 0, 50, 50, new ImageGraphic { TakesHits = false });
        Box(Root, 0, 0, 50, 50, Solid()).Owner.IsActive = false;
        Child(Box(Root, 0, 0, 50, 50, new GraphicGroup { TakesHits = false }), Solid());
        Box(Box(Root, 0, 0, 20, 20, new RectClip()), 0, 0, 50, 50, clipped);
        var bar = Box(Root, 80, 98, 40, 4, turned);
        bar.LocalEulerAngles = new Vector3(0, 0, 45);
        bar.LocalScale = new Vector3(-1, 1, 1);

        // The clip ends at 20 units, which is pixel 40, so 39 and 41 lie on either side of its
        // edge, although the clipped box itself goes on to pixel 100.
        Assert.Equal([clipped, clear, back], HitTest.All(new(39, 39)));
        Assert.Equal([clear, back], HitTest.All(new(41, 39)));
        // The bar is centred on pixel (200, 200) and reaches 40 pixels each way. (225, 225) is
        // about 35 pixels along its 45 degree turn, so it hits in spite of the mirroring scale;
        // (230, 200) would lie in an unturned bar.
        Assert.Equal((turned, back), (HitTest.Topmost(new(225, 225)), HitTest.Topmost(new(230, 200))));
    }

    [Fact]
    public void A_click_goes_to_the_nearest_button_alone_and_only_when_released_over_it()
    {
        var swatch = Button("swatch", Root, 0, 0, 50, 50);
        var badge = Button("badge", swatch.Rect, 30, 30, 20, 20);
        // The text covers the badge, so a click on it has to find its way up to the button that
        // holds it.
        Child(badge.Rect, new TextGraphic()).Fill();

        Host.Click(badge.Rect);
        // Moving 40 pixels within the swatch still clicks it, but a release at x 300 is outside
        // and does not.
        Host.Drag(new(10, 10), new(50, 10));
        Host.Drag(new(10, 10), new(300, 10));
        // The disabled badge still swallows its click instead of passing it to the swatch around
        // it. The group then silences the swatch without touching its own Interactable.
        badge.Interactable = false;
        Host.Click(badge.Rect);
        swatch.Owner.AddComponent(new GraphicGroup { Interactable = false });
        Host.Click(new Vector2(10));

        Assert.Equal(["badge", "swatch"], log);
    }

    [Fact]
    public void A_drag_from_a_button_scrolls_the_list_instead_of_clicking_but_a_shaky_press_clicks()
    {
        var scroll = new ScrollView { Horizontal = false };
        scroll.Content = Box(Box(Root, 0, 0, 100, 100, scroll), 0, -200, 100, 300);
        var button = Button("row", scroll.Content, 0, 200, 100, 100);

        Host.Drag(new(50, 50), new(50, 53));
        // Sixty pixels are 30 units, so the content goes from -200 to -170, within its range of
        // -200 to 0. The button moves along and is still under the pointer, hence highlighted.
        Host.Drag(new(50, 50), new(50, 110), restFrames: 60);

        Assert.Equal(["row"], log);
        Assert.Equal(-170, PlaceOf(scroll.Content).Y, 0.01f);
        Assert.Equal(ControlState.Highlighted, button.State);
    }

    [Fact]
    public void Two_fingers_hold_two_controls_and_a_cancelled_one_does_not_click()
    {
        var (left, right) = (Button("left", Root, 0, 0, 50, 50), Button("right", Root, 50, 0, 50, 50));

        Host.Do(new FingerChanged(1, FingerPhase.Down, new(50)), new FingerChanged(2, FingerPhase.Down, new(150, 50)));
        Assert.Equal((ControlState.Pressed, ControlState.Pressed), (left.State, right.State));
        // The two fingers end in the same batch, so each must be matched to its own button by its
        // id.
        Host.Do(new FingerChanged(1, FingerPhase.Cancelled, new(50)), new FingerChanged(2, FingerPhase.Up, new(150, 50)));

        Assert.Equal(["right"], log);
        Assert.Equal((ControlState.Normal, ControlState.Normal), (left.State, right.State));
    }

    [Fact]
    public void A_finger_that_taps_again_close_by_taps_twice()
    {
        var trigger = new PointerTrigger();
        Box(Root, 0, 0, 100, 100, trigger, Solid());
        trigger.Clicked.AddListener(pointer => log.Add($"{pointer.ClickCount}"));

        // The second tap is about 14 pixels from the first and counts as its repeat, though the
        // finger id differs; the third is about 127 pixels further on and starts again at 1.
        Vector2[] taps = [new(50), new(60), new(150)];
        for (var id = 0; id < taps.Length; id++)
            Host.Do(new FingerChanged(id, FingerPhase.Down, taps[id]), new FingerChanged(id, FingerPhase.Up, taps[id]));

        Assert.Equal(["1", "2", "1"], log);
    }

    [Fact]
    public void The_second_click_of_a_double_click_presses_no_button_that_the_first_has_brought()
    {
        var brought = Button("brought", Root, 0, 0, 50, 50);
        var first = Button("first", Root, 0, 0, 50, 50);
        brought.Owner.IsActive = false;
        // This runs after the listener that logs the name, and swaps the two buttons at the same
        // place while the click is being handled.
        first.Clicked.AddListener(() => (first.Owner.IsActive, brought.Owner.IsActive) = (false, true));

        Host.Click(brought.Rect);
        Host.Click(brought.Rect);
        Assert.Equal(["first"], log);

        // Once a second has passed, the same click at the same place is accepted.
        Host.Step(60);
        Host.Click(brought.Rect);
        Assert.Equal(["first", "brought"], log);

        // A list that comes back after a failure takes the next try at once.
        brought.Owner.IsActive = false;
        // Without this step the button would go and return between the same two frames.
        Host.Step();
        brought.Owner.IsActive = true;
        Host.Step();
        Host.Click(brought.Rect);
        Assert.Equal(["first", "brought", "brought"], log);
    }

    [Fact]
    public void A_click_that_came_while_a_slow_frame_brought_a_button_was_not_meant_for_it()
    {
        var opener = Button("opener", Root, 100, 0, 50, 50);
        var brought = Button("brought", Root, 0, 0, 50, 50);
        brought.Owner.IsActive = false;
        opener.Clicked.AddListener(() => brought.Owner.IsActive = true);
        Host.Click(opener.Rect);

        var at = brought.Rect.WorldArea.Center;
        // Send is followed by its own Step, so the press is waiting when the frame of 0.3 seconds
        // begins, before the new button could have been seen and aimed at.
        Host.Send(new MouseButtonChanged(MouseButton.Left, IsDown: true, at));
        Host.Step(seconds: 0.3f);
        Host.MouseUp(at);
        Assert.Equal(["opener"], log);

        Host.Step(30);
        Host.Click(at);
        Assert.Equal(["opener", "brought"], log);
    }

    [Fact]
    public void A_press_ends_without_a_click_when_its_button_goes_or_the_window_loses_the_focus()
    {
        var kept = Button("kept", Root, 0, 0, 50, 50);
        var doomed = Button("doomed", Root, 0, 0, 50, 50);

        Host.MouseDown(new(50));
        // The release then falls on the kept button, which lies beneath but was never pressed, so
        // it must stay silent.
        doomed.Owner.DestroyNow();
        Host.MouseUp(new(50));
        Host.MouseDown(new(50));
        // Losing the focus ends the second press, this time on the kept button: it drops back to
        // highlighted and no finger remains.
        Host.SetFocus(false);
        Host.Step();

        Assert.Equal((ControlState.Highlighted, 0), (kept.State, Fingers.All.Count));
        Assert.Empty(log);
    }

    [Fact]
    public void A_trigger_hears_a_whole_drag_even_outside_its_element()
    {
        var trigger = new PointerTrigger();
        var square = Box(Root, 10, 10, 20, 20, trigger, Solid());
        trigger.Dragged.AddListener(pointer => log.Add(square.ScreenToLocal(pointer.Position).ToString("F0")));
        trigger.Exited.AddListener(_ => log.Add("exit"));
        trigger.DragEnded.AddListener(_ => log.Add("end"));

        // Two frames put the pointer at x 58 and 74. The square's centre is pixel 40, so the local
        // places are (58 - 40) / 2 = 9 and (74 - 40) / 2 = 17; its edge at 60 lies between, which
        // is where the exit comes.
        Host.Drag(new(42), new(74, 42), frames: 2);

        Assert.Equal(["<9, 1>", "exit", "<17, 1>", "end"], log);
    }

    [Fact]
    public void The_keyboard_acts_only_after_tab_and_stays_out_from_under_a_dialog()
    {
        var behind = Button("behind", Root, 0, 0, 50, 50);
        // Focus set from code stays unseen, and Enter does nothing until Tab has shown it.
        Focus.Set(behind);
        Host.Press(Key.Enter);
        Assert.Equal(ControlState.Normal, behind.State);

        Host.Press(Key.Tab);
        Host.Press(Key.Enter);
        Assert.Equal(ControlState.Selected, behind.State);

        var dialog = Child(Root, Solid()).Fill();
        Button("ok", dialog, 0, 100, 50, 20);
        Button("off", dialog, 0, 130, 50, 20).Interactable = false;
        Button("cancel", dialog, 0, 160, 50, 20);
        Button("unmarked", dialog, 0, 190, 50, 20).Transition = ControlTransition.None;
        // The focused button is now covered by the dialog, so this Enter adds nothing to the log.
        Host.Press(Key.Enter);
        // Three Tabs reach ok, cancel and ok again, passing over the disabled button and the one
        // without a transition; Shift+Tab then wraps back to cancel.
        foreach (var modifiers in new[] { KeyModifiers.None, KeyModifiers.None, KeyModifiers.None, KeyModifiers.Shift })
        {
            Host.Press(Key.Tab, modifiers);
            Host.Press(Key.Space);
        }

        Host.Click(new Vector2(300));

        Assert.Equal(["behind", "ok", "cancel", "ok", "cancel"], log);
        Assert.False(Focus.IsVisible);
    }

    [Fact]
    public void A_dialog_takes_the_keyboard_and_gives_it_back()
    {
        Button("open", Root, 0, 0, 50, 50);
        Host.Press(Key.Tab);
        var dialog = Child(Root, Solid()).Fill();
        Button("ok", dialog, 0, 100, 50, 20);
        Button("cancel", dialog, 0, 130, 50, 20).IsFirstFocus = true;
        Host.Step();
        // Nothing has moved the focus by key since the dialog came, so this goes to the button
        // marked as first focus.
        Host.Press(Key.Enter);
        Host.Press(Key.Tab, KeyModifiers.Shift);
        Host.Press(Key.Enter);

        dialog.Owner.IsActive = false;
        Host.Press(Key.Enter);

        Assert.Equal(["cancel", "ok", "open"], log);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_that_came_before_a_dialog_was_seen_confirms_nothing_in_it(bool isReleasedLater)
    {
        var dialog = Child(Root, Solid()).Fill();
        Button("delete", dialog, 0, 100, 50, 50);
        dialog.Owner.IsActive = false;
        Button("open", Root, 0, 0, 50, 50).Clicked.AddListener(() => dialog.Owner.IsActive = true);

        MouseButtonChanged release = new(MouseButton.Left, IsDown: false, new(42, 242));
        // All four events arrive in one batch: the first click opens the dialog, and the second
        // press lands on delete before a frame has shown it. The release comes in this batch or in
        // the next, and neither may confirm.
        Host.Do(
            new MouseButtonChanged(MouseButton.Left, IsDown: true, new(42)),
            new MouseButtonChanged(MouseButton.Left, IsDown: false, new(42)),
            release with { IsDown = true },
            isReleasedLater ? new MouseMoved(new(42, 242)) : release);
        Host.Do(release);
        Host.Step(60);
        Host.Click(new Vector2(42, 242));

        Assert.Equal(["open", "delete"], log);
    }

    /// <summary>
    /// The Solid graphic gives the pointer something to hit. The name is logged before any listener
    /// a test adds later, since this one is registered first.
    /// </summary>
    private ButtonControl Button(string name, UIRect parent, float x, float y, float width, float height)
    {
        var button = new ButtonControl();
        button.Clicked.AddListener(() => log.Add(name));
        Box(parent, x, y, width, height, button, Solid());
        return button;
    }
}
