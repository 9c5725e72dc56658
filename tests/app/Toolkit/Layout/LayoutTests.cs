/*
 * Shows small element trees, runs frames and compares the sizes they settle on with numbers worked
 * out from parent, padding and spacing. Subjects are the flexible grid, a group that refuses to
 * shrink, a sideways list cut off at its column and a tile kept square. A change made after the
 * first layout needs a step before sizes are read again.
 */
namespace Kelvo.Tests;

public sealed class LayoutTests : PageTest
{
    /// <summary>
    /// Along X a cell is (1080 - 32 - 3 × 8) / 4 = 256 wide and 256 × ratio + 40 high. Along Y it
    /// is 400 / 4 = 100 high and (100 - 40) / 2 = 30 wide. A count of zero, or a ratio of zero
    /// along Y, gives empty cells.
    /// </summary>
    [Theory]
    [InlineData(Axis.X, 4, 1, 256, 296)]
    [InlineData(Axis.X, 4, 0, 256, 40)]
    [InlineData(Axis.X, 0, 1, 0, 0)]
    [InlineData(Axis.Y, 4, 2, 30, 100)]
    [InlineData(Axis.Y, 4, 0, 0, 0)]
    public void A_flexible_grid_fits_its_cells_to_its_start_axis(Axis axis, int count, float ratio, float width, float height)
    {
        var tiles = Enumerable.Range(0, 5).Select(_ => new Element()).ToArray();
        var grid = new FlexibleGridLayoutGroupNode
        {
            StartAxis = axis, NumFittingElements = count, ContentAspectRatio = ratio, VerticalInset = 40,
            Spacing = new(8, 0), Padding = new(Left: 16, Right: 16),
        };
        Show(new Element { X = Fixed(1080), Y = Fixed(400), Children = { grid, tiles } });

        Assert.All(tiles, tile => Assert.Equal(new Vector2(width, height), tile.Body!.Size));
    }

    [Fact]
    public void A_flexible_grid_follows_the_window_within_the_same_frame()
    {
        var grid = Show(new Element
        {
            X = Fill(),
            Children =
            {
                new FlexibleGridLayoutGroupNode { NumFittingElements = 2 },
                new ContentSizeFitter { Vertical = ContentFit.Preferred },
                new Element(), new Element(), new Element(),
            },
        });
        // Two square cells of 95 fill a row and three tiles need two rows, hence 190. After the
        // resize 1000 pixels are 500 units, and a single step must bring both the new width and
        // the height that depends on it.
        Assert.Equal(new Vector2(190, 190), grid.Body!.Size);

        Host.Resize(1000, 680);
        Host.Step();
        Assert.Equal(new Vector2(500, 500), grid.Body.Size);
    }

    [Fact]
    public void An_unshrinkable_group_overflows_its_parent_as_a_row_and_as_a_column()
    {
        var group = new UnshrinkableHorizontalOrVerticalLayoutGroup();
        var inner = new Element { Children = { group, Tile(), Tile() } };
        Show(new Element { X = Fixed(10), Y = Fixed(10), Children = { new HorizontalOrVerticalLayoutGroup(), inner } });
        Assert.Equal(new Vector2(60, 20), inner.Body!.Size);

        group.IsVertical = true;
        Host.Step();
        Assert.Equal(new Vector2(30, 40), inner.Body.Size);

        static Element Tile() => new() { Children = { new LayoutElement { PreferredWidth = 30, PreferredHeight = 20 } } };
    }

    [Fact]
    public void A_sideways_row_is_seen_only_within_its_column()
    {
        var blue = new Color32(0, 0, 255);
        // Serves only as 30 items, 600 units in a column of 80. It is filled before the row is
        // shown, since a List sends no notice of changes.
        Model.Writes.AddRange(Enumerable.Repeat("", 30));
        var cell = new DataTemplate(() => new Element
        {
            Children = { new LayoutElement { PreferredWidth = 20, PreferredHeight = 20 }, new Image { Color = blue } },
        });
        var row = ScrollLists.Row(Bind<SampleModel>(model => model.Writes), cell, new(), new());
        row.X = Fixed(80);
        row.Y = Fixed(20);
        Show(row);

        var picture = Host.Draw();
        // The column ends 40 units from its middle, so 42 is just outside on either side.
        Assert.Equal([false, true, false], new[] { -42f, 0, 42 }.Select(IsBlueAt));

        bool IsBlueAt(float x) => PointOf(row, x) is var point && picture[(int)point.X, (int)point.Y] == blue;
    }

    [Fact]
    public void A_square_tile_follows_its_rows_height_and_its_emitter_ends_on_each_settled_size()
    {
        var sizes = new List<Vector2>();
        var emitter = new DimensionChangeEventEmitterNode { OnDimensionChange = { rect => sizes.Add(rect.Size) } };
        var tile = new Element { Children = { new SquareWidthLayoutElement(), emitter } };
        var row = Show(new Element
        {
            X = Fixed(150), Y = Fixed(60), Children = { new HorizontalLayoutGroup { ExpandsWidth = false }, tile },
        });
        // Only the last size is checked, as others may be reported before the layout settles.
        Assert.Equal(new Vector2(60), sizes[^1]);

        row.Y = Fixed(25);
        Host.Step();
        Assert.Equal(new Vector2(25), sizes[^1]);

        sizes.Clear();
        Host.Step(3);
        Assert.Empty(sizes);
    }
}
