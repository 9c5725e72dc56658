using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace KelvoCore.Tests.Document;

/// <summary>
/// Fills messages by their descriptors, so that a field that the classes forget or swap shows without being named.
/// </summary>
internal sealed class FilledMessages(bool withZeros)
{
    /// <summary>The fields that a document does not carry.</summary>
    private static readonly string[] LeftOut =
    [
        "Global.face_part_group_id", "Material.render_mode_override", "Image.name_override",
        "NonRemovableOverride.dont_care", "TextureParameterOverride.dont_care",
    ];

    private static readonly string[] MayHaveNoCase =
        ["NonRemovableOverride", "TextureParameterOverride", "ShaderKeywordsOverride"];

    private readonly Dictionary<OneofDescriptor, int> turns = [];
    private int counter;

    /// <summary>A document in which every case of every oneof occurs and all values differ, or all numbers are 0.</summary>
    public static Pb.Specifics.Model Model(bool withZeros = false) =>
        (Pb.Specifics.Model)new FilledMessages(withZeros).Fill(Pb.Specifics.Model.Descriptor, depth: 0);

    public static string NameOf(FieldDescriptor field) => $"{field.ContainingType.Name}.{field.Name}";

    public static bool IsOptional(OneofDescriptor oneof) =>
        oneof.ContainingType.Name.StartsWith("Optional") || MayHaveNoCase.Contains(oneof.ContainingType.Name);

    /// <summary>The message and all messages within it.</summary>
    public static IEnumerable<IMessage> Within(IMessage message) => message.Descriptor.Fields.InFieldNumberOrder()
        .Select(field => field.Accessor.GetValue(message))
        .SelectMany(value => value switch
        {
            IDictionary map => map.Values.OfType<IMessage>(),
            IList list => list.OfType<IMessage>(),
            IMessage inner => [inner],
            _ => [],
        })
        .SelectMany(Within)
        .Prepend(message);

    private IMessage Fill(MessageDescriptor type, int depth)
    {
        var message = type.Parser.ParseFrom(ByteString.Empty);
        var fields = type.Fields.InFieldNumberOrder().Where(field => !LeftOut.Contains(NameOf(field))).ToList();
        foreach (var field in fields.Where(field => field.ContainingOneof is null).Concat(type.Oneofs.SelectMany(NextCase)))
        {
            if (!field.IsRepeated)
            {
                field.Accessor.SetValue(message, ValueFor(field, depth));
                continue;
            }

            var count = type == Pb.Bone.Descriptor && depth > 7 ? 0 : 3;
            for (var i = 0; i < count; i++)
            {
                if (field.Accessor.GetValue(message) is IDictionary map)
                    map.Add(KeyFor(field.MessageType.Fields[1]), ValueFor(field.MessageType.Fields[2], depth));
                else
                    ((IList)field.Accessor.GetValue(message)).Add(ValueFor(field, depth));
            }
        }

        return message;

        IEnumerable<FieldDescriptor> NextCase(OneofDescriptor oneof)
        {
            var cases = oneof.Fields.Intersect(fields).ToList();
            turns[oneof] = turns.GetValueOrDefault(oneof) + 1;

            // Every seventh is left empty: a shorter round would leave the same field of each element empty every time.
            return IsOptional(oneof) && turns[oneof] % 7 == 0 ? [] : [cases[turns[oneof] % cases.Count]];
        }
    }

    // Keys run backwards, so that sorting them would show.
    private object KeyFor(FieldDescriptor key) => key.FieldType == FieldType.String ? $"key{900_000 - ++counter}" : -++counter;

    private object ValueFor(FieldDescriptor field, int depth)
    {
        var number = withZeros ? 0 : ++counter;
        return field.FieldType switch
        {
            FieldType.Int32 => field.Name == "schema_version" ? 5 : number,
            FieldType.Float => -number / 4f,
            FieldType.Bool => number % 3 == 1,
            FieldType.String => field.ContainingType.Name == "StringValue" && withZeros ? "" : $"text{900_000 - ++counter}",
            FieldType.Bytes => ByteString.CopyFromUtf8(withZeros ? "" : $"{number}"),

            // Composition modes that nobody knows yet are kept; unknown cross sections are not.
            FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, number % (field.EnumType.Name == "CompositionMode" ? 40 : 7)),
            _ when field.MessageType.File.Name.EndsWith("wrappers.proto") => ValueFor(field.MessageType.Fields[1], depth),
            _ => Fill(field.MessageType, depth + 1),
        };
    }
}
