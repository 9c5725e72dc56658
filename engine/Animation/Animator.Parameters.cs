namespace Kelvo.Engine.Animation;

// The values that transitions test. One that the controller lacks reads as zero, and setting it does nothing: elements
// tell their animator everything that happens, and each controller picks what it shows.
public sealed partial class Animator
{
    private float[] parameters = [];

    public IReadOnlyList<AnimatorParameter> Parameters => Controller?.Parameters ?? [];

    public float GetFloat(string name) => Controller?.IndexOfParameter(name) is >= 0 and int index ? parameters[index] : 0;

    /// <summary>Also tells whether a trigger is still waiting.</summary>
    public bool GetBool(string name) => GetFloat(name) != 0;

    public void SetFloat(string name, float value)
    {
        if (Controller?.IndexOfParameter(name) is >= 0 and int index && parameters[index] != value && float.IsFinite(value))
            (parameters[index], IsAsleep) = (value, false);
    }

    /// <summary>
    /// Moves towards <paramref name="goal"/>: called steadily, it covers 63% of the way in <paramref name="dampSeconds"/>.
    /// </summary>
    public void SetFloat(string name, float goal, float dampSeconds, float deltaSeconds) =>
        SetFloat(name, dampSeconds > 0 ? MathUtil.Lerp(GetFloat(name), goal, 1 - MathF.Exp(-deltaSeconds / dampSeconds)) : goal);

    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    public void SetTrigger(string name) => SetBool(name, true);

    public void ResetTrigger(string name) => SetBool(name, false);
}
