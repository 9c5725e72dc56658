namespace Kelvo.Studio.World.Network;

/// <summary>One thing that a member of the room has said.</summary>
public readonly record struct ChatMessageData(string? senderUserId, string? senderName, string? message)
{
    public const byte TypeCode = 66;

    private static readonly TextRecordFormat Format =
        new(typeof(ChatMessageData), nameof(senderUserId), nameof(senderName), nameof(message));

    public static byte[] Serialize(ChatMessageData data) => Format.Write(data.senderUserId, data.senderName, data.message);

    /// <exception cref="InvalidDataException">The bytes are not this record.</exception>
    public static ChatMessageData Deserialize(byte[] bytes)
    {
        var texts = Format.Read(bytes);
        return new ChatMessageData(texts[0], texts[1], texts[2]);
    }
}
