using Kelvo.Engine;

namespace KelvoCore.Plugin;

/// <summary>The three tones of a skin.</summary>
public readonly record struct SkinGradientMapPluginParameterSet(Color Shadow, Color Main, Color Highlight)
    : ILayerParameters<SkinGradientMapPluginParameterSet>
{
    /// <summary>
    /// The skin's colour for a brightness from 0 to 1. The gradient lingers a little near each of the three tones.
    /// </summary>
    public Color32 ToneAt(float brightness)
    {
        var (from, to, x) = brightness < 0.5f ? (Shadow, Main, 2 * brightness) : (Main, Highlight, 2 * (brightness - 0.5f));
        var share = x - (x - 1) * x * (x - 0.5f);
        var tone = 255 * Vector4.Clamp(from.ToVector() * (1 - share) + to.ToVector() * share, Vector4.Zero, Vector4.One);
        return new Color32((byte)tone.X, (byte)tone.Y, (byte)tone.Z, (byte)tone.W);
    }

    public bool LooksLike(SkinGradientMapPluginParameterSet other) =>
        Roughly.Same(Shadow, other.Shadow) && Roughly.Same(Main, other.Main) && Roughly.Same(Highlight, other.Highlight);
}
