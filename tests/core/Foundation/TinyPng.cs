/*
 * Builds PNG bytes in memory. The string overload turns sizes and hex text into bytes for the raw
 * overload, which compresses the rows and lays out the chunks; calling the raw one directly allows
 * a header of any shape.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.IO.Hashing;
using System.Text;

namespace KelvoCore.Tests.Foundation;

/// <summary>Wraps hand-written rows, each beginning with its filter byte, in a PNG file; nothing is checked.</summary>
internal static class TinyPng
{
    public const byte Grey = 0, Rgb = 2, Indexed = 3, GreyAlpha = 4, Rgba = 6;

    public static byte[] Of(
        int width, int height, byte colorType, byte depth, string rows, string palette = "", bool interlaced = false) =>
        Of(Header(width, height, colorType, depth, interlaced), Hex(rows), Hex(palette));

    public static byte[] Of(byte[] header, byte[] rows, byte[] palette)
    {
        var stream = new MemoryStream();
        // The deflater must be closed before the bytes are read, or the end of the compressed data
        // would be missing; ToArray still works on the closed stream.
        using (var deflater = new ZLibStream(stream, CompressionLevel.Fastest))
            deflater.Write(rows);

        var data = stream.ToArray();
        // A palette brings a tRNS chunk of one byte, which makes entry 0 fully transparent and
        // leaves the rest opaque.
        byte[] paletteChunks = palette.Length == 0 ? [] : [.. Chunk("PLTE", palette), .. Chunk("tRNS", [0])];
        // Two IDAT chunks make a reader join them before inflating.
        return
        [
            .. Hex("89504E47 0D0A1A0A"), .. Chunk("IHDR", header), .. paletteChunks,
            .. Chunk("IDAT", data[..(data.Length / 2)]), .. Chunk("IDAT", data[(data.Length / 2)..]), .. Chunk("IEND", []),
        ];
    }

    public static byte[] Header(int width, int height, byte colorType, byte depth, bool interlaced) =>
        [.. BigEndian((uint)width), .. BigEndian((uint)height), depth, colorType, 0, 0, (byte)(interlaced ? 1 : 0)];

    public static byte[] Hex(string digits) => Convert.FromHexString(digits.Replace(" ", ""));

    private static byte[] Chunk(string type, byte[] data)
    {
        byte[] body = [.. Encoding.ASCII.GetBytes(type), .. data];
        // The length counts the data alone, while the checksum covers type and data.
        return [.. BigEndian((uint)data.Length), .. body, .. BigEndian(Crc32.HashToUInt32(body))];
    }

    private static byte[] BigEndian(uint value) => BitConverter.GetBytes(BinaryPrimitives.ReverseEndianness(value));
}
