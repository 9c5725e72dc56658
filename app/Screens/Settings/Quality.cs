using System.Collections.Immutable;

namespace Kelvo;

/// <summary>How finely the stages are drawn.</summary>
public sealed class Quality(string name, int resolutionScaleDenominator, int antiAliasing)
{
    public const int DefaultPresetIndex = 1;

    /// <summary>The length of <see cref="Presets"/>, for those who must not fix its language by asking.</summary>
    public const int PresetCount = 4;

    public readonly string name = name;

    /// <summary>On a dense display; stages ask <see cref="DenominatorAt"/>.</summary>
    public readonly int resolutionScaleDenominator = resolutionScaleDenominator;

    /// <summary>Samples for each pixel; 0 is none.</summary>
    public readonly int antiAliasing = antiAliasing;

    private static readonly Lazy<ImmutableArray<Quality>> Table = new(() =>
    [
        new(Texts.Current.Quality.Low, 2, 0),
        new(Texts.Current.Quality.Medium, 2, 2),
        new(Texts.Current.Quality.High, 2, 4),
        new(Texts.Current.Quality.SuperHigh, 2, 4),
    ]);

    /// <summary>Named in the language that is current when they are first asked for.</summary>
    public static ImmutableArray<Quality> Presets => Table.Value;

    /// <summary>
    /// The window's size over that of the stage camera's texture. On an ordinary display half the size smears the faces and
    /// saves little, so only the lowest preset accepts that.
    /// </summary>
    public int DenominatorAt(float displayScale) => displayScale < 2 && this != Presets[0] ? 1 : resolutionScaleDenominator;
}
