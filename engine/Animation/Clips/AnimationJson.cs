using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvo.Engine.Animation;

/// <summary>Reads the files of clips and controllers strictly, since a mistyped name would only show as nothing moving.</summary>
internal static class AnimationJson
{
    public static JsonSerializerOptions Options { get; } = new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectRequiredConstructorParameters = true,
        RespectNullableAnnotations = true,
        Converters = { new JsonStringEnumConverter() },
    };

    /// <summary>
    /// Turns JSON into <typeparamref name="TFile"/> and builds from that; every fault is reported as one of
    /// <paramref name="what"/>.
    /// </summary>
    public static T Read<TFile, T>(string what, string json, Func<TFile, T> build)
    {
        try
        {
            return build(JsonSerializer.Deserialize<TFile>(json, Options) ?? throw new InvalidDataException("It is empty."));
        }
        catch (Exception exception) when (exception is JsonException or InvalidDataException)
        {
            throw new InvalidDataException($"{what} cannot be read: {exception.Message}", exception);
        }
    }
}
