using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace KelvoCore.Common.Png;

/// <summary>Undoes the five predictions with which a PNG file stores its rows.</summary>
internal static class PngFilters
{
    /// <summary>Each row is followed by this many spare bytes, so that a whole pixel can be read at once anywhere.</summary>
    public const int Slack = sizeof(ulong);

    /// <summary>Restores a row in place. <paramref name="pixelSize"/> is in bytes, and at least 1.</summary>
    public static void Undo(byte filter, Span<byte> row, ReadOnlySpan<byte> above, int pixelSize)
    {
        var length = row.Length - Slack;
        switch (filter)
        {
            case 0:
                break;
            case 1:
                for (var i = pixelSize; i < length; i++)
                    row[i] += row[i - pixelSize];
                break;
            case 2:
                for (var i = 0; i < length; i++)
                    row[i] += above[i];
                break;
            case 3:
                for (var i = 0; i < length; i++)
                    row[i] += (byte)(((i < pixelSize ? 0 : row[i - pixelSize]) + above[i]) >> 1);
                break;
            case 4:
                UndoPaeth(row, above, pixelSize, length);
                break;
            default:
                throw new InvalidDataException($"A row of the PNG file has the unknown filter {filter}.");
        }
    }

    /// <summary>All bytes of a pixel side by side: byte by byte, this filter's branches cost more than the inflating.</summary>
    private static void UndoPaeth(Span<byte> row, ReadOnlySpan<byte> above, int pixelSize, int length)
    {
        Vector128<short> left = default, aboveLeft = default, stored = Load(row);
        for (var i = 0; i < length; i += pixelSize)
        {
            var up = Load(above[i..]);
            var toLeft = Vector128.Abs(up - aboveLeft);
            var toUp = Vector128.Abs(left - aboveLeft);
            var toAboveLeft = Vector128.Abs(left + up - aboveLeft - aboveLeft);
            var predicted = Vector128.ConditionalSelect(
                Vector128.LessThanOrEqual(toLeft, Vector128.Min(toUp, toAboveLeft)),
                left,
                Vector128.ConditionalSelect(Vector128.LessThanOrEqual(toUp, toAboveLeft), up, aboveLeft));
            left = (stored + predicted) & Vector128.Create((short)0xFF);
            aboveLeft = up;

            var pixel = Vector128.Narrow(left.AsUInt16(), left.AsUInt16()).AsUInt64().ToScalar();
            stored = Load(row[(i + pixelSize)..]);
            for (var k = 0; k < pixelSize; k++, pixel >>= 8)
                row[i + k] = (byte)pixel;
        }

        static Vector128<short> Load(ReadOnlySpan<byte> bytes) =>
            Vector128.WidenLower(Vector128.CreateScalar(MemoryMarshal.Read<ulong>(bytes)).AsByte()).AsInt16();
    }
}
