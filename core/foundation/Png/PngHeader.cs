/*
 * Reads the header chunk of a PNG file, and works out from it how many channels and bytes its
 * pixels take. Parse bounds the size and the pairing of colour type and depth, and PngDecoder
 * relies on those bounds for its allocations and integer arithmetic.
 */
using System.Buffers.Binary;

namespace KelvoCore.Common.Png;

internal enum PngColorType : byte
{
    Grey = 0,
    Rgb = 2,
    Indexed = 3,
    GreyAlpha = 4,
    Rgba = 6,
}

/// <summary>The size and pixel format of a PNG file.</summary>
internal sealed record PngHeader(int Width, int Height, int BitDepth, PngColorType ColorType, bool IsInterlaced)
{
    // A tiny file can claim any size. The side is what every GPU with OpenGL 4.1 takes.
    private const int LongestSide = 16384;
    private const int MostPixels = 1 << 26;

    public int Channels => ColorType switch
    {
        PngColorType.GreyAlpha => 2,
        PngColorType.Rgb => 3,
        PngColorType.Rgba => 4,
        _ => 1,
    };

    public static PngHeader Parse(ReadOnlySpan<byte> chunk)
    {
        // Only a chunk of exactly 13 bytes matches.
        if (chunk is not [_, _, _, _, _, _, _, _, var depth, var colorType, 0, 0, 0 or 1]
            || !IsDefined((PngColorType)colorType, depth))
            throw new InvalidDataException("The PNG header is not valid.");

        long width = BinaryPrimitives.ReadUInt32BigEndian(chunk), height = BinaryPrimitives.ReadUInt32BigEndian(chunk[4..]);
        // 16384 x 4096 is just allowed; at four bytes a pixel that makes 2^28 bytes, which an int
        // still holds.
        if (width is 0 or > LongestSide || height is 0 or > LongestSide || width * height > MostPixels)
            throw new InvalidDataException($"A PNG image of {width} x {height} pixels is empty or too large.");

        return new PngHeader((int)width, (int)height, depth, (PngColorType)colorType, IsInterlaced: chunk[^1] == 1);
    }

    /// <summary>
    /// Rounded up to whole bytes: 5 pixels of 1 bit take (5 + 7) / 8 = 1.
    /// </summary>
    public int BytesFor(int pixels) => (pixels * Channels * BitDepth + 7) / 8;

    public override string ToString() => $"{Width} x {Height}, {ColorType}, {BitDepth} bits";

    /// <summary>
    /// Depths below 8 pass only with one channel, so CopyChannels never gets a sample size of 0.
    /// </summary>
    private static bool IsDefined(PngColorType colorType, int depth) => colorType switch
    {
        PngColorType.Grey => depth is 1 or 2 or 4 or 8 or 16,
        PngColorType.Indexed => depth is 1 or 2 or 4 or 8,
        PngColorType.Rgb or PngColorType.GreyAlpha or PngColorType.Rgba => depth is 8 or 16,
        _ => false,
    };
}
