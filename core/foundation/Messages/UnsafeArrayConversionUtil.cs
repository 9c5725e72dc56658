using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using Google.Protobuf;

namespace KelvoCore.Unsafe;

/// <summary>Packs arrays of plain values as their memory image, which is little-endian on every platform we run on.</summary>
public static class UnsafeArrayConversionUtil
{
    [return: NotNullIfNotNull(nameof(array))]
    public static byte[]? ConvertToBytes<T>(T[]? array) where T : unmanaged =>
        array is null ? null : MemoryMarshal.AsBytes(array.AsSpan()).ToArray();

    [return: NotNullIfNotNull(nameof(bytes))]
    public static T[]? ConvertFromBytes<T>(byte[]? bytes) where T : unmanaged => bytes is null ? null : Unpack<T>(bytes);

    /// <summary>Packs straight into the value of a message's field.</summary>
    public static ByteString Pack<T>(this T[] array) where T : unmanaged =>
        UnsafeByteOperations.UnsafeWrap(ConvertToBytes(array));

    /// <summary>Unpacks straight from a message's field.</summary>
    public static T[] Unpack<T>(this ByteString bytes) where T : unmanaged => Unpack<T>(bytes.Span);

    private static T[] Unpack<T>(ReadOnlySpan<byte> bytes) where T : unmanaged
    {
        var elements = MemoryMarshal.Cast<byte, T>(bytes);
        if (MemoryMarshal.AsBytes(elements).Length != bytes.Length)
            throw new InvalidOperationException("bytes.Length % sizeOfT != 0");

        return elements.ToArray();
    }
}
