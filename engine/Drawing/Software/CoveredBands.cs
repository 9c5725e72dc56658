namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// The part of a viewport that boxes in the world cover, as one rectangle in each of a few bands. A character before a backdrop
/// covers a fifth of the window, and only that needs its samples filled and averaged.
/// </summary>
internal sealed class CoveredBands
{
    private const int Bands = 6;

    /// <summary>Room for outlines whose width is measured on the screen, as a share of the viewport's height.</summary>
    private const float Margin = 0.01f;

    private readonly Rect[] areas = new Rect[Bands];
    private Matrix4x4 worldToClip;
    private Rect viewport;

    /// <summary>In whole pixels; they don't overlap, and some may be empty.</summary>
    public ReadOnlySpan<Rect> Areas => areas;

    public void Begin(Camera camera, Rect pixels)
    {
        worldToClip = camera.View * camera.Projection;
        viewport = pixels;
        Array.Clear(areas);
    }

    public void Add(in Bounds box)
    {
        var covered = PixelsOf(box);
        for (var band = 0; band < Bands; band++)
        {
            var min = Vector2.Max(covered.Min, new Vector2(viewport.X, FloorOf(band)));
            var max = Vector2.Min(covered.Max, new Vector2(viewport.XMax, FloorOf(band + 1)));
            if (!(min.X < max.X && min.Y < max.Y))
                continue;

            ref var area = ref areas[band];
            area = area.Width > 0
                ? Rect.FromMinMax(Vector2.Min(min, area.Min), Vector2.Max(max, area.Max))
                : Rect.FromMinMax(min, max);
        }
    }

    private float FloorOf(int band) => viewport.Y + MathF.Round(viewport.Height * band / Bands);

    private Rect PixelsOf(in Bounds box)
    {
        var min = Vector2.PositiveInfinity;
        var max = Vector2.NegativeInfinity;
        for (var corner = 0; corner < 8; corner++)
        {
            var clip = Vector4.Transform(box.Min + box.Size * new Vector3(corner & 1, corner >> 1 & 1, corner >> 2), worldToClip);
            if (!(clip.W > 1e-3f))
                return viewport;

            var pixel = viewport.Min + (clip.AsVector2() / clip.W + Vector2.One) / 2 * viewport.Size;
            min = Vector2.Min(min, pixel);
            max = Vector2.Max(max, pixel);
        }

        var margin = new Vector2(1 + Margin * viewport.Height);
        return Rect.FromMinMax(Vector2.Round(min - margin), Vector2.Round(max + margin));
    }
}
