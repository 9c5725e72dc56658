using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json.Nodes;

namespace Kelvo.Testing;

/// <summary>
/// A GLB file as its JSON and its bytes, taken apart and put together without our reader, our writer or their library.
/// </summary>
internal sealed class RawGlb(JsonNode json, byte[] binary)
{
    public JsonNode Json => json;

    public JsonNode Vrm => json["extensions"]!["VRM"]!;

    public byte[] Binary { get; private set; } = binary;

    public static RawGlb Parse(byte[] file)
    {
        var jsonLength = BitConverter.ToInt32(file, 12);
        return new RawGlb(JsonNode.Parse(file.AsSpan(20, jsonLength))!, file[(28 + jsonLength)..]);
    }

    /// <summary>The value at a path such as "nodes/0/name".</summary>
    public JsonNode this[string path]
    {
        get => path.Split('/', StringSplitOptions.RemoveEmptyEntries)
            .Aggregate(json, (node, step) =>
            (node is JsonArray ? node[int.Parse(step)] : node[step]) ?? throw new KeyNotFoundException(path));
        set
        {
            var (owner, last) = (this[path[..(path.LastIndexOf('/') + 1)]], path[(path.LastIndexOf('/') + 1)..]);
            _ = owner is JsonArray ? owner[int.Parse(last)] = value : owner[last] = value;
        }
    }

    public T[] View<T>(JsonNode? index) where T : struct
    {
        var view = this[$"bufferViews/{index}"];
        return MemoryMarshal.Cast<byte, T>(Binary.AsSpan((int?)view["byteOffset"] ?? 0, (int)view["byteLength"]!)).ToArray();
    }

    /// <summary>The values of an accessor that has a buffer view to itself.</summary>
    public T[] Accessor<T>(JsonNode? index) where T : struct =>
        View<T>(this[$"accessors/{index}/bufferView"])[..(int)this[$"accessors/{index}/count"]];

    /// <returns>The index of a new buffer view that holds the values.</returns>
    public int AddView<T>(params T[] values) where T : struct
    {
        var views = json["bufferViews"]!.AsArray();
        var bytes = MemoryMarshal.AsBytes(values.AsSpan());
        views.Add(new JsonObject { ["buffer"] = 0, ["byteOffset"] = Binary.Length, ["byteLength"] = bytes.Length });
        Binary = [.. Binary, .. bytes, .. new byte[-bytes.Length & 3]];
        json["buffers"] = new JsonArray(new JsonObject { ["byteLength"] = Binary.Length });
        return views.Count - 1;
    }

    public byte[] ToBytes()
    {
        var text = Encoding.UTF8.GetBytes(json.ToJsonString());
        text = [.. text, .. "   "u8[..(-text.Length & 3)]];
        return
        [
            .. "glTF"u8, .. BitConverter.GetBytes(2), .. BitConverter.GetBytes(28 + text.Length + Binary.Length),
            .. BitConverter.GetBytes(text.Length), .. "JSON"u8, .. text,
            .. BitConverter.GetBytes(Binary.Length), .. "BIN\0"u8, .. Binary,
        ];
    }
}
