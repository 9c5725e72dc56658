/*
 * Normalizes separators on reading only: with "/" as the separator, "a\b/c" becomes "a/b/c". Null
 * stays null, and writing keeps the path as it stands.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvo.Persistency.State;

/// <summary>Reads a path with this platform's separator, whichever system wrote it.</summary>
internal sealed class RelativePathConverter : JsonConverter<string>
{
    public override string? Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        reader.GetString()?.Replace('\\', '/').Replace('/', Path.DirectorySeparatorChar);

    public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value);
}
