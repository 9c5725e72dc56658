using System.Buffers.Binary;
using Kelvo.Engine.Drawing;

namespace Kelvo.Content.Assets;

/// <summary>Measures, paints and shrinks PNG files.</summary>
internal static class Png
{
    public static int LongestSide(byte[] png) =>
        Math.Max(BinaryPrimitives.ReadInt32BigEndian(png.AsSpan(16)), BinaryPrimitives.ReadInt32BigEndian(png.AsSpan(20)));

    public static bool HasAlpha(byte[] png) => (png[25] & 4) != 0;

    /// <summary>Asks for the colour of each pixel, counted from the bottom left.</summary>
    public static byte[] Paint(int width, int height, Func<int, int, Color> paint)
    {
        var picture = new Picture(width, height);
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
                picture[x, y] = (Color32)paint(x, y);
        });
        return picture.EncodePng();
    }

    /// <summary>Each pixel becomes the mean of a square of the picture.</summary>
    public static byte[] Shrink(Picture picture, int factor) => Paint(picture.Width / factor, picture.Height / factor, (x, y) =>
    {
        var sum = Vector4.Zero;
        var weights = Vector4.Zero;
        for (var i = 0; i < factor * factor; i++)
        {
            Color pixel = picture[x * factor + i % factor, y * factor + i / factor];

            // Clear pixels count a little, so that their colour survives and filtering finds no dark seam beside an edge.
            var weight = new Vector4(new Vector3(pixel.A + 1e-3f), 1);
            sum += pixel.ToVector() * weight;
            weights += weight;
        }

        return Color.FromVector(sum / weights);
    });
}
