namespace KelvoCore.Common.SpecificTypes;

/// <summary>The steps of reading, writing and copying that the classes of a document share.</summary>
internal static class DocumentConversion
{
    /// <summary>Fills a new object from its message.</summary>
    public static T From<T, P>(this T target, P serialized) where T : IProtobufConvertibleObject<P>
    {
        target.FromProtobuf(serialized);
        return target;
    }

    /// <summary>The same for a sub-message that must be present; <paramref name="field"/> is "Message.field".</summary>
    public static T From<T, P>(this T target, P? serialized, string field)
        where T : IProtobufConvertibleObject<P> where P : class =>
        target.From(Required(serialized, field));

    /// <summary>For code that reads several kinds of message: a class and its message have the same name.</summary>
    public static MissingMessageFieldException MissingField(object reader, string field) =>
        new($"{reader.GetType().Name}.{field}");

    /// <summary>Adds a new element for each message under its own id; an id that is already there is an error.</summary>
    public static void ReadById<T, P>(this OrderedDictionary<string, T> target, IEnumerable<P> serialized)
        where T : IIdentified, IProtobufConvertibleObject<P>, new()
    {
        foreach (var message in serialized)
            target.AddById(Read<T, P>(message));
    }

    public static void AddById<T>(this OrderedDictionary<string, T> target, T element) where T : IIdentified =>
        target.Add(element.Id, element);

    /// <summary>A new map with the same keys in the same order.</summary>
    public static OrderedDictionary<string, TResult> MapValues<T, TResult>(
        this IReadOnlyCollection<KeyValuePair<string, T>> source, Func<T, TResult> convert)
    {
        var result = new OrderedDictionary<string, TResult>(source.Count);
        foreach (var (key, value) in source)
            result.Add(key, convert(value));

        return result;
    }

    /// <summary>The wrapper is always written; only its body tells whether there is a name.</summary>
    public static Pb.OptionalLocalizedString ToOptionalProtobuf(this Pb.LocalizedString? name) => new() { Body = name };
}
