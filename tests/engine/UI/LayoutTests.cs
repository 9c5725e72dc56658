/*
 * Checks where stacks, grids, fitters and overrides place their members, and how much work a
 * layout pass does. Most tests build a small tree under Root, let Host.Step lay it out and compare
 * the places of its members with numbers worked out by hand. Others change a tree step by step and
 * check that it settles within the frame, that untouched branches are left alone and that the
 * result equals a layout from nothing. Places are relative to the parent, with y running upwards.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

public sealed class LayoutTests : UITest
{
    [Theory]
    [InlineData(185, new[] { 21.5f, 70, 6, 10, 6, 50, 21.5f })]
    [InlineData(140, new[] { 4.264f, 70, 4.264f, 10, 4.264f, 42.943f, 4.264f })]
    [InlineData(100, new[] { 0f, 70, 0, 10, 0, 25.585f, 0 })]
    public void A_row_gives_minimums_then_grows_all_alike_then_shares_the_rest(float width, float[] expected)
    {
        // A preferred size below the minimum counts as the minimum, so the sums are 105.585 and
        // 154. At 185 the spare 31 goes to the two flexible members, 15.5 each. At 140 the members
        // get 34.415 / 48.415 = 0.711 of the way from minimum to preferred, so 6 becomes 4.264. At
        // 100 they keep their minimums and overrun the row.
        var row = Box(Root, 0, 0, width, 20, new StackLayout { ExpandsWidth = false });
        (float Min, float Preferred, float Flexible)[] asked =
            [(0, 6, 1), (70, 0, 0), (0, 6, 0), (10, 0, 0), (0, 6, 0), (25.585f, 50, 0), (0, 6, 1)];
        var members = asked.Select(sizes =>
            Child(row, new LayoutOverride
            {
                MinWidth = sizes.Min, PreferredWidth = sizes.Preferred,
                FlexibleWidth = sizes.Flexible
            })).ToList();

        Host.Step();

        // With no spacing, a member starts where the widths before it end.
        for (var i = 0; i < members.Count; i++)
            AssertRect(new Rect(expected[..i].Sum(), 0, expected[i], 20), PlaceOf(members[i]));
    }

    [Fact]
    public void A_column_shares_its_surplus_by_flexible_heights()
    {
        // The preferred heights leave 600 - 274 = 326. The second member sets no flexible height
        // but the stack expands it with a share of 1, so the shares are 6 and 1 of 46.571 each:
        // 124 + 279.429 and 150 + 46.571.
        var column = Box(Root, 0, 0, 100, 600, new StackLayout { IsVertical = true });
        var above = Child(column, new LayoutOverride { PreferredHeight = 124, FlexibleHeight = 6 });
        var below = Child(column, new LayoutOverride { PreferredHeight = 150 });

        Host.Step();

        AssertRect(new Rect(0, 196.571f, 100, 403.429f), PlaceOf(above));
        AssertRect(new Rect(0, 0, 100, 196.571f), PlaceOf(below));
    }

    [Theory]
    [InlineData(Alignment.UpperLeft, 1, 43)]
    [InlineData(Alignment.MiddleCenter, 28.5f, 23.5f)]
    [InlineData(Alignment.LowerRight, 56, 4)]
    public void Members_that_do_not_expand_are_aligned_inside_the_padding(Alignment alignment, float x, float y)
    {
        // The padding is left 1, right 2, top -3 and bottom 4, so the inner area is 97 by 49 and
        // rises 3 above the row. The two members with their gap take 42: centred, x is 1 + (97 -
        // 42) / 2 = 28.5 and y is 4 + (49 - 10) / 2 = 23.5.
        var group = new StackLayout
        {
            ExpandsWidth = false, ExpandsHeight = false, Spacing = 2, Padding = new(1, 2, -3, 4),
            ChildAlignment = alignment
        };
        var row = Box(Root, 0, 0, 100, 50, group);
        // Neither the inactive member nor the ignored one may take up room; 500 units would push
        // the others far out of place.
        Child(row, new LayoutOverride { PreferredWidth = 500 }).Owner.IsActive = false;
        var ignored = Child(row, new LayoutOverride { IgnoreLayout = true }).Fill();
        var first = Child(row, new LayoutOverride { PreferredWidth = 20, PreferredHeight = 10 });
        Child(row, new LayoutOverride { PreferredWidth = 20, PreferredHeight = 10 });

        Host.Step();

        AssertRect(new Rect(x, y, 20, 10), PlaceOf(first));
        AssertRect(new Rect(0, 0, 100, 50), PlaceOf(ignored));
    }

    [Fact]
    public void An_override_beats_the_group_by_priority_and_leaves_unset_values_to_it()
    {
        var row =
            Child(Root, new StackLayout { Padding = Padding.All(2) }, new LayoutOverride { FlexibleWidth = 0, MinHeight = 30 });
        Child(row, new LayoutOverride { PreferredWidth = 20, PreferredHeight = 10 });

        // Across, the group asks for its padding of 4 at least and 24 at best, and the override
        // turns its flexible 1 into 0. Down, the minimum of 30 also lifts the preferred 14 to 30,
        // while the flexible 1 stays the group's.
        Assert.Equal((new LayoutSizes(4, 24, 0), new LayoutSizes(30, 30, 1)), (row.Measure(Axis.X), row.Measure(Axis.Y)));
    }

    [Fact]
    public void A_card_follows_its_wrapped_text_and_its_rows_within_the_frame()
    {
        // A line of text is 10 high here, so one line, the padding of 10 and the footer of 7 make
        // 27. The text has 50 units to wrap in, which turns the long one into three lines and 47;
        // at a card width of 180 it fits on one again.
        var card =
            Box(Root, 0, 0, 60, 0, new StackLayout { IsVertical = true }, new ContentFitter { Vertical = ContentFit.Preferred });
        var text = new TextGraphic { Text = "one", FontSize = 8 };
        Child(Child(card, new StackLayout { Padding = Padding.All(5) }), text);
        var footer = Child(card, new LayoutOverride { PreferredHeight = 7 });
        (Action Change, float Height)[] steps =
        [
            (() => { }, 27), (() => text.Text = "seventeen eighteen nineteen", 47),
            (() => card.SizeDelta = card.SizeDelta with { X = 180 }, 27),
            (() => footer.Owner.IsActive = false, 20), (() => footer.Owner.IsActive = true, 27), (footer.Owner.Destroy, 20),
            (() => { card.Owner.IsActive = false; text.Text = "a\r\nb"; Host.Step(); card.Owner.IsActive = true; }, 30),
        ];

        // The steps add up. The last one comes after the footer is destroyed and changes the text
        // while the card is hidden: "\r\n" is a single break, so two lines and the padding make
        // 30.
        foreach (var (change, height) in steps)
        {
            change();
            Host.Step();
            Assert.Equal(height, card.Size.Y, 0.01f);
        }
    }

    [Theory]
    [InlineData(GridConstraint.Flexible, Axis.X, GridCorner.UpperLeft, 0, 30)]
    [InlineData(GridConstraint.Flexible, Axis.Y, GridCorner.UpperLeft, 0, 0)]
    [InlineData(GridConstraint.Flexible, Axis.X, GridCorner.LowerRight, 50, 45)]
    [InlineData(GridConstraint.FixedColumns, Axis.X, GridCorner.UpperLeft, 25, 30)]
    [InlineData(GridConstraint.FixedRows, Axis.Y, GridCorner.UpperLeft, 25, 30)]
    [InlineData(GridConstraint.FixedColumns, Axis.Y, GridCorner.UpperLeft, 25, 45)]
    public void A_grid_puts_the_fourth_of_five_members_in_its_cell(
        GridConstraint constraint, Axis axis, GridCorner corner, float x, float y)
    {
        // The area holds three columns or four rows, and a fixed count is two by default. Flexible
        // along X puts index 3 first in the second row, at y 55 - 10 - 15 = 30. From LowerRight
        // the two rows still sit at the top of the area, so the second one counted from below is
        // at 45.
        var cells = new GridLayout
        {
            CellSize = new(20, 10), Spacing = new(5), Constraint = constraint, StartAxis = axis,
            StartCorner = corner
        };
        var grid = Box(Root, 0, 0, 70, 55, cells);
        var members = Enumerable.Range(0, 5).Select(_ => Child(grid)).ToList();

        Host.Step();

        AssertRect(new Rect(x, y, 20, 10), PlaceOf(members[3]));
    }

    [Theory]
    [InlineData(AspectFit.InsideParent, 0, 25, 60, 30)]
    [InlineData(AspectFit.AroundParent, -50, 0, 160, 80)]
    public void An_aspect_fitter_follows_its_parent(AspectFit mode, float x, float y, float width, float height)
    {
        var parent = Box(Root, 0, 0, 60, 10);
        var fitted = Child(parent, new AspectFitter { Mode = mode, Ratio = 2 });
        Host.Step();

        // Only the parent changes, so the fitter has to notice it by itself. At 60 by 80 and a
        // ratio of 2, the inside fit is 60 by 30, and the outside fit is 160 by 80, starting at
        // (60 - 160) / 2 = -50.
        parent.SizeDelta = parent.SizeDelta with { Y = 80 };
        Host.Step();

        AssertRect(new Rect(x, y, width, height), PlaceOf(fitted));
    }

    [Fact]
    public void A_width_that_depends_on_a_height_settles_in_one_frame_and_a_hidden_element_hears_its_size_when_shown()
    {
        var row = Box(Root, 0, 0, 150, 60, new StackLayout { ExpandsWidth = false });
        var square = new Square();
        Child(row, square);
        row.Owner.IsActive = false;
        Host.Step();
        Assert.Empty(square.Heard);

        // The square's width follows its height, which the row sets only during the pass. The new
        // height makes OnResized ask for another layout, and the width of 60 must arrive in the
        // same frame.
        row.Owner.IsActive = true;
        Host.Step();

        Assert.Equal(new Vector2(60), square.Heard[^1]);
    }

    [Fact]
    public void Sizes_that_chase_each_other_are_reported_once_and_stop_no_frame()
    {
        // The width wants to be the height plus 1 and the height follows the width, so no size
        // satisfies both. The layout must give up each frame and report it only once in three.
        Child(Root, new Square { Extra = 1 }, new ContentFitter { Horizontal = ContentFit.Preferred },
            new AspectFitter { Mode = AspectFit.HeightFromWidth });

        Host.Step(3);

        Assert.Contains("does not come to rest", Assert.Single(Host.Errors).Text);
        Host.ClearLog();
    }

    [Fact]
    public void A_changed_text_lays_out_its_own_branch_and_an_unchanged_page_nothing()
    {
        var page = Child(Root, new StackLayout { IsVertical = true }).Fill();
        var texts = Enumerable.Range(0, 200).Select(_ => new TextGraphic { Text = "Name", FontSize = 6 }).ToList();
        foreach (var pair in texts.Chunk(2))
        {
            var row = Child(page, new StackLayout(), new ButtonControl(), new RoundedBox(2));
            Array.ForEach(pair, text => Child(row, text));
        }

        Host.Do(new MouseMoved(new Vector2(50)));
        Host.StepAndDraw();
        Host.StepAndDraw();
        // The two frames before this let first-time work finish. The byte count is read last here
        // and first below, so that reading the visits stays out of the measurement.
        var (visits, bytes) = (UILayout.Visits, GC.GetAllocatedBytesForCurrentThread());

        Host.StepAndDraw();
        Assert.Equal((0, 0), (GC.GetAllocatedBytesForCurrentThread() - bytes, UILayout.Visits - visits));

        texts[77].Text = "A longer name";
        Host.Step();
        // The page holds 200 texts in 100 rows, so at most 20 visits means that the change did not
        // spread to the other rows.
        Assert.InRange(UILayout.Visits - visits, 1, 20);
    }

    [Fact]
    public void After_any_changes_a_page_lies_as_a_copy_does_that_is_laid_out_from_nothing()
    {
        // A fixed seed repeats the same changes in each run, so a failure can be reproduced.
        var random = new Random(6);
        var page = Child(Root, new StackLayout { IsVertical = true }, new ContentFitter { Vertical = ContentFit.Preferred });
        var rects = new List<UIRect> { page };
        for (var step = 0; step < 400; step++)
        {
            var rect = rects[random.Next(rects.Count)];
            var (stack, text) = (rect.Owner.GetComponent<StackLayout>(), rect.Owner.GetComponent<TextGraphic>());
            // Only elements without text take children. A case whose guard fails falls to the
            // default and changes the page's width, so the step still alters something.
            switch (random.Next(8))
            {
                case 0 when text is null:
                    rects.Add(Child(rect, new StackLayout { Spacing = 2, Padding = Padding.All(1) }));
                    break;
                case 1 when text is null: rects.Add(Child(rect, new TextGraphic { Text = "word", FontSize = 6 })); break;
                case 2 when text is null: rects.Add(Child(rect, new GridLayout { CellSize = new(30, 9) })); break;
                case 3: text?.Text = string.Concat(Enumerable.Repeat("word ", random.Next(12))); break;
                case 4: stack?.IsVertical ^= true; break;
                case 5 when rect != page: rect.Owner.IsActive = random.Next(3) > 0; break;
                case 6: rect.Owner.SiblingIndex = 0; break;
                default: page.SizeDelta = page.SizeDelta with { X = random.Next(60, 400) }; break;
            }

            Host.Step();
            // The clone has no layout history, so it shows what a full pass makes of the same
            // tree. A difference means that the kept page missed an update.
            var copy = page.Owner.Clone(Root.Owner);
            Host.Step();
            foreach (var (kept, fresh) in page.Owner.GetComponentsInTree<UIRect>().Zip(copy.GetComponentsInTree<UIRect>()))
                AssertRect(PlaceOf(fresh), PlaceOf(kept));

            // The copy has to be gone at once, before the next change is made and the next copy is
            // taken.
            copy.DestroyNow();
        }
    }

    /// <summary>
    /// Asks for a width equal to its height plus Extra, and records the sizes it is told.
    /// </summary>
    private sealed class Square : UIComponent, ILayoutSource
    {
        public List<Vector2> Heard { get; } = [];

        public float Extra { get; init; }

        public LayoutSizes Measure(Axis axis) => axis == Axis.X ? new(Preferred: Rect.Size.Y + Extra) : LayoutSizes.None;

        protected override void OnResized()
        {
            Heard.Add(Rect.Size);
            // The width was measured from the old height, so it has to be measured again.
            InvalidateLayout();
        }
    }
}
