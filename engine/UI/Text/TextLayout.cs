using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>
/// One line of a <see cref="TextLayout"/>; <paramref name="End"/> leaves out a line feed, the width also trailing blanks.
/// </summary>
public readonly record struct TextLine(int Start, int End, float Width, float Baseline, float Ascent, float Descent)
{
    public float Left { get; init; }
    public float Top => Baseline - Ascent;
    public float Bottom => Baseline + Descent;
}

/// <summary>A text set into a box. Places are canvas units from the box's upper left corner, y down.</summary>
public sealed class TextLayout
{
    /// <summary>A box that was given the measured size must hold the text, whatever rounding has done to it.</summary>
    private const float Slack = 0.01f;

    private readonly List<TextLine> lines = [];
    private readonly TextSettings settings;

    public TextLayout(string text, TextSettings settings, Vector2 box) : this(Shape(text, settings), settings, box)
    {
    }

    internal TextLayout(ShapedText shaped, TextSettings settings, Vector2 box)
    {
        Shaped = shaped;
        this.settings = settings;
        Box = box;
        BreakLines(settings.BestFit ? BestSize() : settings.Size);
        if (settings.Truncates)
            Truncate();

        Align();
    }

    public Vector2 Box { get; }

    /// <summary>The lines that are shown.</summary>
    public IReadOnlyList<TextLine> Lines => lines;

    /// <summary>The size in use, which best fit may have chosen.</summary>
    public int FontSize { get; private set; }

    /// <summary>The room that the shown lines take.</summary>
    public Vector2 Size => lines.Count == 0 ? Vector2.Zero : new(lines.Max(line => line.Width), lines[^1].Bottom - lines[0].Top);

    /// <summary>How many UTF-16 units of the text are shown, tags included; its length when all of it is.</summary>
    public int VisibleCharacters => lines.Count == 0 ? 0 : Shaped.Text.SourceIndex(VisibleEnd);

    /// <summary>What is shown, without tags.</summary>
    public string VisibleText => Plain[..VisibleEnd];

    internal ShapedText Shaped { get; }

    private string Plain => Shaped.Text.Plain;

    private int VisibleEnd => lines.Count == 0 ? 0 : lines[^1].End;

    /// <summary>The line that holds a caret before that character.</summary>
    public int LineOf(int index) => Math.Max(lines.FindLastIndex(line => line.Start <= index), 0);

    /// <summary>Where the pen stands before a character of a line, or after its last.</summary>
    public float PenAt(TextLine line, int index) => line.Left + Advance(line.Start, Math.Clamp(index, line.Start, line.End));

    /// <summary>The caret position nearest to a point.</summary>
    public int IndexAt(Vector2 point)
    {
        if (lines.Count == 0)
            return 0;

        var row = lines.FindIndex(line => point.Y < line.Bottom) is >= 0 and var found ? found : lines.Count - 1;
        var line = lines[row];
        var pen = line.Left;
        var nearest = 0;
        var distance = float.PositiveInfinity;

        // The end of a wrapped line is the start of the next, and would show the caret there.
        var last = row + 1 < lines.Count && lines[row + 1].Start == line.End ? line.End - 1 : line.End;
        for (var i = line.Start; i <= last; i++)
        {
            if (Shaped.StartsCluster(i) && MathF.Abs(pen - point.X) < distance)
            {
                nearest = i;
                distance = MathF.Abs(pen - point.X);
            }

            pen += i < last ? Shaped.AdvanceAt(i, FontSize) : 0;
        }

        return nearest;
    }

    /// <summary>This layout if it shows everything; otherwise one of the text cut short and ended with "…".</summary>
    public TextLayout WithEllipsis()
    {
        var layout = this;
        while (layout is { VisibleEnd: >= 1 and var visible, Plain.Length: >= 2 } && !layout.Plain.AsSpan(visible).IsWhiteSpace())
        {
            var kept = visible - 1;
            while (!layout.Shaped.StartsCluster(kept))
                kept--;

            layout =
                new TextLayout(new ShapedText(layout.Shaped.Text.Shortened(kept), settings.Font ?? Font.Regular), settings, Box);
        }

        return layout;
    }

    internal static ShapedText Shape(string text, TextSettings settings) =>
        new(new RichText(text, settings.Style, settings.IsRich), settings.Font ?? Font.Regular);

    /// <summary>The glyphs of a line, each with its origin and its font size.</summary>
    internal IEnumerable<(Glyph Glyph, Vector2 Origin, float Size)> GlyphsOf(TextLine line)
    {
        var pen = line.Left;
        var character = line.Start;
        foreach (var glyph in Shaped.GlyphsOf(line.Start, line.End))
        {
            pen += Advance(character, glyph.Character);
            character = glyph.Character;
            var size = Shaped.SizeAt(character, FontSize);
            yield return (glyph, new Vector2(pen, line.Baseline) + glyph.Offset * size, size);
        }
    }

    private float Advance(int start, int end)
    {
        var width = 0f;
        for (var i = start; i < end; i++)
            width += Shaped.AdvanceAt(i, FontSize);

        return width;
    }

    private int BestSize()
    {
        var (fitting, largest) = (Math.Max(settings.MinSize, 1), settings.MaxSize);
        while (fitting < largest)
        {
            var tried = (fitting + largest + 1) / 2;
            BreakLines(tried);
            if (Size.X <= Box.X + Slack && Size.Y <= Box.Y + Slack)
                fitting = tried;
            else
                largest = tried - 1;
        }

        return fitting;
    }

    private void BreakLines(int fontSize)
    {
        FontSize = Math.Max(fontSize, 1);
        BreakLines(settings.KeepsPhrases);

        // Whole phrases may take a line more, which must cost neither text nor size.
        if ((settings.Truncates || settings.BestFit) && lines.Count > 1 && Size.Y > Box.Y + Slack)
            BreakLines(keepsPhrases: false);
    }

    private void BreakLines(bool keepsPhrases)
    {
        lines.Clear();
        for (var start = 0; ;)
        {
            var end = EndOfLine(start, keepsPhrases);
            AddLine(start, end);
            if (end == Plain.Length)
                return;

            start = end + (Plain.AsSpan(end).StartsWith("\r\n") ? 2 : LineBreaks.EndsLine(Plain[end]) ? 1 : 0);
        }
    }

    private int EndOfLine(int start, bool keepsPhrases)
    {
        var width = 0f;
        var lastBreak = start;
        var lastPhrase = start;
        var lastCluster = start;
        for (var i = start; i < Plain.Length; i++)
        {
            if (LineBreaks.EndsLine(Plain[i]))
                return i;

            if (i > start && Shaped.StartsCluster(i))
            {
                lastCluster = i;
                if (LineBreaks.AllowedBetween(Plain[i - 1], Plain[i]))
                {
                    lastBreak = i;

                    // A line that is much too short would look worse than a torn phrase.
                    if (keepsPhrases && width > Box.X / 3 && LineBreaks.IsBetweenPhrases(Plain, i))
                        lastPhrase = i;
                }
            }

            width += Shaped.AdvanceAt(i, FontSize);
            if (settings.Wraps && width > Box.X + Slack && lastCluster > start && !LineBreaks.IsBlank(Plain[i]))
                return lastPhrase > start ? lastPhrase : lastBreak > start ? lastBreak : lastCluster;
        }

        return Plain.Length;
    }

    private void AddLine(int start, int end)
    {
        var size = start < end ? 0f : FontSize;
        for (var i = start; i < end; i++)
            size = MathF.Max(size, Shaped.SizeAt(i, FontSize));

        // Blanks at a wrap hang out of the box; those that the author put before a line's end take room.
        var inkEnd = end;
        while (inkEnd > start && end < Plain.Length && !LineBreaks.EndsLine(Plain[end]) && LineBreaks.IsBlank(Plain[inkEnd - 1]))
            inkEnd--;

        var font = settings.Font ?? Font.Regular;
        var (ascent, descent) = (font.Ascent * size, font.Descent * size);
        var baseline = lines is [.., var above] ? above.Baseline + (above.Descent + ascent) * settings.LineSpacing : ascent;
        lines.Add(new TextLine(start, end, Advance(start, inkEnd), baseline, ascent, descent));
    }

    private void Truncate()
    {
        // A label must not vanish altogether because its box is a little low.
        var least = Box.Y >= FontSize / 2f ? 1 : 0;
        while (lines.Count > least && lines[^1].Bottom > Box.Y + Slack)
            lines.RemoveAt(lines.Count - 1);
    }

    private void Align()
    {
        if (lines.Count == 0)
            return;

        var (top, bottom) = (Extent(lines[0]).Top, Extent(lines[^1]).Bottom);
        var down = (Box.Y - (bottom - top)) * settings.Alignment.Share(Axis.Y) - top;
        for (var i = 0; i < lines.Count; i++)
        {
            var extent = Extent(lines[i]);
            var left = (Box.X - extent.Width) * settings.Alignment.Share(Axis.X) - extent.Left;
            lines[i] = lines[i] with { Left = left, Baseline = lines[i].Baseline + down };
        }
    }

    private SKRect Extent(TextLine line)
    {
        SKRect? ink = null;
        foreach (var (glyph, origin, size) in settings.AlignByGeometry ? GlyphsOf(line) : [])
        {
            var one = SKMatrix.CreateScaleTranslation(size, size, origin.X, origin.Y).MapRect(glyph.Font.InkOf(glyph.Id));
            if (one.Width > 0)
                ink = SKRect.Union(ink ?? one, one);
        }

        return ink ?? new SKRect(0, line.Top, line.Width, line.Bottom);
    }
}
