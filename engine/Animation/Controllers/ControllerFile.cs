using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelvo.Engine.Animation;

/// <summary>The JSON of an <see cref="AnimatorController"/>.</summary>
/// <param name="Layers">Each lies over those before it and replaces what its clips drive.</param>
/// <param name="Like">The built-in controller whose layers and parameters this one takes instead of having its own.</param>
/// <param name="ClipPrefix">Goes before the name of each clip, so that one set of states serves several sets of clips.</param>
/// <param name="Clips">Clips written out, which a state's name for a clip means before any built-in one.</param>
internal sealed record ControllerFile(
    LayerFile[]? Layers = null,
    OrderedDictionary<string, AnimatorParameterKind>? Parameters = null,
    string? Like = null,
    string ClipPrefix = "",
    Dictionary<string, ClipFile>? Clips = null);

/// <param name="States">The layer starts in the first.</param>
/// <param name="Transitions">Those that lead out of every state, tried after the state's own.</param>
/// <param name="Only">The names of the tracks that the layer plays, if it leaves all others to the layers below.</param>
internal sealed record LayerFile(
    StateFile[] States, string Name = "Base", float Weight = 1, TransitionFile[]? Transitions = null, string[]? Only = null);

/// <param name="Clip">
/// The name of a built-in clip, or a clip written out. A state without one lets the layers below through.
/// </param>
/// <param name="Behaviours">
/// Each names the "type" of a <see cref="StateBehaviour"/> with its assembly, and sets its properties.
/// </param>
internal sealed record StateFile(
    string Name, JsonElement? Clip = null, float Speed = 1,
    TransitionFile[]? Transitions = null, JsonObject[]? Behaviours = null, BlendFile? Blend = null);

/// <summary>What a state, or a point of another blend, has in place of a clip.</summary>
/// <param name="By">The parameter that chooses among the points.</param>
/// <param name="Pace">
/// Makes it a blend of gaits, whose points lie at their speeds over the ground: between them, and below the first, it plays at
/// the rate at which the feet hold the floor. This names a parameter that multiplies that rate while it is above 0.
/// </param>
internal sealed record BlendFile(string By, BlendPointFile[] Points, string? Pace = null);

/// <param name="At">The value of the parameter at which this point alone is played.</param>
internal sealed record BlendPointFile(float At, JsonElement? Clip = null, BlendFile? Blend = null, float Speed = 1);

/// <param name="To">The state to go to. A transition that leads nowhere only uses up its triggers.</param>
/// <param name="ToEachInTurn">Several states instead of one, for variety.</param>
/// <param name="When">All must hold: "Jump", "!Grounded", "Speed &gt; 0.1", "Speed &lt; 0.1", "Mood = 2".</param>
/// <param name="After">The share of the state's length that must have passed.</param>
/// <param name="Fade">In seconds.</param>
/// <param name="Restart">Whether a transition to the state that is playing starts it again, or leads nowhere.</param>
/// <param name="Curve">The fade's two Bézier handles as x, y, x, y; without them it starts and ends softly.</param>
internal sealed record TransitionFile(
    string? To = null, string[]? ToEachInTurn = null, string[]? When = null,
    float After = 0, float Fade = 0, bool Restart = false, float[]? Curve = null);
