/*
 * Draws in memory and returns PNG bytes, keeping nothing between calls. Png owns the bitmap and
 * canvas and lends the canvas to a callback that does the drawing. Uploaded pictures come in
 * through Row, which crops each by DrawMiddle, while icons and placeholders share Silhouette and
 * differ only in colours.
 */
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Kelvo.LocalServices;

/// <summary>Draws the PNG pictures that the services make themselves.</summary>
internal static class Drawings
{
    /// <summary>Fills the size with the middle of the picture.</summary>
    public static byte[] Thumbnail(string file, SKSizeI size) => Row([file], size);

    /// <summary>An account's icon has a colour of its own, which is the same on all services.</summary>
    public static byte[] Icon(string accountId, SKSizeI size)
    {
        // The first byte of the hash, 0 to 255, is spread over the colour circle: 128 gives 180
        // degrees.
        var hue = SHA256.HashData(Encoding.UTF8.GetBytes(accountId))[0] * 360f / 256;
        return Silhouette(size, SKColor.FromHsl(hue, 62, 62), SKColor.FromHsl(hue, 80, 95));
    }

    /// <summary>Puts the middles of the pictures side by side.</summary>
    public static byte[] Row(IReadOnlyList<string> files, SKSizeI size) => Png(size, canvas =>
    {
        // Four files in a width of 600 get 150 pixels each, starting at 0, 150, 300 and 450. The
        // list must not be empty, as its count is the divisor.
        var strip = new SKSizeI(size.Width / files.Count, size.Height);
        foreach (var (index, file) in files.Index())
            DrawMiddle(canvas, file, SKRectI.Create(new SKPointI(index * strip.Width, 0), strip));
    });

    public static byte[] Placeholder(SKSizeI size) => Silhouette(size, new SKColor(0xFFEEF0F3), new SKColor(0xFFCDD2DA));

    private static void DrawMiddle(SKCanvas canvas, string file, SKRect place)
    {
        using var picture = SKImage.FromEncodedData(file) ?? throw new InvalidDataException($"{file} is no picture any more.");
        // The largest centred part with the proportions of the place, so nothing is distorted: for
        // a square, a 400x300 picture gives its middle 300x300, from x = 50.
        var shown = SKRect.Create(picture.Width, picture.Height).AspectFit(place.Size);
        canvas.DrawImage(picture, shown, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    private static byte[] Silhouette(SKSizeI size, SKColor ground, SKColor figure) => Png(size, canvas =>
    {
        using var paint = new SKPaint { Color = figure, IsAntialias = true };
        canvas.Clear(ground);
        // From here on the figure is drawn on a grid of 100 by 100, whatever the real size. The
        // oval reaches down to 129, so the lower edge cuts it off.
        canvas.Scale(size.Width / 100f, size.Height / 100f);
        canvas.DrawCircle(50, 40, 17, paint);
        canvas.DrawOval(50, 96, 33, 33, paint);
    });

    private static byte[] Png(SKSizeI size, Action<SKCanvas> draw)
    {
        using var pixels = new SKBitmap(size.Width, size.Height);
        using var canvas = new SKCanvas(pixels);
        canvas.Clear();
        draw(canvas);
        using var png = pixels.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
