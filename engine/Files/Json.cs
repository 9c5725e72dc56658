using System.Collections;
using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Kelvo.Engine.Files;

/// <summary>
/// The JSON of plain records: their public fields and whatever is marked <see cref="JsonIncludeAttribute"/>, by exact
/// name, in the order declared. Unknown keys are ignored. An absent key, or null, leaves a field as constructed, except
/// that a nested record that is not declared nullable is made with its defaults. Null is never written: "", [] or a record
/// of defaults stands for it. <see cref="IJsonOnSerializing"/> and <see cref="IJsonOnDeserialized"/> are honoured.
/// </summary>
public static class Json
{
    private static readonly JsonSerializerOptions Compact = new()
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { Shape } },
    };

    private static readonly JsonSerializerOptions Indented = new(Compact) { WriteIndented = true, NewLine = "\n" };

    /// <exception cref="JsonException">The text is not JSON, or not of this shape.</exception>
    public static T Read<T>(string text) =>
        JsonSerializer.Deserialize<T>(text.AsSpan().TrimStart('\uFEFF'), Compact)
        ?? throw new JsonException($"Expected a {typeof(T).Name}, but found null.");

    public static string Write<T>(T record, bool indented = false) =>
        JsonSerializer.Serialize(record, indented ? Indented : Compact);

    private static void Shape(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object)
            return;

        var kept = type.Properties.Where(IsKept).OrderBy(member => Depth(InfoOf(member).DeclaringType)).ToList();
        if (kept.Count == 0 && type.Properties.Any(member => member.Set is not null))
            throw new NotSupportedException($"{type.Type} has only properties, none of which would be kept.");

        type.Properties.Clear();
        foreach (var member in kept)
        {
            KeepNullOut(member);
            type.Properties.Add(member);
        }

        if (type.Type.GetConstructor(BindingFlags.Instance | BindingFlags.NonPublic, []) is { } hidden && !type.Type.IsAbstract)
            type.CreateObject = () => hidden.Invoke(null);

        var nested = kept.FindAll(member => !member.IsSetNullable && IsRecord(member.PropertyType));
        var afterRead = type.OnDeserialized;
        type.OnDeserialized = record =>
        {
            // The getter answers with a record of defaults where there is none.
            foreach (var member in nested)
                member.Set?.Invoke(record, member.Get!(record));

            afterRead?.Invoke(record);
        };
    }

    private static void KeepNullOut(JsonPropertyInfo member)
    {
        if (member is not { PropertyType.IsValueType: false, Get: { } get, Set: { } set })
            return;

        member.Get = record => WithoutHoles(get(record)) ?? Blank(member.PropertyType);
        member.Set = (record, value) =>
        {
            if (value is not null)
                set(record, WithoutHoles(value));
        };
    }

    /// <summary>The value itself, unless it is a list that holds null: then a copy with blanks in those places.</summary>
    private static object? WithoutHoles(object? value)
    {
        if (value is not IList list || !list.Contains(null))
            return value;

        var type = list.GetType();
        var copy = (IList)(list is Array array ? array.Clone() : Activator.CreateInstance(type, list)!);
        for (var i = 0; i < copy.Count; i++)
            copy[i] ??= Blank(type.GetElementType() ?? type.GenericTypeArguments[0]);

        return copy;
    }

    private static object? Blank(Type type) => JsonSerializer.Deserialize(
        IsRecord(type) ? "{}" : type == typeof(string) || type == typeof(byte[]) ? "\"\"" : "[]", type, Compact);

    private static bool IsRecord(Type type) => type.IsClass && !type.IsAssignableTo(typeof(IEnumerable));

    private static bool IsKept(JsonPropertyInfo member) =>
        InfoOf(member) is FieldInfo { IsInitOnly: false } || InfoOf(member).IsDefined(typeof(JsonIncludeAttribute));

    private static MemberInfo InfoOf(JsonPropertyInfo member) => (MemberInfo)member.AttributeProvider!;

    private static int Depth(Type? type) => type is null ? 0 : 1 + Depth(type.BaseType);
}
