using System.Collections.Concurrent;
using Kelvo.Engine.Gltf;

namespace Kelvo.Engine.Animation;

/// <summary>A movement as named tracks of keys. It never changes, so that any number of animators share it.</summary>
/// <remarks>
/// The JSON has "length" in seconds, "loop", "ease" (soft starts and ends between keys instead of straight lines) and
/// "tracks", each a list of <c>[time, values…]</c> under one of these names:
/// <list type="bullet">
/// <item>"leftHand.rotation" and "hips.position": a humanoid's pose, right-handed and facing +Z, as the art is made;</item>
/// <item>"expression.joy": a weight from 0 to 1 of the model's <see cref="ExpressionSet"/>;</item>
/// <item>"Child/Path:Component.Property", with ".X" to ".W" or ".R" to ".A" for one number of it, or "Child/Path:IsActive".
/// The empty path is the animator's own object. A flag is on wherever its value is above 0.</item>
/// </list>
/// A clip that moves any bone drives the whole body and face, one that has any expression the whole face: what it
/// does not name there is at rest.
/// </remarks>
public sealed class AnimationClip
{
    private static readonly ConcurrentDictionary<string, AnimationClip> Loaded = new();

    internal AnimationClip(string name, ClipFile file)
    {
        if (!(file.Length >= 0 && float.IsFinite(file.Length)))
            throw new InvalidDataException($"A length of {file.Length} is no time.");

        Name = file.Name ?? name;
        Length = file.Length;
        Loops = file.Loop;
        Tracks = [.. file.Tracks.Select(track => ReadTrack(track.Key, track.Value, file.Ease))];
    }

    public string Name { get; }

    public float Length { get; }

    public bool Loops { get; }

    internal Track[] Tracks { get; }

    /// <summary>What it was read from, with no JSON for a built-in one; null for one written out in a controller.</summary>
    internal (string Name, string? Json)? Origin { get; private init; }

    /// <summary>The built-in clip "Animations/<paramref name="name"/>.json", read once.</summary>
    public static AnimationClip Load(string name) => Loaded.GetOrAdd(name, static name =>
        Read(name, File.ReadAllText(BuiltInResources.Require($"Animations/{name}.json")), keptJson: null));

    /// <exception cref="InvalidDataException">The text is no clip.</exception>
    public static AnimationClip Parse(string name, string json) => Read(name, json, keptJson: json);

    private static AnimationClip Read(string name, string json, string? keptJson) => AnimationJson.Read(
        $"The clip \"{name}\"", json, (ClipFile file) => new AnimationClip(name, file) { Origin = (name, keptJson) });

    private static Track ReadTrack(string name, float[][]? keys, bool eases)
    {
        var channel = Channel.Parse(name);
        if (keys is not [{ Length: >= 2 and <= 5 } first, ..])
            throw new InvalidDataException($"The track \"{name}\" needs a key with a time and one to four values.");

        var width = channel switch
        {
            BoneChannel => 4,
            HipsChannel => 3,
            PropertyChannel { Element: null } => first.Length - 1,
            _ => 1,
        };
        var (times, values) = (new float[keys.Length], new Vector4[keys.Length]);
        for (var i = 0; i < keys.Length; i++)
        {
            if (keys[i] is not { } key || key.Length != width + 1 || !key.All(float.IsFinite) || (i > 0 && key[0] < times[i - 1]))
                throw new InvalidDataException($"Key {i} of the track \"{name}\" needs a time in order and {width} values.");

            (times[i], values[i]) = (key[0], ReadValue(channel, key.AsSpan(1)));
            if (!float.IsFinite(values[i].W))
                throw new InvalidDataException($"Key {i} of the track \"{name}\" is no rotation.");
        }

        return new Track(channel, times, values, eases);
    }

    private static Vector4 ReadValue(Channel channel, ReadOnlySpan<float> numbers)
    {
        var value = Vector4.Create([.. numbers, 0, 0, 0]);
        return channel switch
        {
            BoneChannel => Quaternion.Normalize(GltfSpace.FacingPlusZ.Mirror(value.AsQuaternion())).AsVector4(),
            HipsChannel => new Vector4(GltfSpace.FacingPlusZ.Mirror(value.AsVector3()), 0),
            _ => value,
        };
    }
}

internal sealed record ClipFile(
    Dictionary<string, float[][]?> Tracks, string? Name = null, float Length = 0, bool Loop = false, bool Ease = false);
