namespace KelvoCore.Common;

/// <summary>The steps that every reader of a message shares; imported statically throughout the core.</summary>
public static class MessageUtil
{
    /// <summary>A sub-message that must be present; <paramref name="name"/> is "Message.field".</summary>
    /// <exception cref="MissingMessageFieldException">It is absent.</exception>
    public static P Required<P>(P? field, string name) where P : class => field ?? throw new MissingMessageFieldException(name);

    /// <summary>A new value filled from its message.</summary>
    public static T Read<T, P>(P serialized) where T : IProtobufConvertibleObject<P>, new()
    {
        var value = new T();
        value.FromProtobuf(serialized);
        return value;
    }

    /// <summary>A new value for each message, in order.</summary>
    public static T[] ReadAll<T, P>(IEnumerable<P> serialized) where T : IProtobufConvertibleObject<P>, new() =>
        [.. serialized.Select(Read<T, P>)];

    /// <summary>Adds a new value for each entry of a message's map to <paramref name="target"/>, in order.</summary>
    public static void ReadInto<T, P>(IDictionary<string, T> target, IEnumerable<KeyValuePair<string, P>> serialized)
        where T : IProtobufConvertibleObject<P>, new()
    {
        foreach (var (key, message) in serialized)
            target.Add(key, Read<T, P>(message));
    }
}
