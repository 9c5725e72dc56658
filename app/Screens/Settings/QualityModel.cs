namespace Kelvo.Main.Quality;

/// <summary>The quality preset that the signed-in account has chosen.</summary>
public sealed class QualityModel
{
    public int selectedPresetIndex;

    public QualityPreset CurrentQuality => QualityPreset.Presets[selectedPresetIndex];
}
