/*
 * Groups a layout's glyphs by colour, then by font, size and cut, and builds one Skia blob for
 * each colour, so that painting takes one draw call a colour. Positions are scaled during
 * construction and stay relative to the layout's box; painting only adds an origin, so another
 * scale or layout needs a new instance. The blobs live until Dispose.
 */
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>A text layout ready for Skia at one density: its glyphs at their pixel size, one blob for each colour.</summary>
internal sealed class GlyphRuns : IDisposable
{
    private readonly SKTextBlob? plain;
    private readonly (SKTextBlob Blob, Color Color)[] tagged = [];

    public GlyphRuns(TextLayout layout, float scale)
    {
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

            // Build hands over the runs gathered so far and empties the builder, so the next
            // colour starts afresh.
            if (colored.Key is { } color)
                tagged = [.. tagged, (builder.Build()!, color)];
            else
                plain = builder.Build();
        }

        CharacterStyle StyleOf(Glyph glyph) => layout.Shaped.Text.StyleAt(glyph.Character);
    }

    /// <summary>A tag's colour takes the place of <paramref name="color"/>, but still fades with it.</summary>
    public void Paint(Painter painter, Vector2 origin, Color color)
    {
        // Null when the layout shows no glyphs, or when tags colour all of them.
        if (plain is not null)
            painter.Canvas.DrawText(plain, origin.X, origin.Y, painter.Brush(color));

        // A tag's alpha of 0.5 under a text's 0.5 draws at 0.25.
        foreach (var (blob, own) in tagged)
            painter.Canvas.DrawText(blob, origin.X, origin.Y, painter.Brush(own with { A = own.A * color.A }));
    }

    public void Dispose()
    {
        plain?.Dispose();
        Array.ForEach(tagged, part => part.Blob.Dispose());
    }
}
