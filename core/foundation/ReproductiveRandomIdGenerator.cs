using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;

namespace KelvoCore.Common;

/// <summary>
/// Gives out ids of 40 hexadecimal digits that look random but follow from a key, in the same order every time.
/// </summary>
public sealed class ReproductiveRandomIdGenerator(Guid reproductionKey)
{
    private const int KeySize = 16;

    private int counter;

    [SuppressMessage("Security", "CA5350", Justification = "The hash only spreads ids, and stored files depend on it.")]
    public string GetNext()
    {
        Span<byte> input = stackalloc byte[KeySize + sizeof(int)];
        reproductionKey.TryWriteBytes(input);
        BinaryPrimitives.WriteInt32LittleEndian(input[KeySize..], counter++);
        return Convert.ToHexStringLower(SHA1.HashData(input));
    }
}
