/*
 * Splits a PNG file into its header, its palette and one stream of compressed pixel data. Parse
 * checks the signature and takes chunks one by one until the end chunk. TakeChunk moves the
 * remaining span past each, so the next call starts at a length field. Chunks that are neither
 * used nor critical are skipped.
 */
using System.Buffers.Binary;
using System.IO.Hashing;

namespace KelvoCore.Common.Png;

/// <summary>The chunks of a PNG file that make its pixels. Transparency, gamma and profiles are passed over.</summary>
internal sealed record PngFile(PngHeader Header, byte[]? Palette, MemoryStream Compressed)
{
    /// <summary>Length, type and checksum.</summary>
    private const int ChunkFrame = 12;

    private static ReadOnlySpan<byte> Signature => [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A];

    public static PngFile Parse(ReadOnlySpan<byte> bytes)
    {
        if (!bytes.StartsWith(Signature))
            throw new InvalidDataException("The data is not a PNG file.");

        var rest = bytes[Signature.Length..];
        var first = TakeChunk(ref rest, out var type);
        if (!type.SequenceEqual("IHDR"u8))
            throw new InvalidDataException("The PNG file has no header.");

        var header = PngHeader.Parse(first);
        var compressed = new MemoryStream(rest.Length);
        byte[]? palette = null;
        // Each chunk takes at least 12 bytes, so a file without an end chunk runs out and is
        // refused as cut short.
        while (true)
        {
            var data = TakeChunk(ref rest, out type);
            if (type.SequenceEqual("IEND"u8))
                break;

            // These chunks hold pieces of one compressed stream, so they are joined in file order.
            if (type.SequenceEqual("IDAT"u8))
                compressed.Write(data);
            else if (type.SequenceEqual("PLTE"u8))
                palette = data.Length > 0 && data.Length % 3 == 0 ? data.ToArray() : null;
            else if (IsCritical(type))
                throw new InvalidDataException("The PNG file holds a critical chunk that is unknown or out of place.");
        }

        compressed.Position = 0;
        return new PngFile(header, palette, compressed);
    }

    private static ReadOnlySpan<byte> TakeChunk(scoped ref ReadOnlySpan<byte> rest, out ReadOnlySpan<byte> type)
    {
        // The length is compared unsigned, so one above int.MaxValue is refused here and cannot
        // turn negative below.
        if (rest.Length < ChunkFrame || BinaryPrimitives.ReadUInt32BigEndian(rest) > rest.Length - ChunkFrame)
            throw new InvalidDataException("The PNG file is cut short.");

        var length = BinaryPrimitives.ReadInt32BigEndian(rest);
        var typeAndData = rest.Slice(4, 4 + length);
        type = typeAndData[..4];
        if (IsCritical(type) && Crc32.HashToUInt32(typeAndData) != BinaryPrimitives.ReadUInt32BigEndian(rest[(8 + length)..]))
            throw new InvalidDataException("A chunk of the PNG file is damaged.");

        rest = rest[(ChunkFrame + length)..];
        return typeAndData[4..];
    }

    /// <summary>
    /// A type that does not begin with a letter counts as critical too, and so is refused.
    /// </summary>
    private static bool IsCritical(ReadOnlySpan<byte> type) => !char.IsAsciiLetterLower((char)type[0]);
}
