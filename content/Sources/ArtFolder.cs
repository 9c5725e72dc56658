/*
 * Loads JSON records, glTF models and raw bytes from below one root folder. Read and Model pass
 * through one private method, which puts the path before any parsing error, and Numbers turns
 * arrays of plain numbers into colours, vectors and quaternions.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvo.Engine.Gltf;

namespace Kelvo.Content.Sources;

/// <summary>
/// Reads the files of <c>art/characters</c>. Whatever comes out is in our space: every vector has been mirrored.
/// </summary>
public sealed class ArtFolder(string root)
{
    /// <summary>
    /// Missing constructor parameters without a default, and nulls where the type forbids them, are
    /// errors. Vector3 and Quaternion are mirrored here, so a value that must not be has to be
    /// declared as plain floats.
    /// </summary>
    private static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        Converters =
        {
            new JsonStringEnumConverter(),
            new Numbers<Color>(n => new Color(n[0], n[1], n[2], n[3])),
            new Numbers<Vector2>(n => new Vector2(n)),
            new Numbers<Vector3>(n => GltfSpace.FacingPlusZ.Mirror(new Vector3(n))),
            new Numbers<Quaternion>(n => GltfSpace.FacingPlusZ.Mirror(new Quaternion(n[0], n[1], n[2], n[3]))),
        },
    };

    public byte[] Bytes(string path) => File.ReadAllBytes(Path.Combine(root, path));

    public T Read<T>(string path) => Read(path, bytes => JsonSerializer.Deserialize<T>(bytes, Options)!);

    /// <summary>Reads the files of a folder that match a pattern, in the order of their names.</summary>
    public T[] ReadAll<T>(string folder, string pattern) =>
        [.. Directory.GetFiles(Path.Combine(root, folder), pattern)
            .Order(StringComparer.Ordinal).Select(file => Read<T>($"{folder}/{Path.GetFileName(file)}"))];

    /// <summary>
    /// The reader gets the same space as the converters above, which keeps models and JSON
    /// positions in agreement.
    /// </summary>
    public GltfModel Model(string path) => Read(path, bytes => GltfReader.Read(bytes, GltfSpace.FacingPlusZ));

    /// <summary>
    /// A colour of three numbers fails at n[3], and that IndexOutOfRangeException becomes an
    /// InvalidDataException that names the file. A missing file keeps its own IOException.
    /// </summary>
    private T Read<T>(string path, Func<byte[], T> parse)
    {
        try
        {
            return parse(Bytes(path));
        }
        catch (Exception error)
            when (error is JsonException or InvalidDataException or IndexOutOfRangeException or ArgumentException)
        {
            throw new InvalidDataException($"{path}: {error.Message}", error);
        }
    }

    private sealed class Numbers<T>(Func<float[], T> make) : JsonConverter<T>
    {
        /// <summary>
        /// Reads the array without the options, as plain floats need none of the converters.
        /// </summary>
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            make(JsonSerializer.Deserialize<float[]>(ref reader)!);

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            throw new NotSupportedException("The art is only read.");
    }
}
