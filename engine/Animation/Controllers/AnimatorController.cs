using System.Collections.Concurrent;
using System.Text.Json;

namespace Kelvo.Engine.Animation;

/// <summary>
/// The layers, states and transitions that an <see cref="Animator"/> plays, read from the JSON of <see cref="ControllerFile"/>.
/// It never changes and holds nothing of a playback, so that any number of animators share it.
/// </summary>
public sealed class AnimatorController
{
    private static readonly ConcurrentDictionary<string, AnimatorController> Loaded = new();

    private readonly OrderedDictionary<string, AnimatorParameterKind> parameters;

    private AnimatorController(string name, ControllerFile file)
    {
        var own = file;
        if (file.Like is { } model)
            file = AnimationJson.Read($"\"{model}\"", TextOf(model), (ControllerFile like) => like);

        if (file.Layers is not [_, ..])
            throw new InvalidDataException("It has no layers.");

        Name = name;
        parameters = file.Parameters ?? [];
        Parameters = [.. parameters.Select(parameter => new AnimatorParameter(parameter.Key, parameter.Value))];

        var motions = Array.ConvertAll(
            file.Layers, layer => Array.ConvertAll(layer.States, state => ReadMotion(state.Name, state.Clip, state.Blend, own)));
        Channels =
            [.. motions.SelectMany(layer => layer).SelectMany(motion => motion.Clips).SelectMany(clip => clip.Tracks)
                .Select(track => track.Channel).Distinct()];
        Layers = [.. file.Layers.Select((layer, index) => new ControllerLayer(this, layer, motions[index]))];
    }

    public string Name { get; }

    public IReadOnlyList<AnimatorParameter> Parameters { get; }

    /// <summary>Everything that any of the clips drives.</summary>
    internal Channel[] Channels { get; }

    internal ControllerLayer[] Layers { get; }

    /// <summary>What it was read from; null for a built-in one.</summary>
    internal string? OwnJson { get; private init; }

    /// <summary>The built-in controller "Controllers/<paramref name="name"/>.json", read once.</summary>
    public static AnimatorController Load(string name) =>
        Loaded.GetOrAdd(name, static name => Read(name, TextOf(name), keptJson: null));

    /// <exception cref="InvalidDataException">The text is no controller, or names a state or parameter that it lacks.</exception>
    public static AnimatorController Parse(string name, string json) => Read(name, json, keptJson: json);

    /// <summary>The place among <see cref="Parameters"/>, or -1.</summary>
    internal int IndexOfParameter(string name) => parameters.IndexOf(name);

    private static AnimatorController Read(string name, string json, string? keptJson) => AnimationJson.Read(
        $"The controller \"{name}\"", json, (ControllerFile file) => new AnimatorController(name, file) { OwnJson = keptJson });

    private static string TextOf(string name) => File.ReadAllText(BuiltInResources.Require($"Controllers/{name}.json"));

    private Motion ReadMotion(string state, JsonElement? clip, BlendFile? blend, ControllerFile file)
    {
        if (blend is null)
            return new ClipMotion(ReadClip(state, clip, file));
        if (clip is not null || IndexOfParameter(blend.By) < 0)
            throw new InvalidDataException($"The blend of \"{state}\" needs a parameter \"{blend.By}\", and no clip.");
        if (blend.Pace is not null && IndexOfParameter(blend.Pace) < 0)
            throw new InvalidDataException($"The blend of \"{state}\" needs a parameter \"{blend.Pace}\".");

        return new BlendTree(
            IndexOfParameter(blend.By),
            blend.Pace is null ? null : IndexOfParameter(blend.Pace),
            [.. blend.Points.Select(point => (point.At, point.Speed, ReadMotion(state, point.Clip, point.Blend, file)))]);
    }

    private static AnimationClip? ReadClip(string state, JsonElement? clip, ControllerFile file) => clip switch
    {
        null => null,
        { ValueKind: JsonValueKind.String } name => file.Clips?.GetValueOrDefault(name.GetString()!) is { } listed
            ? new AnimationClip(state, listed)
            : AnimationClip.Load(file.ClipPrefix + name.GetString()),
        { } written => new AnimationClip(state, written.Deserialize<ClipFile>(AnimationJson.Options)!),
    };
}
