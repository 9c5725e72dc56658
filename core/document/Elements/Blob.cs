/*
 * Converts embedded image data between a document and its message; cloning and both conversions
 * copy the bytes, so changing one side's array leaves the other untouched.
 */
using Google.Protobuf;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The PNG files of a collection's embedded images, by blob id.</summary>
public sealed class Blob : IProtobufConvertibleObject<Pb.Specifics.Blob>
{
    public OrderedDictionary<string, byte[]> Blobs { get; set; } = [];

    public static Blob CreateEmpty() => new();

    public Blob CloneSpecificDeep() => new() { Blobs = Blobs.MapValues(bytes => bytes.AsSpan().ToArray()) };

    public Pb.Specifics.Blob ToProtobuf() => new() { Blobs = { Blobs.MapValues(bytes => ByteString.CopyFrom(bytes)) } };

    /// <summary>
    /// Replaces the whole map instead of adding to it.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Blob serialized) => Blobs = serialized.Blobs.MapValues(bytes => bytes.ToByteArray());
}
