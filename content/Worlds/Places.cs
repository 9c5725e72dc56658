/*
 * Turns one JSON file into typed records, from which the classes that build the world take their
 * positions, names and timings. Read is the way in: it deserializes with Options, whose converters
 * bring vectors, colours and angles into the engine's form, so code that uses the records must not
 * mirror them again. Constructor parameters without a default must stand in the file, while those
 * with one, and the init properties, may be left out.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Kelvo.Engine.Animation;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Worlds;

/// <summary>
/// What a world's <c>places.json</c> says about its visitors, mirrored into our space. The art's README explains the fields.
/// </summary>
public sealed record Places(
    Places.Box Bounds, Places.FallRule Fall, Places.Place[] Spawn, Places.ViewRule View, Places.Seat[] Spots, Places.Seat[] Seats,
    Places.Button[] Buttons, Places.Popup[] Popups, Places.Zone[] Zones, Places.Prop[] Props, Places.Shot Cover)
{
    /// <summary>
    /// Snake case applies to property names alone: dictionary keys stay as written, and enum values
    /// are matched by their C# names. An explicit null is an error where the type is not nullable.
    /// A yaw of 30 in the file becomes an Angle of -30.
    /// </summary>
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        Converters =
        {
            new JsonStringEnumConverter(),
            new Reader<Vector3>(WorldArt.VectorOf),
            new Reader<Color>(WorldArt.ColorOf),
            new Reader<Angle>(degrees => new Angle(-(float)degrees!)),
        },
    };

    public enum SeatKind { Seat, Photo }

    public enum ZoneKind { Fly, Speed }

    public enum MusicKey { Music, Next, Previous }

    public Flight? Timeline { get; init; }

    public Show[] Shows { get; init; } = [];

    public Person[] Figures { get; init; } = [];

    public Exhibit[] Exhibits { get; init; } = [];

    public string[] Seasonal { get; init; } = [];

    public string[] OutOfPhotos { get; init; } = [];

    /// <exception cref="InvalidDataException">A field is missing or of the wrong kind.</exception>
    public static Places Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Places>(File.ReadAllBytes(file), Options)!;
        }
        catch (JsonException error)
        {
            // The file's name is put in front of the parser's message, and the parser's error is
            // kept as the inner one.
            throw new InvalidDataException($"{file}: {error.Message}", error);
        }
    }

    /// <summary>A turn about the upright or the forward axis, which runs the other way in the art.</summary>
    public readonly record struct Angle(float Degrees);

    public sealed record Box(Vector3 Min, Vector3 Max);

    public sealed record FallRule(float Below);

    /// <summary>
    /// The first place in Spawn sets where the player arrives and looks, and the rest serve guests,
    /// so Spawn needs at least one.
    /// </summary>
    public sealed record Place(Vector3 Position, Angle Yaw);

    /// <summary>
    /// Pitch is a plain float and keeps its sign, since mirroring left and right does not reverse a
    /// nod.
    /// </summary>
    public sealed record ViewRule(float Distance, float Farthest, float Pitch);

    public sealed record Shot(Vector3 Position, Vector3 Target, float Fov);

    public sealed record Seat(
        string Id, Vector3 Position, Angle Yaw, string Clip, SeatKind Kind = SeatKind.Seat, float? Reach = null,
        float Width = WorldScene.StripWidth, Shot? Camera = null, string? Sign = null, Color? Outline = null,
        string? Shares = null, string[]? InTurn = null, string[]? ByChance = null);

    public sealed record Button(
        string Id, Vector3 Position, Angle Yaw = default, float? Reach = null, string? Object = null,
        string[][]? ShowsInTurn = null, string[]? AtFirst = null, Daylight[]? LightInTurn = null,
        Dictionary<string, Color>? Colours = null, Vector3[]? LitPlaces = null, Pictures? PicturesInTurn = null,
        MusicKey? Plays = null, string? Starts = null);

    public sealed record Daylight(Color Colour, float Strength, Color Ambient);

    /// <summary>
    /// Files needs at least one entry, since the first is shown before any press.
    /// </summary>
    public sealed record Pictures(string On, string[] Files);

    public sealed record Popup(
        string Id, Vector3 Position, float Radius, Vector3 Card, string Logo, Dictionary<string, string> Title,
        Dictionary<string, string> Text, Link[] Links);

    public sealed record Link(Dictionary<string, string> Name, string Url);

    public sealed record Zone(ZoneKind Kind, Vector3 Min, Vector3 Max, float Factor = 1);

    public sealed record Prop(string Id, Vector3 Position, Angle Yaw, float Reach, string Clip, Grip Held);

    public sealed record Grip(HumanBone Bone, Vector3 Position, Angle Roll);

    /// <summary>
    /// Arrival starts its hand-over 1.2 seconds before the end, at 4.8 for a flight of 6, so
    /// Seconds must not be less than 1.2.
    /// </summary>
    public sealed record Flight(string Id, float Seconds, float Fov, Waypoint[] Path);

    /// <summary>
    /// At must differ between waypoints, because Arrival's polynomial divides by the differences.
    /// </summary>
    public sealed record Waypoint(float At, Vector3 Position, Vector3 Target);

    public sealed record Show(
        string Id, Dictionary<string, Key[]> Keys, bool Loops = false, string? Bumping = null, bool HiddenBetween = false);

    public sealed record Key(float At, Vector3 Offset, Angle Yaw, float Scale);

    public sealed record Person(string Id, Vector3 Position, Angle Yaw);

    public sealed record Exhibit(string Sample, string On, Angle Yaw, float Scale, float Reach, string Url);

    private sealed class Reader<T>(Func<JsonNode?, T> read) : JsonConverter<T>
    {
        /// <summary>
        /// Parse consumes exactly one value and leaves the reader on its last token, as the
        /// serializer expects of a converter.
        /// </summary>
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            read(JsonNode.Parse(ref reader));

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            throw new NotSupportedException("The art is only read.");
    }
}
