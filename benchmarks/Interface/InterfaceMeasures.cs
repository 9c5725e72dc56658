/*
 * Builds pages of small cells, counts the work of their layout and times their recording against
 * bare Skia. Page checks that unchanged frames allocate and lay out nothing, and that one changed
 * text stays within its branch. Grid shows a part of 300 cells through a scroll view. Both fill
 * their pages with AddCell and end in CompareRecording, which reads world areas and so needs a
 * page that has been laid out.
 */
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;
using SkiaSharp;
using static Kelvo.Testing.Elements;

namespace Kelvo.Bench.Interface;

/// <summary>What a page costs: its layout, counted, and its recording against the same shapes drawn by bare Skia.</summary>
internal static class InterfaceMeasures
{
    private const int Repeats = 50;

    [Measure("interface page of 500")]
    private static void Page(Report report)
    {
        using var host = new TestHost();
        host.Resize(1200, 1000);
        var page = Child(UICanvas.Create().Rect, new StackLayout { IsVertical = true, Spacing = 2 }).Fill();
        // 20 rows of 6 cells with 4 elements each are 480 elements; with the rows and the page
        // itself that makes 501.
        for (var i = 0; i < 20; i++)
        {
            var row = Child(page, new StackLayout { Spacing = 2 });
            for (var j = 0; j < 6; j++)
                AddCell(row, i * 6 + j);
        }

        // The pointer rests on the page, and 30 frames are drawn so that anything its arrival sets
        // off is over before the counters are read.
        host.Do(new MouseMoved(new Vector2(300)));
        for (var i = 0; i < 30; i++)
            host.StepAndDraw();

        // The running total so far. If the unchanged frames add nothing to it, it is also the
        // right start for the text change below.
        var visits = UILayout.Visits;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Repeats; i++)
            host.StepAndDraw();

        // Read before the first report, so that the report's own allocations are not counted.
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        report.Count("unchanged, allocated", bytes, 0, "bytes");
        report.Count("unchanged, laid out", UILayout.Visits - visits, 0, "visits");

        // The branch is the page, one row and that row's 6 cells of 4 elements; each may be measured and arranged on two axes.
        page.Owner.GetComponentInTree<TextGraphic>()!.Text = "Another name";
        host.Step();
        // The limit comes to 4 * 26 = 104 visits, for a page of 501 elements.
        report.Count($"one text changed (all of it: {visits})", UILayout.Visits - visits, 4 * (2 + 6 * 4), "visits");
        CompareRecording(report, page);
    }

    [Measure("interface grid of 300")]
    private static void Grid(Report report)
    {
        using var host = new TestHost();
        var scroll = new ScrollView();
        // The view fits whole cells: 4 * 40 + 3 * 4 = 172 across and 5 * 40 + 4 * 4 = 216 down,
        // which is 20 of the 300.
        var view = Child(UICanvas.Create().Rect, scroll, new RectClip()).Fix(Axis.X, 172).Fix(Axis.Y, 216);
        scroll.Content = Child(
            view, new GridLayout { CellSize = new(40), Spacing = new(4) }, new ContentFitter { Vertical = ContentFit.Preferred });
        // A row takes 40 + 4 = 44 units, so the content is shifted by 30 whole rows and the view
        // shows the middle of the grid, not its start.
        scroll.Content.Span(Axis.X).Fix(Axis.Y, 0, anchor: 1, position: 30 * 44, pivot: 1);
        for (var i = 0; i < 300; i++)
            AddCell(scroll.Content, i);

        host.Step(2);
        CompareRecording(report, view);
    }

    /// <summary>
    /// Makes 4 elements: the box, a coloured bar and two texts. The limit for one changed text in
    /// Page is reckoned with that number, so the two have to change together.
    /// </summary>
    private static void AddCell(UIRect parent, int number)
    {
        var cell = Child(
            parent, new RoundedBox(4), new ButtonControl(), new StackLayout { Spacing = 1, Padding = Padding.All(2) });
        Child(cell, new ImageGraphic { Color = new Color32(0, 150, 250) }, new LayoutOverride { PreferredWidth = 4 });
        Child(cell, new TextGraphic { Text = "Name", FontSize = 6 });
        Child(cell, new TextGraphic { Text = $"{number}", FontSize = 6 });
    }

    /// <summary>The floor knows beforehand which shapes are in view, and has their outlines and glyphs ready.</summary>
    private static void CompareRecording(Report report, UIRect view)
    {
        using var images = new TextureImages(null);
        using var painter = new TreePainter(images);
        using var recorder = new SKPictureRecorder();
        using var paint = new SKPaint { IsAntialias = true };
        // The size has to match the FontSize of 6 in AddCell, or the floor would draw other glyphs
        // than the painter.
        using var font = Font.Regular.Rasteriser(6 * Screen.PixelsPerUnit, FontStyle.Normal);
        var inView = view.Owner.GetComponentsInTree<Graphic>().Where(graphic => graphic.Rect.WorldArea.Overlaps(view.WorldArea));
        // ToArray runs the filter and makes outlines and glyph runs here, once; left lazy, that
        // work would be repeated inside the timed floor.
        var shapes = inView.Select(graphic =>
        {
            var area = graphic.Rect.WorldArea;
            var box = SKRect.Create(area.X, area.Y, area.Width, area.Height);
            return (Box: box, Color: Painter.ToSkia(graphic.Color),
                Outline: graphic is RoundedBox ? new SKRoundRect(box, 8) : null,
                Blob: graphic is TextGraphic text ? SKTextBlob.Create(text.Text, font) : null);
        }).ToArray();

        report.Ratio(
            $"recording {shapes.Length} shapes, {Repeats} times", 2, () => Record(painter.Paint), () => Record(DrawBare));

        // Each shape is drawn in one way: by its outline if it has one, else by its glyphs, else
        // as a plain rectangle.
        void DrawBare(SKCanvas canvas)
        {
            foreach (var (box, color, outline, blob) in shapes)
            {
                paint.Color = color;
                if (outline is not null)
                    canvas.DrawRoundRect(outline, paint);
                else if (blob is not null)
                    canvas.DrawText(blob, box.Left, box.Bottom, paint);
                else
                    canvas.DrawRect(box, paint);
            }
        }

        void Record(Action<SKCanvas> draw)
        {
            for (var i = 0; i < Repeats; i++)
            {
                // Both sides share the recorder, and each picture is dropped without being played
                // back, so the ratio covers recording and not rasterising.
                draw(recorder.BeginRecording(SKRect.Create(Screen.Width, Screen.Height)));
                recorder.EndRecording().Dispose();
            }
        }
    }
}
