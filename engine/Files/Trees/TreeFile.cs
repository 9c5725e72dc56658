using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Kelvo.Engine.Files;

/// <summary>
/// The JSON of a template or a scene: objects, parents first, and the resources that their settings use. A setting refers
/// to "node/N", counting each object and then its components, or to "resource/N".
/// </summary>
/// <param name="Main">What the file is for, unless that is its first root.</param>
internal sealed record TreeFile(int Version, TreeFile.StoredObject[] Objects, StoredResource[] Resources, string? Main = null)
{
    public const int CurrentVersion = 1;

    /// <summary>The scene walks its trees by recursion, so a file must not nest them without end.</summary>
    public const int DeepestTree = 256;

    public static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        IncludeFields = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Converters = { new JsonStringEnumConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { StoredKinds.Declare } },
    };

    /// <summary>Touches no engine object, so any thread may do it.</summary>
    public static TreeFile Parse(byte[] bytes) =>
        JsonSerializer.Deserialize<TreeFile>(bytes, Options) is { Version: CurrentVersion } file
            ? file
            : throw new InvalidDataException($"It is no object tree of version {CurrentVersion}.");

    public byte[] ToBytes() => JsonSerializer.SerializeToUtf8Bytes(this, Options);

    /// <param name="Parent">The parent's place among the objects; null for a root.</param>
    /// <param name="Components">The transform comes first.</param>
    public sealed record StoredObject(
        string Name, int? Parent, bool IsActive, string Layer, string Tag, StoredComponent[] Components);

    public sealed record StoredComponent(string Class, JsonObject Settings);
}
