/*
 * Makes the rows of the quality screen once, on construction, one for each preset in table order,
 * each knowing its index.
 */
using System.Collections.Immutable;
using Kelvo.Main.Quality.Preset;

namespace Kelvo.Main.Quality;

/// <summary>The rows of the quality screen.</summary>
public sealed class QualityViewModel(MainViewModel main, QualityModel quality) : ViewModel(main.Resources)
{
    public ImmutableArray<PresetViewModel> Presets { get; } =
        [.. QualityPreset.Presets.Select((_, index) => new PresetViewModel(main, quality, index))];
}
