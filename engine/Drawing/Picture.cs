using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelvo.Engine.Drawing;

/// <summary>Pixels in memory, the bottom row first. It is no engine object: any thread may make, decode or encode one.</summary>
public sealed class Picture
{
    /// <summary>A damaged or hostile file must not make us ask for more than a gigabyte.</summary>
    private const long MostPixels = 16384 * 16384;

    public Picture(int width, int height, Color32[]? pixels = null)
    {
        if (width <= 0 || height <= 0 || (long)width * height > MostPixels)
            throw new ArgumentException($"A picture cannot measure {width} x {height} pixels.");

        if (pixels is not null && pixels.Length != width * height)
            throw new ArgumentException($"A picture of {width} x {height} cannot be made of {pixels.Length} pixels.");

        Width = width;
        Height = height;
        Pixels = pixels ?? new Color32[width * height];
    }

    public int Width { get; }

    public int Height { get; }

    public Color32[] Pixels { get; }

    /// <summary>The pixel at <paramref name="x"/> from the left and <paramref name="y"/> from the bottom.</summary>
    public ref Color32 this[int x, int y] => ref Row(y)[x];

    private SKImageInfo Layout => new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    /// <summary>Reads a PNG or JPEG file as its bytes stand, without any colour conversion.</summary>
    /// <exception cref="InvalidDataException">The file is of another kind, damaged or absurdly large.</exception>
    public static unsafe Picture Decode(ReadOnlySpan<byte> file)
    {
        using var codec = Open(file);
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        if ((long)width * height > MostPixels)
            throw new InvalidDataException($"The picture is too large: {width} x {height} pixels.");

        var picture = new Picture(width, height);
        fixed (Color32* pixels = picture.Pixels)
        {
            if (codec.GetPixels(picture.Layout, (nint)pixels) is not SKCodecResult.Success and var result)
                throw new InvalidDataException($"The picture is damaged ({result}).");
        }

        return picture.TurnUpsideDown();
    }

    /// <summary>The size that a file claims, read without decoding it.</summary>
    /// <exception cref="InvalidDataException">It is neither a PNG nor a JPEG file.</exception>
    public static (int Width, int Height) SizeOf(ReadOnlySpan<byte> file)
    {
        using var codec = Open(file);
        return (codec.Info.Width, codec.Info.Height);
    }

    public Span<Color32> Row(int y) => Pixels.AsSpan(y * Width, Width);

    /// <summary>A copy of the rectangle whose bottom left pixel is given.</summary>
    public Picture Crop(int x, int y, int width, int height)
    {
        var part = new Picture(width, height);
        for (var row = 0; row < height; row++)
            Row(y + row).Slice(x, width).CopyTo(part.Row(row));

        return part;
    }

    public byte[] EncodePng() => Encode(pixels => pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 4)));

    /// <summary>Alpha is left out.</summary>
    public byte[] EncodeJpeg(int quality = 75) => Encode(pixels =>
        pixels.Encode(new SKJpegEncoderOptions(quality, SKJpegEncoderDownsample.Downsample420, SKJpegEncoderAlphaOption.Ignore)));

    private static SKCodec Open(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        var codec = SKCodec.Create(data);
        if (codec?.EncodedFormat is SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg)
            return codec;

        codec?.Dispose();
        throw new InvalidDataException("The picture is neither a PNG nor a JPEG file.");
    }

    private unsafe byte[] Encode(Func<SKPixmap, SKData?> encode)
    {
        var turned = new Picture(Width, Height, [.. Pixels]).TurnUpsideDown();
        fixed (byte* topRowFirst = MemoryMarshal.AsBytes(turned.Pixels.AsSpan()))
        {
            using var pixels = new SKPixmap(Layout, (nint)topRowFirst);
            using var file = encode(pixels)
                ?? throw new InvalidOperationException($"A picture of {Width} x {Height} cannot be encoded.");
            return file.ToArray();
        }
    }

    private Picture TurnUpsideDown()
    {
        var spare = new Color32[Width];
        for (var y = 0; y < Height / 2; y++)
        {
            Row(y).CopyTo(spare);
            Row(Height - 1 - y).CopyTo(Row(y));
            spare.CopyTo(Row(Height - 1 - y));
        }

        return this;
    }
}
