using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.WorldActions;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Lets a button show one set of objects after the other, each with the light that goes with it.</summary>
internal static class Turns
{
    private const float LampStrength = 0.22f;

    private static readonly Vector3 LampDirection = Vector3.Normalize(new Vector3(0, -1, 0.45f));

    public static void AddTo(WorldScene world, SceneObject spot, Places.Button button)
    {
        var first = Array.FindIndex(button.ShowsInTurn!, names => names.SequenceEqual(button.AtFirst ?? []));
        if (first < 0)
            throw new InvalidDataException($"What {button.Id} shows at first is none of its turns.");

        foreach (var (name, colour) in button.Colours ?? [])
            AddLamp(world.Part(name), colour, button.LitPlaces ?? []);

        SceneObject[] turns =
        [
            .. button.ShowsInTurn!.Select(
                (names, i) => WorldScene.Group($"{button.Id}Turn{i}", world.Scenery, names.Select(world.Part))),
        ];

        // The action begins with nothing shown, so until the first press a copy stands in.
        var standIn = turns[first].Clone(world.Scenery);
        standIn.Name = $"{button.Id}AtFirst";
        Array.ForEach(turns, turn => turn.IsActive = false);
        spot.AddComponent(new DisableAction { DisableObjects = [standIn] });
        spot.AddComponent(new ActivateInOrderAction { ActivateObjects = After(first, turns) });
        if (button.LightInTurn is not { } daylight)
            return;

        spot.AddComponent(new EnvironmentColorAction { Colors = [.. After(first, daylight).Select(light => light.Ambient)] });
        spot.AddComponent(new LightAction
        {
            Light = world.Sun.GetComponent<Light>(),
            Params = [.. After(first, daylight).Select(light => new LightParams(light.Strength, light.Colour))],
        });
    }

    /// <summary>One round of the entries, which ends with the one that shows at first.</summary>
    public static T[] After<T>(int first, T[] entries) => [.. entries[(first + 1)..], .. entries[..(first + 1)]];

    /// <summary>A light that is dark until the player comes to one of the places.</summary>
    private static void AddLamp(SceneObject beams, Color colour, Vector3[] places)
    {
        var lamp = new SceneObject("Lamp", beams);
        lamp.Transform.Rotation = MathUtil.LookRotation(LampDirection, Vector3.UnitY);
        lamp.AddComponent(new Light { Color = Color.Black, Intensity = LampStrength });
        lamp.AddComponent(new SpotLighting { Spots = [.. places.Select(place => new LitSpot(place, LampDirection, colour))] });
    }
}
