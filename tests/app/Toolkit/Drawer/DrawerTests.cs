/*
 * Opens and closes a drawer on each side of a stage and checks where both end up, how the slide
 * runs and what cuts it short. ShowAt sets the drawer's mode and sizes and then places it beside
 * the stage in a layout group; most tests call it before Open. The slide is read as a pair: the
 * position, which crosses the inset, and the viewport, which pushes the stage aside.
 */
using Kelvo.Studio.UI.Drawer.View;

namespace Kelvo.Tests;

/// <summary>
/// A drawer of 100 beside a stage, in a safe area with insets of 20 on the left, 10 on the right, 15 below and 25 above.
/// </summary>
public sealed class DrawerTests : HudTest
{
    /// <summary>
    /// The outer 190 by 340 less the insets: 190 - 20 - 10 = 160 and 340 - 15 - 25 = 300.
    /// </summary>
    private static readonly Rect SafeArea = new(20, 15, 160, 300);

    private readonly Element stage = new() { Children = { new LayoutElement { FlexibleWidth = 1, FlexibleHeight = 1 } } };
    private readonly DrawerTransform drawer = new() { LandscapeWidth = 100, PortraitHeight = 100 };

    /// <summary>
    /// The content, its safe part, the tab and what is left of the stage. On the left, the content
    /// is the inset of 20 plus 100. The tab runs from 116 to 123, so it sticks out by 3, and the
    /// stage keeps 180 - 123 = 57.
    /// </summary>
    public static TheoryData<LayoutMode, Rect, Rect, Rect, Rect> Sides => new()
    {
        { LayoutMode.Left, new(0, 0, 120, 340), new(20, 15, 100, 300), new(116, 156, 7, 18), new(123, 15, 57, 300) },
        { LayoutMode.Right, new(80, 0, 110, 340), new(80, 15, 100, 300), new(77, 156, 7, 18), new(20, 15, 57, 300) },
        { LayoutMode.Top, new(0, 215, 190, 125), new(20, 215, 160, 100), new(91, 212, 18, 7), new(20, 15, 160, 197) },
        { LayoutMode.Bottom, new(0, 0, 190, 115), new(20, 15, 160, 100), new(91, 111, 18, 7), new(20, 118, 160, 197) },
    };

    /// <summary>
    /// Goes from (-20, 0) when closed on the left to (0, 103) when open: the panel's 100 and the 3
    /// of its tab. Rounding hides float noise.
    /// </summary>
    private (float Position, float Viewport) Slide => drawer.Children.OfType<DrawerRect>()
        .Select(rect => (MathF.Round(rect.Body!.Position, 2), MathF.Round(rect.Body.ViewportSize, 2))).Single();

    private bool IsShown => drawer.Body!.Owner.IsActive;

    private IEnumerable<Element> Closers =>
        drawer.Content.Parent!.Children.OfType<DrawerCloserButtonTransform>().Where(tab => tab.IsActive);

    [Theory]
    [MemberData(nameof(Sides), DisableDiscoveryEnumeration = true)]
    public void A_drawer_reaches_the_screens_edges_pushes_the_stage_aside_and_closes_by_its_tab(
        LayoutMode mode, Rect content, Rect safeContent, Rect tab, Rect stageLeft)
    {
        ShowAt(mode);
        Assert.Equal((false, SafeArea), (IsShown, AreaOf(stage)));

        drawer.Open();
        Host.Step(16);
        var picture = Draw($"drawer-{mode}".ToLowerInvariant());
        Assert.Equal((content, tab, stageLeft), (AreaOf(drawer.Content), AreaOf(Closers.Single()), AreaOf(stage)));
        // The inner safe area is measured from the content's corner, which is added to compare it
        // on the screen.
        Assert.Equal(safeContent, new Rect(content.Min + drawer.InnerSafeArea.Min, drawer.InnerSafeArea.Size));
        Assert.Equal((White, Sky), (ColorAt(picture, content.Min), ColorAt(picture, stageLeft.Center)));

        Host.Click(Closers.Single().Body!);
        Host.Step(16);
        Assert.Equal((false, SafeArea), (IsShown, AreaOf(stage)));
    }

    [Fact]
    public void The_panel_crosses_the_inset_first_and_a_turn_goes_on_from_where_it_is()
    {
        ShowAt(LayoutMode.Left);
        drawer.Open();
        Assert.Equal((-20, 0), Slide);
        Host.Step(seconds: 0.025f);
        // The way of 20 + 103 = 123 takes 0.25 seconds, so 0.025 covers 12.3 of it: -20 + 12.3 =
        // -7.7.
        Assert.Equal((-7.7f, 0), Slide);
        // Opening again on the way changes nothing: after 0.125 seconds in all, 61.5 are covered,
        // 20 of inset and 41.5 of viewport.
        drawer.Open();
        Host.Step(seconds: 0.1f);
        Assert.Equal((0, 41.5f), Slide);

        drawer.Close();
        Host.Step(seconds: 0.125f);
        // Closing takes 0.25 seconds for the 61.5 that are left. Half of that is 30.75: first the
        // 20 of inset, then 10.75 off the viewport's 41.5.
        Assert.Equal(((-20, 30.75f), true), (Slide, IsShown));
        Host.Step(seconds: 0.125f);
        Assert.Equal(((-20, 0), false), (Slide, IsShown));
    }

    [Fact]
    public void A_new_layout_cuts_every_slide_short()
    {
        ShowAt(LayoutMode.Left);
        (Action, (float, float))[] slides = [(drawer.Open, (0, 103)), (drawer.Close, (-20, 0)), (drawer.Open, (0, 103))];
        foreach (var (slide, end) in slides)
        {
            slide();
            Host.Step(5);
            // One less in each round, so that every assignment is a real change of the layout.
            drawer.OuterSafeArea = drawer.OuterSafeArea with { Height = drawer.OuterSafeArea.Height - 1 };
            Assert.Equal((end, end.Item2 > 0), (Slide, IsShown));
            // A further step must not take the slide up again.
            Host.Step();
            Assert.Equal(end, Slide);
        }

        // The same end twice in a row, with slides between that no refresh has seen.
        drawer.Close();
        Host.Step(20);
        drawer.Open();
        // Set before any step has run since Open. It too ends the slide at once, and the viewport
        // stays 103 without the tab.
        drawer.ActiveCloser = false;
        Assert.Equal(((0, 103), 0), (Slide, Closers.Count()));
    }

    [Fact]
    public void A_drawer_opens_at_once_before_it_is_placed_and_after_it_was_hidden_at_once()
    {
        // Not placed yet, so there is nothing to slide, and the drawer is fully open when first
        // shown.
        drawer.Open();
        ShowAt(LayoutMode.Bottom);
        Assert.Equal(((0, 103), true), (Slide, IsShown));

        drawer.CloseImmediately();
        Assert.False(IsShown);
        drawer.Open();
        Assert.Equal(((0, 103), true), (Slide, IsShown));
    }

    private void ShowAt(LayoutMode mode)
    {
        drawer.Mode = mode;
        drawer.OuterSafeArea = SafeArea;
        drawer.OuterSize = new Vector2(190, 340);
        drawer.Content.Children.Add(new Image());
        MarkupNode group = mode is LayoutMode.Left or LayoutMode.Right
            ? new HorizontalLayoutGroup { ExpandsWidth = false }
            : new VerticalLayoutGroup { ExpandsHeight = false };
        // The group places its children in order, so the drawer goes first for left and top and
        // last for right and bottom.
        var (first, second) = mode is LayoutMode.Left or LayoutMode.Top ? ((Element)drawer, stage) : (stage, drawer);
        Show(new Element { X = Fill(20, -10), Y = Fill(15, -25), Children = { group, first, second } });
    }
}
