/*
 * Validates an uploaded VRM file and extracts the facts that are stored with its version. Inspect
 * first reads the chunks, then checks that buffers stay inside the file, and last counts the
 * contents. Deliberate checks throw InvalidDataException with a reason, while malformed JSON makes
 * the small JsonElement helpers throw exceptions of their own; Inspect turns both into a refusal
 * that names the form field.
 */
using System.Text;
using System.Text.Json;

namespace Kelvo.LocalServices;

/// <summary>
/// Checks that an upload is a whole binary glTF file with a VRM humanoid, and counts what it holds. It reads the JSON only;
/// whoever imports the file must still distrust its meshes.
/// </summary>
internal static class VrmInspector
{
    private const uint Magic = 0x46546C67;
    private const uint JsonChunk = 0x4E4F534A;
    private const uint BinaryChunk = 0x004E4942;
    private const int LongestJson = 16 << 20;

    // What is kept of a file is read for every list that its model is in.
    private const int LongestName = 100;
    private const int MostMaterials = 500;
    /// <summary>
    /// Measured in characters over all kept materials together, not for each one.
    /// </summary>
    private const int LongestExtensions = 256 << 10;

    // Extensions are passed on inside replies, which must stay within the depth that readers of JSON allow.
    private static readonly JsonSerializerOptions Shallow = new() { MaxDepth = 16 };

    public static VrmFacts Inspect(IncomingFile file)
    {
        try
        {
            var (json, binaryLength) = ReadChunks(file.Stream);
            using var document = JsonDocument.Parse(json);
            CheckBuffers(document.RootElement, binaryLength);
            var facts = Count(document.RootElement);
            // Too many extensions do not refuse the upload: all materials lose theirs and keep
            // their other facts.
            return facts.Materials.Sum(LengthOfExtensions) <= LongestExtensions
                ? facts
                : facts with { Materials = [.. facts.Materials.Select(material => material with { Extensions = [] })] };
        }
        catch (InvalidDataException error)
        {
            throw Refusal.Invalid(file.Field, $"is no VRM file: {error.Message}");
        }
        catch (Exception error) when (error is EndOfStreamException or JsonException or InvalidOperationException
            or KeyNotFoundException or FormatException or OverflowException or IndexOutOfRangeException)
        {
            // The counting code relies on this instead of testing each value: a missing property,
            // a wrong type, a negative number or an index past the end of an array all arrive
            // here.
            throw Refusal.Invalid(file.Field, "is no VRM file: it is cut short, or its JSON is not glTF's");
        }
    }

    private static (byte[] Json, long BinaryLength) ReadChunks(Stream stream)
    {
        // Rewinds in case the stream has been read, and leaves it open because VersionStore.Add
        // goes on to keep the same file.
        stream.Position = 0;
        using var reader = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        Demand(reader.ReadUInt32() == Magic && reader.ReadUInt32() == 2, "it is not binary glTF 2");
        Demand(reader.ReadUInt32() == stream.Length, "it is not as long as its header says");
        var jsonLength = reader.ReadUInt32();
        // The length is limited before the array is allocated, so a false header cannot demand
        // gigabytes.
        Demand(reader.ReadUInt32() == JsonChunk && jsonLength <= LongestJson, "its JSON is missing or too long");
        var json = new byte[jsonLength];
        stream.ReadExactly(json);
        // A file may end after its JSON, and then has no binary data.
        if (stream.Position == stream.Length)
            return (json, 0);

        var binaryLength = reader.ReadUInt32();
        // The binary data is only measured against what remains of the stream, never read.
        Demand(reader.ReadUInt32() == BinaryChunk && binaryLength <= stream.Length - stream.Position, "its binary data is cut");
        return (json, binaryLength);
    }

    private static void CheckBuffers(JsonElement root, long binaryLength)
    {
        Demand(
            root.All("buffers").Concat(root.All("images")).All(item =>
                item.Text("uri") is not { } uri || uri.StartsWith("data:", StringComparison.Ordinal)),
            "it refers to other files");

        // A buffer without a uri is taken to be the binary chunk. For a data URI the length of its
        // text serves as a generous bound, since base64 is longer than the bytes it encodes.
        var lengths = root.All("buffers").Select(buffer => buffer.Text("uri")?.Length ?? binaryLength).ToArray();
        // Both numbers are unsigned 32-bit values held as long, so their sum cannot overflow.
        // Offset 100 with length 50 needs a buffer of at least 150.
        Demand(
            root.All("bufferViews").All(view =>
                view.Number("byteOffset") + view.Number("byteLength") <= lengths[view.Number("buffer")]),
            "a buffer view lies outside its buffer");
    }

    private static VrmFacts Count(JsonElement root)
    {
        // VRM 0.x keeps its data under "VRM" and 1.0 under "VRMC_vrm"; if a file has both, the
        // former is used.
        var extensions = root.Member("extensions");
        if ((extensions?.Member("VRM") ?? extensions?.Member("VRMC_vrm")) is not { } vrm || vrm.Member("humanoid") is null)
            throw new InvalidDataException("it has no VRM humanoid");

        var counts = root.All("accessors").Select(accessor => accessor.Number("count")).ToArray();
        var primitives = root.All("meshes").SelectMany(mesh => mesh.All("primitives")).ToList();
        // An indexed primitive has as many corners as its index accessor has entries; otherwise
        // its positions are counted. With 36 corners in all, the model has 12 triangles.
        var corners = primitives.Sum(primitive =>
            counts[(primitive.Member("indices") ?? primitive.GetProperty("attributes").GetProperty("POSITION")).GetInt32()]);
        // A triangle count beyond int throws and so refuses the file. A joint shared by two skins
        // counts once.
        return new VrmFacts(
            vrm.Name("specVersion") ?? "0.0", vrm.Name("exporterVersion") ?? root.Member("asset")?.Name("generator"),
            checked((int)(corners / 3)), root.All("meshes").Count, primitives.Count,
            primitives.Sum(primitive => primitive.All("targets").Count),
            root.All("skins").SelectMany(skin => skin.All("joints")).Select(joint => joint.GetInt32()).Distinct().Count(),
            root.All("textures").Count, [.. root.All("materials").Take(MostMaterials).Select(MaterialOf)],
            [
                .. vrm.All("materialProperties").Take(MostMaterials)
                    .Select(entry => new VrmFacts.Shading(entry.Name("name"), entry.Name("shader"))),
            ]);
    }

    /// <summary>
    /// Extensions nested deeper than Shallow allows throw JsonException, which refuses the file.
    /// Those that are not objects are dropped.
    /// </summary>
    private static VrmFacts.Material MaterialOf(JsonElement material) => new(
        material.Name("name"), material.Name("alphaMode") ?? "OPAQUE", material.Member("doubleSided")?.GetBoolean() ?? false,
        material.Member("extensions")?.Deserialize<Dictionary<string, JsonElement>>(Shallow)
            ?.Where(extension => extension.Value.ValueKind == JsonValueKind.Object).ToDictionary() ?? []);

    private static long LengthOfExtensions(VrmFacts.Material material) =>
        material.Extensions.Sum(extension => (long)extension.Key.Length + extension.Value.GetRawText().Length);

    private static void Demand(bool holds, string fault)
    {
        if (!holds)
            throw new InvalidDataException(fault);
    }

    /// <summary>
    /// An explicit null counts as missing, which lets the helpers below fall back to their
    /// defaults.
    /// </summary>
    private static JsonElement? Member(this JsonElement parent, string name) =>
        parent.TryGetProperty(name, out var member) && member.ValueKind != JsonValueKind.Null ? member : null;

    private static List<JsonElement> All(this JsonElement parent, string name) =>
        parent.Member(name)?.EnumerateArray().ToList() ?? [];

    private static string? Text(this JsonElement parent, string name) => parent.Member(name)?.GetString();

    private static string? Name(this JsonElement parent, string name) =>
        parent.Text(name) is { } text ? Fields.Cut(text, LongestName) : null;

    /// <summary>
    /// A missing number is 0, so a view without byteOffset starts at its buffer's beginning.
    /// Negative numbers and fractions throw FormatException.
    /// </summary>
    private static long Number(this JsonElement parent, string name) => parent.Member(name)?.GetUInt32() ?? 0;
}
