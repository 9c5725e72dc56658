using System.Formats.Nrbf;
using System.Text;

namespace Kelvo.Studio.World.Network;

/// <summary>
/// Writes and reads one class whose members are all texts, in the binary format MS-NRBF. The bytes come from other players, so
/// reading makes no object that they name.
/// </summary>
internal sealed class TextRecordFormat(Type type, params string[] members)
{
    /// <summary>In UTF-16 units. It keeps a record well within what the chat service takes.</summary>
    public const int LongestText = 500;

    private const string Library = "Kelvo";
    private const int RootId = 1;
    private const int LibraryId = 2;
    private const byte TextMember = 1;

    public byte[] Write(params string?[] texts)
    {
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes, Encoding.UTF8);
        WriteHead(writer);
        for (var i = 0; i < texts.Length; i++)
            WriteMember(writer, texts, i);

        writer.Write((byte)SerializationRecordType.MessageEnd);
        return bytes.ToArray();
    }

    public string?[] Read(byte[] bytes)
    {
        // The decoder has many kinds of exception for bytes that are wrong.
        try
        {
            var record = NrbfDecoder.DecodeClassRecord(new MemoryStream(bytes));
            if (record.TypeName.FullName != type.FullName || !record.MemberNames.SequenceEqual(members))
                throw new FormatException("It is of another class.");

            var texts = Array.ConvertAll(members, record.GetString);
            return texts.Any(text => text?.Length > LongestText) ? throw new FormatException("A text is too long.") : texts;
        }
        catch (Exception error)
        {
            throw new InvalidDataException($"The bytes are no {type.Name}.", error);
        }
    }

    private static void Begin(BinaryWriter writer, SerializationRecordType record, int id)
    {
        writer.Write((byte)record);
        writer.Write(id);
    }

    private static void WriteMember(BinaryWriter writer, string?[] texts, int index)
    {
        if (texts[index] is not { } text)
        {
            writer.Write((byte)SerializationRecordType.ObjectNull);
            return;
        }

        var first = Array.FindIndex(texts, other => ReferenceEquals(other, text));
        var record = first < index ? SerializationRecordType.MemberReference : SerializationRecordType.BinaryObjectString;
        Begin(writer, record, LibraryId + 1 + first);
        if (first == index)
            writer.Write(text);
    }

    private void WriteHead(BinaryWriter writer)
    {
        // No header array, and version 1.0.
        Begin(writer, SerializationRecordType.SerializedStreamHeader, RootId);
        writer.Write(-1);
        writer.Write(1);
        writer.Write(0);

        Begin(writer, SerializationRecordType.BinaryLibrary, LibraryId);
        writer.Write(Library);

        Begin(writer, SerializationRecordType.ClassWithMembersAndTypes, RootId);
        writer.Write(type.FullName!);
        writer.Write(members.Length);
        Array.ForEach(members, writer.Write);
        Array.ForEach(members, _ => writer.Write(TextMember));
        writer.Write(LibraryId);
    }
}
