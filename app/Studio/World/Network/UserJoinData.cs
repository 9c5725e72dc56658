namespace Kelvo.Studio.World.Network;

/// <summary>Announces to a chat channel that somebody has joined it.</summary>
public readonly record struct UserJoinData(string? channel, string? chatUserName)
{
    public const byte TypeCode = 65;

    private static readonly TextRecordFormat Format = new(typeof(UserJoinData), nameof(channel), nameof(chatUserName));

    public static byte[] Serialize(UserJoinData data) => Format.Write(data.channel, data.chatUserName);

    /// <exception cref="InvalidDataException">The bytes are not this record.</exception>
    public static UserJoinData Deserialize(byte[] bytes)
    {
        var texts = Format.Read(bytes);
        return new UserJoinData(texts[0], texts[1]);
    }
}
