/*
 * Checks a GLB file in two stages and returns the JSON to load. JsonChunk proves that the chunks
 * fill the stated length and cuts out the first; Run then has GltfJsonTidier rewrite it and tests
 * the result. The limits are checked on the rewritten text, so a caller must load that text and
 * not the file's own.
 */
using System.Buffers.Binary;
using System.Text.Json;

namespace Kelvo.Engine.Gltf;

/// <summary>Refuses, before the glTF library sees them, the files that would make it allocate or search without bounds.</summary>
internal static class GlbCheck
{
    private const int HeaderBytes = 12;
    private const int ChunkHeaderBytes = 8;
    private const int MostJsonBytes = 8 << 20;

    private static readonly (string List, int Most)[] Limits =
    [
        ("nodes", 10_000), ("meshes", 1024), ("skins", 1024), ("materials", 1024), ("textures", 1024), ("images", 1024),
        ("buffers", 16),
    ];

    /// <returns>The JSON that the library is to read in place of the file's own.</returns>
    /// <exception cref="InvalidDataException">The file is no whole GLB file, or asks for too much.</exception>
    public static string Run(byte[] glb)
    {
        using var original = JsonDocument.Parse(JsonChunk(glb));
        var tidied = GltfJsonTidier.Tidy(original.RootElement);
        using var json = JsonDocument.Parse(tidied);
        var root = json.RootElement;
        // Lists under a repeated name are added up: two "meshes" lists of 600 make 1200, over the
        // limit of 1024.
        foreach (var (list, most) in Limits)
            Allowance.Check(Items(root, list).Count(), most, list);

        foreach (var source in Items(root, "buffers").Concat(Items(root, "images")))
        {
            // A source without a uri passes; one with a uri must embed its data.
            if (source.TryGetProperty("uri", out var uri)
                && uri.GetString()?.StartsWith("data:", StringComparison.Ordinal) != true)
                throw new InvalidDataException("The GLB file refers to other files; it must hold all its data itself.");
        }

        foreach (var accessor in Items(root, "accessors"))
        {
            if (accessor.TryGetProperty("sparse", out var sparse) && Count(sparse) > Count(accessor))
                throw new InvalidDataException("The GLB file has a sparse accessor that replaces more values than it has.");
        }

        return tidied;
    }

    private static ReadOnlyMemory<byte> JsonChunk(byte[] glb)
    {
        // The length is tested first, so that the words at offsets 4, 8 and 12 can be read.
        if (glb.Length < HeaderBytes + ChunkHeaderBytes || !glb.AsSpan().StartsWith("glTF"u8) || Word(glb, 4) != 2)
            throw new InvalidDataException("This is no GLB file of glTF 2.0.");

        var end = (long)HeaderBytes;
        var length = Word(glb, 8);
        // With chunks of 100 and 40 bytes, end goes from 12 to 120 to 168, which must equal the
        // stated length. A length beyond the array skips the loop, leaves end at 12 and is refused
        // below.
        while (length <= glb.Length && end + ChunkHeaderBytes <= length)
            end += ChunkHeaderBytes + Word(glb, (int)end);

        if (end != length || end == HeaderBytes)
            throw new InvalidDataException("The GLB file is cut short, or its chunks do not add up to its length.");

        Allowance.Check(Word(glb, HeaderBytes), MostJsonBytes, "bytes of JSON");
        return glb.AsMemory(HeaderBytes + ChunkHeaderBytes, (int)Word(glb, HeaderBytes));
    }

    /// <summary>
    /// Widened to long, so that adding up chunk lengths near the top of the uint range cannot wrap
    /// round.
    /// </summary>
    private static long Word(byte[] glb, int offset) => BinaryPrimitives.ReadUInt32LittleEndian(glb.AsSpan(offset));

    private static int Count(JsonElement owner) => owner.GetProperty("count").GetInt32();

    /// <summary>A name may stand twice in an object, and the library reads both lists.</summary>
    private static IEnumerable<JsonElement> Items(JsonElement owner, string list) => owner.EnumerateObject()
        .Where(property => property.NameEquals(list) && property.Value.ValueKind == JsonValueKind.Array)
        .SelectMany(property => property.Value.EnumerateArray());
}
