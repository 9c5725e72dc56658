namespace Kelvo.Engine.Animation;

/// <summary>A value that the program sets and a controller's transitions test.</summary>
public readonly record struct AnimatorParameter(string Name, AnimatorParameterKind Kind);

public enum AnimatorParameterKind
{
    Float,
    Bool,

    /// <summary>A flag that stays on until a transition uses it up.</summary>
    Trigger,
}
