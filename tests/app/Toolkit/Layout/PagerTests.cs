/*
 * Tests a scroll view that snaps to whole pages, with its index and position bound to a model. The
 * model logs each assignment, the tests' own included, so the log shows whether the pager writes
 * back. The content is five times as wide as the view of 400, which puts page n at -400 × n. Tests
 * move it by pointer, wheel, key or model, step until it rests, and compare place and index.
 */
using Kelvo.Engine.Hosting;

namespace Kelvo.Tests;

/// <summary>Five pages of 400 units.</summary>
public sealed class PagerTests : PageTest
{
    private readonly StickyScrollRect pager = new()
    {
        Vertical = false,
        [StickyScrollRect.IndexProperty] = Bind<SampleModel>(model => model.Page),
        [StickyScrollRect.NormalizedPositionProperty] = Bind<SampleModel>(model => model.Position),
    };

    private readonly Element content, view;

    public PagerTests()
    {
        content = new Element
        {
            X = Fill(anchorMax: 5, pivot: 0), Y = Fill(),
            Children =
            {
                new StickyScrollRectContent { [StickyScrollRectContent.ScrollRectProperty] = Bind(pager, node => node.Body) },
                new HorizontalLayoutGroup(),
                Enumerable.Range(0, 5).Select(_ => new Element { Children = { new Image(), new Button() } }),
            },
        };
        view = Show(new Element { X = Fixed(400), Children = { pager, content } });
        Host.Step(5);
    }

    private float X => content.Body!.AnchoredPosition.X;

    /// <summary>
    /// The page is the one nearest to position + speed / 4, held between 0 and 4: -1000 - 200 =
    /// -1200 gives 3, and -1500 - 2250 gives 4. Halfway places go to the even page, so 2.5 gives 2
    /// and 3.5 gives 4.
    /// </summary>
    [Theory]
    [InlineData(-1000, 0, 2)]
    [InlineData(-1400, 0, 4)]
    [InlineData(-1000, -800, 3)]
    [InlineData(-1500, -9000, 4)]
    [InlineData(-100, 9000, 0)]
    public void Letting_go_selects_the_page_a_quarter_of_a_second_ahead(float position, float speed, int expectedPage)
    {
        Host.MouseDown(PointOf(view));
        Host.Do(new MouseMoved(PointOf(view, x: -20)));
        content.Body!.AnchoredPosition = new(position, 0);
        Host.Step();
        // Set after the step, so that this frame cannot replace it with a speed of its own.
        pager.Body!.Velocity = new(speed, 0);
        Host.MouseUp(PointOf(view, x: -20));
        Assert.Equal(expectedPage, Model.Page);

        Host.Step(60);
        Assert.Equal((-400f * expectedPage, expectedPage), (X, Model.Page));
    }

    [Fact]
    public void Selecting_glides_to_the_page_in_real_time_confirms_it_and_writes_no_index_back()
    {
        var reported = new List<int>();
        pager.Body!.OnIndexChanged.AddListener(reported.Add);
        // Stops scaled time, so the glide can only advance in real time.
        Time.Scale = 0;
        Model.Page = 1;

        var frames = 0;
        // The limit of 100 ends the loop if the exact place is never reached.
        for (; X != -400 && frames < 100; frames++)
            Host.Step();

        Host.Step(10);
        Assert.Equal(35, frames);
        // One report comes with the selection and one confirms it; the ten extra frames would
        // reveal a third.
        Assert.Equal([1, 1], reported);
        Assert.Single(Model.Writes, nameof(Model.Page));
        // Page 1 is 400 of the 2000 - 400 units that the content can travel.
        Assert.Equal(0.25f, Model.Position.X, precision: 4);
    }

    [Fact]
    public void Neither_a_tap_nor_the_wheel_nor_a_new_width_leaves_it_between_pages()
    {
        Model.Page = 3;
        Host.Step(3);
        // The glide is still under way after three frames, so the click interrupts it.
        Host.Click(PointOf(view));
        Host.Step(60);
        Host.Do(new WheelTurned(new Vector2(0, -3), PointOf(view)));
        Assert.Equal(-1200, X);

        view.X = Fixed(150);
        Host.Step(60);
        Assert.Equal((-450, 3), (X, Model.Page));
    }

    [Fact]
    public void A_page_selected_while_it_is_hidden_or_empty_is_kept()
    {
        view.IsActive = false;
        Model.Page = 2;
        // Pages are the last children, so the loop ends at the layout group before them.
        while (content.Children[^1] is Element page)
            page.Destroy();

        view.IsActive = true;
        Host.Step(60);
        content.Children.Add(Enumerable.Range(0, 5).Select(_ => new Element()));
        Host.Step(60);
        Assert.Equal((-800, 2), (X, Model.Page));
    }

    [Fact]
    public void A_pager_that_is_placed_goes_to_the_selected_page_and_stays_there_when_its_pages_are_replaced()
    {
        Model.Page = 3;
        // A string is a sequence of characters, so this makes four pages of 400 / 4 = 100 units,
        // and page 3 lies at -300.
        var pages = new Element
        {
            X = Fixed(400, anchor: 0, pivot: 0), ItemTemplate = DataTemplate.Of<Element>(), ItemsSource = "abcd",
        };
        var late = new StickyScrollRect
        {
            [StickyScrollRect.IndexProperty] = Bind<SampleModel>(model => model.Page),
            [StickyScrollRect.ContentProperty] = Bind(pages, element => element.Body),
        };
        Show(new Element { Children = { late, pages } });
        Host.Step(60);

        pages.ItemsSource = "efgh";
        // Aims before a frame has run with the new pages, which must not lose the selection.
        late.Body!.Aim();
        Host.Step();

        Assert.Equal((3, -300f), (Model.Page, pages.Body!.AnchoredPosition.X));
    }

    [Fact]
    public void A_position_from_the_binding_is_not_written_back()
    {
        Model.Writes.Clear();
        Model.Position = new(0.3f, 0.5f);
        Host.Step(3);

        // 0.3 of the 1600 units of travel is 480.
        Assert.Equal(-480, X, tolerance: 0.01f);
        Assert.Equal([nameof(Model.Position)], Model.Writes);
    }

    [Fact]
    public void Modifiers_act_while_they_belong_to_it_and_without_inertia_it_still_snaps()
    {
        var (body, former) = (pager.Body!, (Elastic)pager.Movement);
        former[Elastic.ElasticityProperty] = Bind<SampleModel>(model => model.Amount);
        Model.Amount = 0.05f;
        pager.Movement = new Clamped();
        // The replaced movement no longer belongs to the pager, so the body must keep 0.05.
        former.Elasticity = 9;
        pager.Inertia = null;
        Assert.Equal((ScrollMovement.Clamped, 0.05f, false), (body.Movement, body.Elasticity, body.Inertia));

        // 100 of 400 units is a quarter of a page, too little to leave page 0.
        Host.Drag(PointOf(view, x: 50), PointOf(view, x: -50), frames: 2);
        Host.Step(60);
        Assert.Equal(0, X);

        pager.Inertia = new Inertia { DecelerationRate = 0.5f };
        Assert.Equal((true, 0.5f), (body.Inertia, body.DecelerationRate));
    }

    [Fact]
    public void Arrow_keys_turn_the_pages_and_Tab_stops_only_at_the_current_one()
    {
        Model.Page = 2;
        Host.Press(Key.Tab);
        Host.Press(Key.Tab);
        Assert.Equal((2, 2), (Model.Page, FocusedPage()));

        foreach (var (key, page) in new[] { (Key.Left, 1), (Key.Right, 2), (Key.Right, 3), (Key.Right, 4), (Key.Right, 4) })
        {
            Host.Press(key);
            Assert.Equal((page, page), (Model.Page, FocusedPage()));
        }

        Host.Step(60);
        Assert.Equal(-1600, X);

        // The index equals the page number because the pages are the content's only scene
        // children; it is -1 if focus is elsewhere.
        int FocusedPage() => content.Body!.Owner.Children.ToList().IndexOf(Focus.Current!.Owner);
    }
}
