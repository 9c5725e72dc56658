using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;

namespace Kelvo.Engine.Files;

/// <summary>Names one version of a bundle's content; written as 32 lowercase hexadecimal digits. Zero is no hash.</summary>
public readonly record struct Hash128(UInt128 Value)
{
    public bool IsValid => Value != 0;

    /// <summary>The first half of the content's SHA-256.</summary>
    public static Hash128 Of(ReadOnlySpan<byte> content) => new(BinaryPrimitives.ReadUInt128BigEndian(SHA256.HashData(content)));

    /// <summary>Text that is no hash gives zero.</summary>
    public static Hash128 Parse(string? text) =>
        new(UInt128.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value) ? value : 0);

    public override string ToString() => Value.ToString("x32", CultureInfo.InvariantCulture);
}
