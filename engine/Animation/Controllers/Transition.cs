/*
 * Decides whether a state may be left, and for which others. The constructor turns the names of
 * states and parameters into indexes, so an unknown name fails at load and TryOpen has only
 * numbers to compare. TryOpen also writes to the parameter array it is given, so asking is not
 * free of effects.
 */
using System.Globalization;

namespace Kelvo.Engine.Animation;

/// <summary>A way from one state to another; <see cref="TransitionFile"/> tells what its parts mean.</summary>
internal sealed class Transition
{
    private readonly Condition[] conditions;

    public Transition(AnimatorController controller, LayerFile layer, TransitionFile file)
    {
        After = file.After;
        Fade = file.Fade;
        Restarts = file.Restart;
        Curve = file.Curve is { } handles ? FadeCurve.Parse(handles) : null;
        conditions = Array.ConvertAll(file.When ?? [], text => Condition.Parse(controller, text));
        // To wins over ToEachInTurn, and with neither the array is empty. The indexes come from
        // the file's states, as the ControllerState objects are still being built; ControllerLayer
        // keeps the same order.
        Targets = Array.ConvertAll(file.To is null ? file.ToEachInTurn ?? [] : [file.To], name =>
            Array.FindIndex(layer.States, state => state.Name == name) is >= 0 and var index
                ? index
                : throw new InvalidDataException($"The layer \"{layer.Name}\" has no state \"{name}\"."));
    }

    /// <summary>Places among the layer's states.</summary>
    public int[] Targets { get; }

    public float After { get; }

    public float Fade { get; }

    public FadeCurve? Curve { get; }

    public bool Restarts { get; }

    /// <summary>Whether the way is open; if so, its triggers are used up.</summary>
    public bool TryOpen(double progress, float[] parameters)
    {
        if (After > 0 && progress < After)
            return false;

        foreach (var condition in conditions)
        {
            if (Math.Sign(parameters[condition.Parameter].CompareTo(condition.Value)) != condition.Sign)
                return false;
        }

        // Triggers are cleared only once all conditions have held; cleared in the loop above, one
        // would be lost when a later condition failed.
        foreach (var condition in conditions)
        {
            if (condition.IsTrigger)
                parameters[condition.Parameter] = 0;
        }

        return true;
    }

    /// <param name="Sign">-1 where the parameter must be below the value, 0 equal to it, 1 above.</param>
    private readonly record struct Condition(int Parameter, bool IsTrigger, int Sign, float Value)
    {
        public static Condition Parse(AnimatorController controller, string text)
        {
            // Each form becomes the sign that comparing parameter and value must give: "Jump"
            // means above 0, "!Grounded" equal to 0, and "Speed < 0.1" has index 0 in "<=>", less
            // 1 is -1. The spaces are needed: "Speed<0.1" would be taken for the name of a flag.
            var (name, sign, value) = text.Split(' ') switch
            {
                [['!', .. var flag]] => (flag, 0, 0f),
                [var flag] => (flag, 1, 0f),
                [var number, ['<' or '=' or '>'] relation, var limit]
                    when float.TryParse(limit, CultureInfo.InvariantCulture, out var parsed) =>
                    (number, "<=>".IndexOf(relation[0]) - 1, parsed),
                _ => throw new InvalidDataException($"\"{text}\" is no condition."),
            };
            var parameter = controller.IndexOfParameter(name);
            return parameter >= 0
                ? new Condition(parameter, controller.Parameters[parameter].Kind == AnimatorParameterKind.Trigger, sign, value)
                : throw new InvalidDataException($"There is no parameter \"{name}\".");
        }
    }
}
