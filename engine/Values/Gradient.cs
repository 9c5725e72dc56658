using Kelvo.Engine.Scenes;

namespace Kelvo.Engine;

public readonly record struct GradientColorKey(Color Color, float Time);

public readonly record struct GradientAlphaKey(float Alpha, float Time);

/// <summary>A colour that changes from time 0 to 1, with separate keys for its opacity; each list is in order of time.</summary>
public sealed class Gradient
{
    [Setting]
    public GradientColorKey[] ColorKeys { get; set; } = [];

    [Setting]
    public GradientAlphaKey[] AlphaKeys { get; set; } = [];

    /// <summary>Beyond the ends the nearest key holds; without keys it is opaque white.</summary>
    public Color Evaluate(float time)
    {
        var color = Blend(ColorKeys, time, static key => (key.Time, key.Color));
        return color with { A = Blend(AlphaKeys, time, static key => (key.Time, new Color(1, 1, 1, key.Alpha))).A };
    }

    private static Color Blend<TKey>(TKey[] keys, float time, Func<TKey, (float Time, Color Color)> read)
    {
        if (keys.Length == 0)
            return Color.White;

        var before = read(keys[0]);
        foreach (var key in keys)
        {
            var after = read(key);
            if (after.Time > time)
                return after.Time > before.Time
                    ? Color.Lerp(before.Color, after.Color, (time - before.Time) / (after.Time - before.Time))
                    : after.Color;

            before = after;
        }

        return before.Color;
    }
}
