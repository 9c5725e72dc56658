using System.Diagnostics.CodeAnalysis;

namespace KelvoCore.EngineSerialization;

/// <summary>An optional value as the catalogue's JSON spells it: a record of these two fields.</summary>
public abstract class SerializableNullableBase<T> where T : class
{
    public bool hasBody;
    public T? body;
}

public sealed class SerializableNullableString : SerializableNullableBase<string>;

/// <summary>Reads optionals, which may themselves be null.</summary>
public static class SerializableNullableBaseExtension
{
    public static bool HasValue<T>([NotNullWhen(true)] this SerializableNullableBase<T>? snb) where T : class =>
        snb is { hasBody: true, body: not null };

    public static T GetValue<T>(this SerializableNullableBase<T>? snb) where T : class =>
        snb.HasValue() ? snb.body! : throw new InvalidOperationException("unwrapping null");
}
