using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SharpGLTF.Schema2;

namespace Kelvo.Engine.Gltf;

/// <summary>Copies the accessors of one file into arrays, and keeps count of the memory that they take.</summary>
internal sealed class AccessorReader
{
    /// <summary>What any array counts at least, which bounds their number too.</summary>
    private const int LeastBytes = 2048;

    private readonly Allowance bytes = new(512 << 20, "bytes of geometry");

    public T[] Allocate<T>(long count)
    {
        bytes.Spend(count < 0 ? count : Math.Max(count * Unsafe.SizeOf<T>(), LeastBytes));
        return new T[count];
    }

    /// <inheritdoc cref="ReadInto"/>
    public T[] Read<T>(Accessor accessor, Func<Accessor, IList<T>> view) where T : unmanaged
    {
        var values = Allocate<T>(accessor.Count);
        ReadInto(values, 0, accessor, view);
        return values;
    }

    /// <summary>Reads values made of floats. What is no finite number, as some exporters write for normals, reads as 0.</summary>
    public static void ReadInto<T>(T[] values, int first, Accessor accessor, Func<Accessor, IList<T>> view) where T : unmanaged
    {
        var source = view(accessor);
        CheckLength(accessor, source.Count);
        var target = values.AsSpan(first, accessor.Count);
        for (var i = 0; i < target.Length; i++)
            target[i] = source[i];

        foreach (ref var number in MemoryMarshal.Cast<T, float>(target))
            number = float.IsFinite(number) ? number : 0;
    }

    /// <summary>The library shortens such an accessor without a word.</summary>
    public static void CheckLength(Accessor accessor, int found)
    {
        if (found != accessor.Count)
            throw new InvalidDataException($"Accessor {accessor.LogicalIndex} reaches beyond its data.");
    }
}
