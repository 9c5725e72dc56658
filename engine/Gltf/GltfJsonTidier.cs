using System.Buffers;
using System.Text;
using System.Text.Json;

namespace Kelvo.Engine.Gltf;

/// <summary>
/// Rewrites a file's JSON without what careless exporters put for "nothing", and with every extension declared. Viewers
/// overlook such things, but the glTF library refuses them. Names are cut short, as they are copied and compared again and again.
/// </summary>
internal sealed class GltfJsonTidier
{
    private const string ExtensionsUsed = "extensionsUsed";
    private const int LongestName = 128;

    private readonly HashSet<string> extensions = [];

    // The library makes more than a kilobyte of the two characters of an empty object.
    private readonly Allowance objects = new(200_000, "objects in its JSON");
    private readonly Allowance values = new(1_000_000, "values in its JSON");
    private readonly Utf8JsonWriter writer;

    private GltfJsonTidier(Utf8JsonWriter writer) => this.writer = writer;

    public static string Tidy(JsonElement root)
    {
        var text = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(text))
            new GltfJsonTidier(writer).WriteRoot(root);

        return Encoding.UTF8.GetString(text.WrittenSpan);
    }

    /// <param name="owner">The name of the member that holds the object, or the list that it is in.</param>
    private static bool SaysNothing(string owner, JsonProperty member) => member.Value.ValueKind switch
    {
        JsonValueKind.Null => true,
        JsonValueKind.Array => member.Value.GetArrayLength() == 0,
        JsonValueKind.String => member.Name == "uri" && member.Value.ValueEquals(""),
        JsonValueKind.Number => IsMinusOne(member.Value)
            && (owner is "attributes" or "targets"
                || member.Name is "mesh" or "skin" or "material" or "indices" or "source" or "sampler"),
        JsonValueKind.Object => member.Name.EndsWith("Texture", StringComparison.Ordinal)
            && member.Value.TryGetProperty("index", out var index) && IsMinusOne(index),
        _ => false,
    };

    private static bool IsMinusOne(JsonElement value) => value.GetRawText() == "-1";

    private void WriteRoot(JsonElement root)
    {
        writer.WriteStartObject();
        WriteMembers("", root);
        if (extensions.Count > 0)
        {
            writer.WritePropertyName(ExtensionsUsed);
            JsonSerializer.Serialize(writer, extensions);
        }

        writer.WriteEndObject();
    }

    private void WriteMembers(string owner, JsonElement members)
    {
        objects.Spend(1);
        var kept = members.EnumerateObject().Where(member => member.Name != ExtensionsUsed && !SaysNothing(owner, member));
        foreach (var member in kept)
        {
            if (owner == "extensions" && extensions.Add(member.Name))
                Allowance.Check(extensions.Count, 64, "extensions");

            writer.WritePropertyName(member.Name);
            Write(member.Name, member.Value);
        }
    }

    private void Write(string name, JsonElement value)
    {
        values.Spend(1);
        switch (value.ValueKind)
        {
            case JsonValueKind.Object:
                writer.WriteStartObject();
                WriteMembers(name, value);
                writer.WriteEndObject();
                break;
            case JsonValueKind.Array:
                writer.WriteStartArray();
                foreach (var item in value.EnumerateArray().Where(item => item.ValueKind != JsonValueKind.Null))
                    Write(name, item);

                writer.WriteEndArray();
                break;
            case JsonValueKind.String when name is "name" or "targetNames" or "materialName" or "propertyName":
                writer.WriteStringValue(string.Concat(value.GetString()!.EnumerateRunes().Take(LongestName)));
                break;
            default:
                value.WriteTo(writer);
                break;
        }
    }
}
