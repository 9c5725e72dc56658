namespace Kelvo.Main.ModelEditor.Configuration;

/// <summary>How a slider's numbers are shown and taken in.</summary>
internal static class SliderValue
{
    /// <summary>Two decimals, and never the negative zero, which would be printed with its sign.</summary>
    public static float Round(float value) =>
        Math.Round(value, 2, MidpointRounding.AwayFromZero) is var rounded && rounded != 0 ? (float)rounded : 0;

    /// <summary>The nearest weight from 0 to 1, or null for what is no number.</summary>
    public static float? Limit(float value) => float.IsNaN(value) ? null : MathUtil.Clamp01(value);
}
