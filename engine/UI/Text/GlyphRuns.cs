using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>A text layout ready for Skia at one density: its glyphs at their pixel size, one blob for each colour.</summary>
internal sealed class GlyphRuns : IDisposable
{
    private readonly List<(SKTextBlob Blob, Color32? Color)> blobs = [];

    public GlyphRuns(TextLayout layout, float scale)
    {
        (Layout, Scale) = (layout, scale);
        var glyphs = layout.Lines.SelectMany(layout.GlyphsOf);
        using var builder = new SKTextBlobBuilder();
        foreach (var colored in glyphs.GroupBy(placed => StyleOf(placed.Glyph).Color))
        {
            foreach (var run in colored.GroupBy(placed => (placed.Glyph.Font, placed.Size, StyleOf(placed.Glyph).Cut)))
            {
                using var font = run.Key.Font.Rasteriser(run.Key.Size * scale, run.Key.Cut);
                builder.AddPositionedRun(
                    [.. run.Select(placed => placed.Glyph.Id)],
                    font,
                    [.. run.Select(placed => new SKPoint(placed.Origin.X * scale, placed.Origin.Y * scale))]);
            }

            if (builder.Build() is { } blob)
                blobs.Add((blob, colored.Key));
        }

        CharacterStyle StyleOf(Glyph glyph) => layout.Shaped.Text.StyleAt(glyph.Character);
    }

    public TextLayout Layout { get; }

    public float Scale { get; }

    /// <summary>A tag's colour takes the place of <paramref name="color"/>, but still fades with it.</summary>
    public void Paint(Painter painter, Vector2 origin, Color color)
    {
        foreach (var (blob, tagged) in blobs)
            painter.Canvas.DrawText(blob, origin.X, origin.Y, painter.Brush(tagged is { } own ? own * (Color.White with { A = color.A }) : color));
    }

    public void Dispose() => blobs.ForEach(part => part.Blob.Dispose());
}
