using System.Buffers;
using MessagePack;

namespace Kelvo.Engine.Network;

/// <summary>Writes the values of one message, which a <see cref="ValueReader"/> reads in the same order.</summary>
public sealed class ValueWriter
{
    /// <summary>The service passes on no more for one state or call.</summary>
    private const int MostBytes = 512;

    private readonly ArrayBufferWriter<byte> buffer = new();

    public void Write(string? text) => Write(text, static (ref writer, text) => writer.Write(text));

    public void Write(int number) => Write(number, static (ref writer, number) => writer.Write(number));

    public void Write(float number) => Write(number, static (ref writer, number) => writer.Write(number));

    public void Write(bool flag) => Write(flag, static (ref writer, flag) => writer.Write(flag));

    internal void WritePose(Vector3 position, Quaternion rotation)
    {
        foreach (var number in (ReadOnlySpan<float>)
            [position.X, position.Y, position.Z, rotation.X, rotation.Y, rotation.Z, rotation.W])
        {
            Write(number);
        }
    }

    /// <summary>Gives the message and begins the next.</summary>
    internal byte[] Finish()
    {
        var bytes = buffer.WrittenSpan.ToArray();
        buffer.ResetWrittenCount();
        return bytes.Length <= MostBytes
            ? bytes
            : throw new InvalidOperationException($"A message for the room has {bytes.Length} bytes, more than {MostBytes}.");
    }

    private void Write<T>(T value, Writing<T> write)
    {
        var writer = new MessagePackWriter(buffer);
        write(ref writer, value);
        writer.Flush();
    }

    private delegate void Writing<T>(ref MessagePackWriter writer, T value);
}
