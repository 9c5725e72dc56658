using System.Text.Json;
using System.Text.Json.Serialization;

namespace KelvoSDK;

/// <summary>
/// Reads and writes records by the exact names of their fields. Unknown keys are ignored and missing ones leave the default;
/// null is refused for a struct, a number, a flag or an enumeration. What is written is plain ASCII.
/// </summary>
internal static class ServiceJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        Converters = { new JsonStringEnumConverter() },
    };

    /// <exception cref="JsonException">The text is not JSON, or not of this shape.</exception>
    public static T Read<T>(string text) =>
        JsonSerializer.Deserialize<T>(text.AsSpan().TrimStart('\uFEFF'), Options)
        ?? throw new JsonException($"Expected a {typeof(T).Name}, but found null.");

    public static string Write<T>(T record) => JsonSerializer.Serialize(record, Options);
}
