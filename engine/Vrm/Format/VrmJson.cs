/*
 * Moves avatar data between typed objects and the glTF library by way of a JSON object that holds
 * one node per top-level property. On reading, the library fills that object property by property,
 * and Open then turns the whole of it into a VrmExtension. On writing, Of builds the object first
 * and the library later asks for its properties.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Kelvo.Engine.Gltf;
using SharpGLTF.Schema2;

namespace Kelvo.Engine.Vrm;

/// <summary>Carries a <see cref="VrmExtension"/> through the glTF library, into a file and out of one.</summary>
internal sealed class VrmJson : ExtensionBase
{
    private const string ExtensionName = "VRM";

    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new FiniteNumbers() },
    };

    private readonly JsonObject fields;

    /// <summary>
    /// Because this constructor is explicit, it runs before the first call of Open or Of gets under
    /// way, so the library knows the extension before it parses a file.
    /// </summary>
    static VrmJson() => ExtensionsFactory.RegisterExtension<ModelRoot, VrmJson>(ExtensionName, static _ => new VrmJson([]));

    private VrmJson(JsonObject fields) => this.fields = fields;

    public static VrmJson Of(VrmExtension extension) => new(JsonSerializer.SerializeToNode(extension, Options)!.AsObject());

    /// <exception cref="InvalidDataException">The file is damaged, or holds no VRM 0.x avatar.</exception>
    public static (ModelRoot File, VrmExtension Extension) Open(byte[] glb)
    {
        var file = GltfReader.Open(glb);
        if (file.GetExtension<VrmJson>() is { } json)
            return (file, GltfReader.Guarded(() => json.fields.Deserialize<VrmExtension>(Options)!));

        throw new InvalidDataException(file.ExtensionsUsed.Contains("VRMC_vrm")
            ? "The file is a VRM 1.0 model; only VRM 0.x can be read."
            : "The file is a glTF model, but no VRM avatar.");
    }

    protected override string GetSchemaName() => ExtensionName;

    protected override void SerializeProperties(Utf8JsonWriter writer)
    {
        foreach (var (name, value) in fields)
        {
            writer.WritePropertyName(name);
            value!.WriteTo(writer);
        }
    }

    /// <summary>
    /// Parse takes exactly one value, nested ones included, and leaves the reader at its end; a
    /// repeated name replaces the earlier value.
    /// </summary>
    protected override void DeserializeProperty(string jsonPropertyName, ref Utf8JsonReader reader) =>
        fields[jsonPropertyName] = JsonNode.Parse(ref reader);

    private sealed class FiniteNumbers : JsonConverter<float>
    {
        /// <summary>
        /// GetSingle yields infinity for a number beyond a float's range, such as 1e40, so the
        /// check has to come after the conversion.
        /// </summary>
        public override float Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            reader.GetSingle() is var number && float.IsFinite(number)
                ? number
                : throw new JsonException("A number is not finite.");

        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options) =>
            writer.WriteNumberValue(value);
    }
}
