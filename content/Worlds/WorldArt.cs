using System.Globalization;
using System.Text.Json.Nodes;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Scenes;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Worlds;

/// <summary>One folder of <c>art/worlds</c> as objects in our space: what is seen, and the light for people in it.</summary>
public sealed class WorldArt(string folder)
{
    /// <summary>After all other solids, which hide most of it.</summary>
    private const int SkyQueue = RenderQueues.Cutout + 1;

    /// <summary>The whole of <c>places.json</c>, still right-handed: <see cref="VectorOf"/> mirrors.</summary>
    public JsonNode Places { get; } = JsonNode.Parse(File.ReadAllText(Path.Combine(folder, "places.json")))!;

    public static Vector3 VectorOf(JsonNode? numbers) =>
        GltfSpace.FacingPlusZ.Mirror(new Vector3((float)numbers![0]!, (float)numbers[1]!, (float)numbers[2]!));

    public static Color ColorOf(JsonNode? text)
    {
        var rgb = int.Parse(((string)text!).AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        return new Color32((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);
    }

    /// <summary>
    /// The scenery as it is at first, in motion. What moves only on an event has its <see cref="SceneryMotion"/> disabled.
    /// </summary>
    public SceneObject Scenery()
    {
        var added = Places["draw"]?.AsObject().Where(rule => (string?)rule.Value == "add").Select(rule => rule.Key) ?? [];
        var root = GltfScene.Read("Scenery", File.ReadAllBytes(Path.Combine(folder, (string)Places["scene"]!)), [.. added]);
        root.FindChild("Sky")?.GetComponent<Renderer>()!.Material!.RenderQueue = SkyQueue;
        foreach (var moving in ListOf(Places["moving"]))
            Part(root, (string)moving["object"]!).AddComponent(MotionOf(moving));

        foreach (var button in ListOf(Places["buttons"]))
        {
            foreach (var name in ListOf(button["shows_in_turn"]))
                Part(root, (string)name!).IsActive = ListOf(button["at_first"]).Any(first => (string?)first == (string?)name);
        }

        foreach (var name in NamesOfHidden())
            Part(root, name).IsActive = false;

        return root;
    }

    /// <exception cref="InvalidDataException">The scenery has no object of that name.</exception>
    public SceneObject Part(SceneObject scenery, string name) =>
        scenery.FindDescendant(name) ?? throw new InvalidDataException($"The scene of {folder} has no \"{name}\".");

    /// <summary>The moving object that carries whoever takes the seat, if there is one.</summary>
    public string? CarrierOf(string seat) =>
        (string?)ListOf(Places["moving"]).FirstOrDefault(moving => (string?)moving["carries"] == seat)?["object"];

    /// <summary>The sun, with the atmosphere and the spots' own lights on the same object.</summary>
    public SceneObject Lighting()
    {
        var light = Places["light"]!;
        var fog = Places["fog"];
        var sun = new SceneObject("Sun");
        sun.Transform.LookAt(VectorOf(light["sun"]!["towards"]));
        sun.AddComponent(new Light
        {
            Color = ColorOf(light["sun"]!["colour"]),
            Intensity = (float)light["sun"]!["strength"]!,
            FollowsCamera = (float?)light["follows_camera"] ?? 0,
        });
        sun.AddComponent(new Atmosphere
        {
            SkyLight = ColorOf(light["ambient"]!["sky"]),
            GroundLight = ColorOf(light["ambient"]!["ground"]),
            Shade = ColorOf(light["shade"]),
            Rim = ColorOf(light["rim"]),
            Fog = fog is null ? Color.Clear : ColorOf(fog["colour"]) with { A = (float)fog["most"]! },
            FogStart = (float?)fog?["start"] ?? 0,
            FogEnd = (float?)fog?["end"] ?? 0,
        });
        var places = ListOf(Places["spots"]).Concat(ListOf(Places["seats"]));
        sun.AddComponent<SpotLighting>().Spots =
        [
            .. places.Where(spot => spot["light"] is not null).Select(spot => new LitSpot(
                VectorOf(spot["position"]), VectorOf(spot["light"]!["direction"]), ColorOf(spot["light"]!["colour"]))),
        ];
        return sun;
    }

    /// <summary>The art writes nothing, one thing, or lists within lists.</summary>
    private static IEnumerable<JsonNode> ListOf(JsonNode? node) => node switch
    {
        null => [],
        JsonArray items => items.SelectMany(ListOf),
        _ => [node],
    };

    /// <summary>The signs of the photo places, the decorations of a season, and what waits for its show.</summary>
    private IEnumerable<string> NamesOfHidden() =>
    [
        .. ListOf(Places["spots"]).Select(spot => (string?)spot["sign"]).OfType<string>(),
        .. ListOf(Places["seasonal"]).Select(name => (string)name!),
        .. ListOf(Places["shows"]).Where(show => show["hidden_between"] is not null)
            .SelectMany(show => show["keys"]!.AsObject().Select(mover => mover.Key)),
    ];

    private static SceneryMotion MotionOf(JsonNode moving)
    {
        var motion = new SceneryMotion
        {
            Enabled = moving["when"] is null,
            DegreesASecond = (float?)moving["degrees_a_second"] ?? 0,
            SwingDegrees = (float?)moving["degrees"] ?? 0,
            BobMetres = (float?)(moving["metres"] ?? moving["bobs"]) ?? 0,
        };
        motion.Seconds = (float?)moving["seconds"] ?? motion.Seconds;

        // A mirrored turn runs the other way, and our v counts from the other end.
        if (moving["axis"] is { } axis)
            motion.Axis = -VectorOf(axis);

        if (moving["texture_a_second"] is { } flow)
            motion.Flow = new Vector2((float)flow[0]!, -(float)flow[1]!);

        return motion;
    }
}
