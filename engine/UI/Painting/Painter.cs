/*
 * Gives graphics the canvas, box and paints to draw with. TreePainter sets Canvas and Scale, then
 * for each graphic aims the boxes, sets Tint, lets it paint and straightens the canvas. Plain
 * colours go through Brush, textures and meshes through Pictured. Both paints are reused and
 * changed in place, so what one call sets up holds only until the next.
 */
using System.Runtime.Intrinsics;
using Kelvo.Engine.Drawing;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>
/// What a graphic draws with: a Skia canvas in pixels, y down, the graphic's box on it, and paints with its tint.
/// </summary>
internal sealed partial class Painter(TextureImages images) : IDisposable
{
    private const int MostFilters = 64;

    private readonly SKPaint flat = new() { IsAntialias = true }, pictured = new() { IsAntialias = true };
    private readonly Dictionary<Vector3, SKColorFilter> multipliers = [];
    private DropShadow? shadow;
    private SKColor flatColor = SKColors.Black;

    public SKCanvas Canvas { get; set; } = null!;

    /// <summary>Pixels for each canvas unit.</summary>
    public float Scale { get; set; }

    /// <summary>What every colour is multiplied with.</summary>
    public Vector4 Tint { get; set; }

    /// <summary>While it is set, everything comes out as this shadow.</summary>
    public DropShadow? Shadow
    {
        // Scale must be set first, since the shadow is prepared for it. Null clears the filters
        // again.
        set
        {
            shadow = value;
            shadow?.Prepare(Scale);
            flat.ColorFilter = shadow?.Ink;
            flat.MaskFilter = shadow?.ShapeBlur;
            pictured.ImageFilter = shadow?.PictureBlur;
        }
    }

    public static SKColor ToSkia(Color color) => ToSkia(color.ToVector());

    /// <summary>The shared paint for a plain colour; valid until the next call.</summary>
    public SKPaint Brush(Color color)
    {
        // The paint is touched only when the tinted colour changes. A new paint is black, so the
        // field agrees with it from the outset.
        if (ToSkia(color.ToVector() * Tint) is var tinted && tinted != flatColor)
            flat.Color = flatColor = tinted;

        return flat;
    }

    public void DrawTexture(GpuTexture texture, Rect uv, SKRect box, Color color)
    {
        // A uv of zero size would divide by zero below; a negative one passes and mirrors the
        // picture.
        if (uv.Width == 0 || uv.Height == 0 || box.Width <= 0 || box.Height <= 0 || images.Of(texture) is not { } shader)
            return;

        // Turns the canvas into the texture's own pixels, whose first row is the lowest.
        var part = SKRect.Create(
            uv.X * texture.Width, uv.Y * texture.Height, uv.Width * texture.Width, uv.Height * texture.Height);
        // The rows run upwards, so down is negative: 64 rows in a box from y = 10 to 42 give -0.5,
        // which puts row 0 at 42 and row 64 at 10.
        var (across, down) = (box.Width / part.Width, -box.Height / part.Height);
        Canvas.Save();
        Canvas.Concat(SKMatrix.CreateScaleTranslation(across, down, box.Left - part.Left * across, box.Bottom - part.Top * down));
        Canvas.DrawRect(part.Standardized, Pictured(shader, color));
        Canvas.Restore();
        pictured.Shader = null;
    }

    public void DrawVertices(SKVertices vertices, GpuTexture? texture)
    {
        Canvas.DrawVertices(vertices, SKBlendMode.Modulate, Pictured(texture is null ? null : images.Of(texture), Color.White));
        pictured.Shader = null;
    }

    public void Dispose()
    {
        flat.Dispose();
        pictured.Dispose();
        ForgetFilters();
    }

    private static SKColor ToSkia(Vector4 color)
    {
        // Adding a half before the fraction is cut off rounds: 0.5 gives 127.5, then 128.
        var channels = Vector4.ClampNative(color, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        var bytes = Vector128.ConvertToInt32Native(channels.AsVector128());
        return new SKColor((byte)bytes[0], (byte)bytes[1], (byte)bytes[2], (byte)bytes[3]);
    }

    private SKPaint Pictured(SKShader? shader, Color color)
    {
        var tint = color.ToVector() * Tint;
        pictured.Shader = shader;
        // The paint's colour carries only the alpha; the other channels are multiplied by the
        // filter, unless a shadow's ink takes its place.
        pictured.Color = ToSkia(Color.White with { A = tint.W });
        pictured.ColorFilter = shadow?.Ink ?? Multiplier(tint.AsVector3());
        return pictured;
    }

    private SKColorFilter? Multiplier(Vector3 by)
    {
        if (by == Vector3.One)
            return null;

        if (multipliers.TryGetValue(by, out var known))
            return known;

        // Emptying the whole cache here keeps it to 64 filters, however many tints come by.
        if (multipliers.Count == MostFilters)
            ForgetFilters();

        return multipliers[by] =
            SKColorFilter.CreateColorMatrix([by.X, 0, 0, 0, 0, 0, by.Y, 0, 0, 0, 0, 0, by.Z, 0, 0, 0, 0, 0, 1, 0]);
    }

    private void ForgetFilters()
    {
        foreach (var filter in multipliers.Values)
            filter.Dispose();

        multipliers.Clear();
    }
}
