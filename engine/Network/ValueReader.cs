using MessagePack;

namespace Kelvo.Engine.Network;

/// <summary>
/// Reads the values of another member's message. A value that is missing or of another kind throws, which drops the rest of
/// the message: so read all of them before acting on any.
/// </summary>
public sealed class ValueReader
{
    /// <summary>In metres from the origin. Farther out, single precision no longer holds a millimetre.</summary>
    private const float FarthestPosition = 10_000;

    private ReadOnlyMemory<byte> rest;

    private delegate T Reading<T>(ref MessagePackReader reader);

    internal bool IsAtEnd => rest.IsEmpty;

    public string? ReadText() => Read(static (ref reader) => reader.ReadString());

    public int ReadInt() => Read(static (ref reader) => reader.ReadInt32());

    /// <summary>Refuses a number that is not finite.</summary>
    public float ReadFloat() => Read(static (ref reader) => reader.ReadSingle()) is var number && float.IsFinite(number)
        ? number
        : throw new InvalidDataException("A number is not finite.");

    internal ValueReader Open(byte[] message)
    {
        rest = message;
        return this;
    }

    internal (Vector3 Position, Quaternion Rotation) ReadPose()
    {
        var position = new Vector3(ReadFloat(), ReadFloat(), ReadFloat());
        var rotation = new Quaternion(ReadFloat(), ReadFloat(), ReadFloat(), ReadFloat());
        return position.Length() <= FarthestPosition && rotation.Length() is > 0.9f and < 1.1f
            ? (position, Quaternion.Normalize(rotation))
            : throw new InvalidDataException("A pose is too far out, or its rotation is none.");
    }

    /// <summary>Gives a text, an integer, a float or a flag, whichever comes.</summary>
    internal object ReadAny() => Read<object>(static (ref reader) => reader.NextMessagePackType switch
    {
        MessagePackType.String => reader.ReadString()!,
        MessagePackType.Integer => reader.ReadInt32(),
        MessagePackType.Float => reader.ReadSingle(),
        MessagePackType.Boolean => reader.ReadBoolean(),
        var other => throw new InvalidDataException($"A value of the kind {other} cannot be an argument."),
    });

    private T Read<T>(Reading<T> read)
    {
        var reader = new MessagePackReader(rest);
        var value = read(ref reader);
        rest = rest[(int)reader.Consumed..];
        return value;
    }
}
