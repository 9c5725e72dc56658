using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelvo.Engine.Animation;

/// <summary>One state of a <see cref="ControllerLayer"/>: a clip and the ways out of it.</summary>
internal sealed class ControllerState
{
    private readonly AnimationClip? clip;
    private readonly (Type Type, string Settings)[] behaviours;
    private readonly float restsFrom;

    public ControllerState(AnimatorController controller, LayerFile layer, StateFile file, AnimationClip? clip)
    {
        if (!(file.Speed > 0))
            throw new InvalidDataException($"The speed of the state \"{file.Name}\" must be above 0.");

        this.clip = clip;
        Name = file.Name;
        FullPath = $"{layer.Name}.{file.Name}";
        FullPathHash = Animator.HashOf(FullPath);
        Length = (clip is { Length: > 0 } ? clip.Length : 1) / file.Speed;
        Tracks = TracksFor(controller.Channels, clip?.Tracks ?? []);
        Transitions =
            [.. (file.Transitions ?? []).Concat(layer.Transitions ?? []).Select(way => new Transition(controller, layer, way))];
        behaviours = Array.ConvertAll(file.Behaviours ?? [], ReadBehaviour);
        _ = CreateBehaviours();

        var isStill = clip is null || clip.Tracks.All(track => track.IsStill);
        var movesUntil = HasBehaviours || (!isStill && clip!.Loops) ? float.PositiveInfinity : isStill ? 0 : 1;
        restsFrom = Transitions.Select(transition => transition.After).Append(movesUntil).Max();
    }

    public string Name { get; }

    public string FullPath { get; }

    public int FullPathHash { get; }

    /// <summary>The length in seconds; without a clip, or with a still one of no length, it is one second.</summary>
    public float Length { get; }

    /// <summary>For each channel of the controller, its track where this state drives it.</summary>
    public Track?[] Tracks { get; }

    public Transition[] Transitions { get; }

    public bool HasBehaviours => behaviours.Length > 0;

    public float ClipTimeAt(double progress) => clip switch
    {
        null => 0,
        { Loops: true } => (float)(progress - Math.Floor(progress)) * clip.Length,
        _ => (float)Math.Min(progress, 1) * clip.Length,
    };

    /// <summary>Whether time alone changes nothing any more.</summary>
    public bool RestsAt(double progress) => progress >= restsFrom;

    public StateBehaviour[] CreateBehaviours() => Array.ConvertAll(behaviours, static behaviour =>
        (StateBehaviour)JsonSerializer.Deserialize(behaviour.Settings, behaviour.Type, AnimationJson.Options)!);

    private static Track?[] TracksFor(Channel[] channels, Track[] tracks)
    {
        var drivesBody = tracks.Any(track => track.Channel is BoneChannel or HipsChannel);
        var drivesFace = drivesBody || tracks.Any(track => track.Channel is ExpressionChannel);
        return Array.ConvertAll(channels, channel => Array.Find(tracks, track => track.Channel == channel) ?? channel switch
        {
            BoneChannel or HipsChannel when drivesBody => Track.AtRest(channel),
            ExpressionChannel when drivesFace => Track.AtRest(channel),
            _ => null,
        });
    }

    private static (Type, string) ReadBehaviour(JsonObject written)
    {
        var name = written["type"]?.ToString() ?? "";
        if (Type.GetType(name) is not { IsAbstract: false } type || !type.IsSubclassOf(typeof(StateBehaviour)))
            throw new InvalidDataException($"\"{name}\" is no state behaviour.");

        written.Remove("type");
        return (type, written.ToJsonString());
    }
}
