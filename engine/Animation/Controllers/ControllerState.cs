/*
 * Joins a motion to the transitions and behaviours of one state, and checks them while the
 * controller is being built. The constructor binds the motion to the controller's channels, which
 * must be complete by then, and works out the progress from which the state stands still.
 * Parameters and progress are passed in by the caller and not kept here.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelvo.Engine.Animation;

/// <summary>One state of a <see cref="ControllerLayer"/>: a motion and the ways out of it.</summary>
internal sealed class ControllerState
{
    private readonly float speed;
    private readonly (Type Type, string Settings)[] behaviours;
    private readonly float restsFrom;

    public ControllerState(AnimatorController controller, LayerFile layer, StateFile file, Motion motion)
    {
        if (!(file.Speed > 0))
            throw new InvalidDataException($"The speed of the state \"{file.Name}\" must be above 0.");

        speed = file.Speed;
        Motion = motion;
        Motion.Bind(controller.Channels);
        Name = file.Name;
        FullPath = $"{layer.Name}.{file.Name}";
        FullPathHash = Animator.HashOf(FullPath);
        Transitions =
            [.. (file.Transitions ?? []).Concat(layer.Transitions ?? []).Select(way => new Transition(controller, layer, way))];
        behaviours = Array.ConvertAll(file.Behaviours ?? [], ReadBehaviour);
        // The instances are thrown away; making them once lets settings that don't fit their type
        // fail while the controller is read.
        _ = CreateBehaviours();

        var moving = motion.Clips.Where(clip => !clip.Tracks.All(track => track.IsStill)).ToList();
        // Still clips give 0, a moving one that ends gives 1, and a moving loop or any behaviour
        // gives infinity. The latest After can raise this, since that transition may open later: a
        // clip that ends, with an After of 1.5, rests from 1.5.
        var movesUntil = HasBehaviours || moving.Exists(clip => clip.Loops) ? float.PositiveInfinity : Math.Min(moving.Count, 1);
        restsFrom = Transitions.Select(transition => transition.After).Append(movesUntil).Max();
    }

    public string Name { get; }

    public string FullPath { get; }

    public int FullPathHash { get; }

    public Motion Motion { get; }

    public Transition[] Transitions { get; }

    public bool HasBehaviours => behaviours.Length > 0;

    /// <summary>The length in seconds, which for a blend follows the parameters.</summary>
    public float LengthFor(float[] parameters) => Motion.LengthFor(parameters) / speed;

    /// <summary>Whether time alone changes nothing any more.</summary>
    public bool RestsAt(double progress) => progress >= restsFrom;

    public StateBehaviour[] CreateBehaviours() => Array.ConvertAll(behaviours, static behaviour =>
        (StateBehaviour)JsonSerializer.Deserialize(behaviour.Settings, behaviour.Type, AnimationJson.Options)!);

    private static (Type, string) ReadBehaviour(JsonObject written)
    {
        var name = written["type"]?.ToString() ?? "";
        if (Type.GetType(name) is not { IsAbstract: false } type || !type.IsSubclassOf(typeof(StateBehaviour)))
            throw new InvalidDataException($"\"{name}\" is no state behaviour.");

        // The options reject members that the type lacks, so "type" must go before the rest is
        // deserialized.
        written.Remove("type");
        return (type, written.ToJsonString());
    }
}
