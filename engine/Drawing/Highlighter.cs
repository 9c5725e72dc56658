using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>How a fade of the <see cref="Highlighter"/> runs.</summary>
public enum HighlightEasing
{
    Linear,
    CubicIn,
}

/// <summary>
/// Draws one glowing line around everything at and below its object, also where that is hidden. The line has a constant
/// colour that fades in and out, or pulses through a gradient and back; the pulse goes first.
/// </summary>
public sealed class Highlighter : Component, IUpdate
{
    private float constantShare;
    private float pulseSeconds;

    [Setting]
    public bool IsConstantOn { get; set; }

    [Setting]
    public Color ConstantColor { get; set; } = new(1, 1, 0);

    [Setting]
    public float FadeInSeconds { get; set; } = 0.15f;

    [Setting]
    public float FadeOutSeconds { get; set; } = 0.15f;

    [Setting]
    public HighlightEasing Easing { get; set; }

    [Setting]
    public bool IsTweenOn { get; set; }

    [Setting]
    public Gradient TweenGradient { get; set; } = new() { AlphaKeys = [new(0, 0), new(1, 1)] };

    /// <summary>The time from one end of the gradient to the other.</summary>
    [Setting]
    public float TweenSeconds { get; set; } = 0.6f;

    /// <summary>The line's colour now; nothing is drawn while it is transparent.</summary>
    public Color Color
    {
        get
        {
            if (IsTweenOn)
                return TweenGradient.Evaluate(TweenSeconds > 0 ? (1 - float.CosPi(pulseSeconds / TweenSeconds)) / 2 : 1);

            var eased = Easing == HighlightEasing.CubicIn ? constantShare * constantShare * constantShare : constantShare;
            return ConstantColor with { A = ConstantColor.A * eased };
        }
    }

    internal static List<Highlighter> Running { get; } = [];

    void IUpdate.Update()
    {
        pulseSeconds = IsTweenOn ? pulseSeconds + Time.Delta : 0;
        var seconds = IsConstantOn ? FadeInSeconds : FadeOutSeconds;
        var step = seconds > 0 ? Time.Delta / seconds : 1;
        constantShare = MathUtil.Clamp01(constantShare + (IsConstantOn ? step : -step));
    }

    protected override void OnEnabled() => Running.Add(this);

    protected override void OnDisabled() => Running.Remove(this);
}
