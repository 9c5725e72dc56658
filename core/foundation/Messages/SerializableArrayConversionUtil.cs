/*
 * Applies the single-value converters to each element, so element i of the result comes from item
 * i and an empty sequence gives an empty array. ToArray runs the conversion at once; later changes
 * to the source don't reach the result, and an element that fails to convert throws here rather
 * than on first use.
 */
using System.Diagnostics.CodeAnalysis;
using Kelvo.Engine;

namespace KelvoCore.Common.Types.Serializable;

/// <summary>Converts whole sequences of values or messages into new arrays; null stays null.</summary>
public static class SerializableArrayConversionUtil
{
    /// <summary>
    /// The attribute tells the compiler that a non-null argument gives a non-null result, so
    /// callers can assign it to a non-nullable property without a check.
    /// </summary>
    [return: NotNullIfNotNull(nameof(values))]
    public static Pb.Vector2[]? ToKelvo(this IEnumerable<Vector2>? values) => values?.Select(v => v.ToKelvo()).ToArray();

    [return: NotNullIfNotNull(nameof(values))]
    public static Pb.Vector3[]? ToKelvo(this IEnumerable<Vector3>? values) => values?.Select(v => v.ToKelvo()).ToArray();

    [return: NotNullIfNotNull(nameof(messages))]
    public static Vector2[]? ToEngine(this IEnumerable<Pb.Vector2>? messages) => messages?.Select(m => m.ToEngine()).ToArray();

    [return: NotNullIfNotNull(nameof(messages))]
    public static Vector3[]? ToEngine(this IEnumerable<Pb.Vector3>? messages) => messages?.Select(m => m.ToEngine()).ToArray();

    [return: NotNullIfNotNull(nameof(messages))]
    public static Vector4[]? ToEngine(this IEnumerable<Pb.Vector4>? messages) => messages?.Select(m => m.ToEngine()).ToArray();

    [return: NotNullIfNotNull(nameof(messages))]
    public static Color[]? ToEngine(this IEnumerable<Pb.Color>? messages) => messages?.Select(m => m.ToEngine()).ToArray();

    [return: NotNullIfNotNull(nameof(messages))]
    public static BoneWeight[]? ToEngine(this IEnumerable<Pb.BoneWeight>? messages) =>
        messages?.Select(m => m.ToEngine()).ToArray();
}
