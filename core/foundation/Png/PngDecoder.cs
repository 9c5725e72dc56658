/*
 * Inflates the pixel data of a parsed PNG file into four bytes a pixel. Decode runs one pass, or
 * seven when interlaced, over a single inflating stream, so passes and rows must be read in stored
 * order. DecodePass has PngFilters restore each row from the one above, then colours it through a
 * table for images of one channel, or copies three or four channels directly.
 */
using System.IO.Compression;
using System.Runtime.InteropServices;
using Kelvo.Engine;

namespace KelvoCore.Common.Png;

/// <summary>
/// Turns a PNG file into pixels exactly as stored, which image libraries do not: nothing is premultiplied or converted,
/// an image without an alpha channel is opaque, and of a 16-bit sample the high byte counts.
/// </summary>
internal sealed class PngDecoder(PngFile file)
{
    /// <summary>No deflate stream grows by more than this factor.</summary>
    private const int GreatestExpansion = 1032;

    private static readonly Pass[] Whole = [new(0, 0, 1, 1)];

    /// <summary>
    /// In each 8 x 8 tile the passes fill 1, 1, 2, 4, 8, 16 and 32 pixels, together all 64.
    /// </summary>
    private static readonly Pass[] Interlaced =
        [new(0, 0, 8, 8), new(4, 0, 8, 8), new(0, 4, 4, 8), new(2, 0, 4, 4), new(0, 2, 2, 4), new(1, 0, 2, 2), new(0, 1, 1, 2)];

    private readonly PngHeader header = file.Header;

    public byte[] Decode(bool invertY)
    {
        var colors = header.Channels > 2 ? null : ColorTable();
        // Checked before the pixels are allocated, so a tiny file cannot claim up to 256 MiB.
        if (file.Compressed.Length * GreatestExpansion < (long)header.BytesFor(header.Width) * header.Height)
            throw new InvalidDataException("The PNG file holds too little data for its size.");

        var pixels = new byte[header.Width * header.Height * 4];
        using var rows = new ZLibStream(file.Compressed, CompressionMode.Decompress);
        try
        {
            foreach (var pass in header.IsInterlaced ? Interlaced : Whole)
                DecodePass(pass, rows, colors, MemoryMarshal.Cast<byte, Color32>(pixels.AsSpan()), invertY);
        }
        catch (IOException exception)
        {
            throw new InvalidDataException("The pixel data of the PNG file is cut short or damaged.", exception);
        }

        return pixels;
    }

    /// <summary>The colour of each sample value, for images of one channel.</summary>
    private Color32[] ColorTable()
    {
        // With 2 bits white is 3, and sample 2 becomes 2 * 255 / 3 = 170.
        var white = (1 << Math.Min(header.BitDepth, 8)) - 1;
        return (header.ColorType, file.Palette) switch
        {
            (PngColorType.Indexed, { } palette) =>
                [.. palette.Chunk(3).Take(256).Select(rgb => new Color32(rgb[0], rgb[1], rgb[2]))],
            (PngColorType.Grey, _) => [.. Enumerable.Range(0, white + 1).Select(sample => Grey((byte)(sample * 255 / white)))],
            _ => throw new NotSupportedException($"Format not supported: ({header})"),
        };

        static Color32 Grey(byte level) => new(level, level, level);
    }

    private void DecodePass(Pass pass, Stream rows, Color32[]? colors, Span<Color32> pixels, bool invertY)
    {
        // Rounded up: at width 5 the second pass has (5 - 4 + 7) / 8 = 1 column, at width 3 none.
        // An empty pass stores not even filter bytes, so nothing may be read for it.
        var columns = (header.Width - pass.X + pass.StepX - 1) / pass.StepX;
        if (columns == 0)
            return;

        // The first byte of a stored row names its filter.
        var storedLength = 1 + header.BytesFor(columns);
        // Zeroed for each pass, as its first row is predicted from zeros. They swap after each
        // row, so the one just restored becomes the one above.
        var (row, above) = (new byte[storedLength + PngFilters.Slack], new byte[storedLength + PngFilters.Slack]);
        for (var y = pass.Y; y < header.Height; y += pass.StepY)
        {
            rows.ReadExactly(row, 0, storedLength);
            PngFilters.Undo(row[0], row.AsSpan(1), above.AsSpan(1), header.BytesFor(1));
            var target = pixels.Slice((invertY ? header.Height - 1 - y : y) * header.Width, header.Width)[pass.X..];
            if (colors is null)
                CopyChannels(row.AsSpan(1..storedLength), target, pass.StepX);
            else
                LookUpSamples(row.AsSpan(1..storedLength), colors, target, pass.StepX);

            (row, above) = (above, row);
        }
    }

    private void CopyChannels(ReadOnlySpan<byte> row, Span<Color32> target, int step)
    {
        var sample = header.BitDepth / 8;
        var pixelSize = header.BytesFor(1);
        var hasAlpha = header.Channels == 4;
        if (hasAlpha && sample == 1 && step == 1)
        {
            row.CopyTo(MemoryMarshal.AsBytes(target));
            return;
        }

        // Samples are big-endian, so the high byte comes first: 16-bit RGB takes bytes 0, 2 and 4
        // of every 6.
        for (int x = 0, i = 0; x < target.Length; x += step, i += pixelSize)
            target[x] = new Color32(row[i], row[i + sample], row[i + 2 * sample], hasAlpha ? row[i + 3 * sample] : byte.MaxValue);
    }

    private void LookUpSamples(ReadOnlySpan<byte> row, Color32[] colors, Span<Color32> target, int step)
    {
        var depth = header.BitDepth;
        var bitsUsed = Math.Min(depth, 8);
        for (int x = 0, bit = 0; x < target.Length; x += step, bit += depth)
        {
            // Samples are packed from the highest bit down: at 2 bits the third pixel has bit = 4,
            // and a byte of 27 gives (27 >> 2) & 3 = 2. At 16 bits the shift is 0 and the high
            // byte is read.
            var sample = (row[bit >> 3] >> (8 - bitsUsed - (bit & 7))) & ((1 << bitsUsed) - 1);
            target[x] = sample < colors.Length
                ? colors[sample]
                : throw new InvalidDataException("A pixel of the PNG file lies outside its palette.");
        }
    }

    /// <summary>The grid of pixels that one pass over the image fills.</summary>
    private readonly record struct Pass(int X, int Y, int StepX, int StepY);
}
