using System.Runtime.InteropServices;

namespace Kelvo.Engine.Files;

/// <summary>Something that the components of a <see cref="TreeFile"/> share; <see cref="StoredKinds"/> lists the kinds.</summary>
internal abstract record StoredResource
{
    /// <summary>Does ahead, on any thread, what is slow in the next <see cref="Make"/>.</summary>
    public virtual void Prepare()
    {
    }

    public abstract object Make(TreeReader reader);

    protected static byte[] Pack<T>(params ReadOnlySpan<T> values) where T : unmanaged => MemoryMarshal.AsBytes(values).ToArray();

    protected static T[] Unpack<T>(byte[] bytes) where T : unmanaged => bytes.Length % Marshal.SizeOf<T>() == 0
        ? MemoryMarshal.Cast<byte, T>(bytes).ToArray()
        : throw new InvalidDataException($"{bytes.Length} bytes are no whole number of {typeof(T).Name}.");
}
