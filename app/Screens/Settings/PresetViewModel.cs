/*
 * Derives a row's check mark from the index in the shared QualityModel, which Select overwrites
 * before it tells the main model.
 */
namespace Kelvo.Main.Quality.Preset;

/// <summary>One row of the quality screen.</summary>
public sealed class PresetViewModel(MainViewModel main, QualityModel quality, int index) : ViewModel(main.Resources)
{
    public MainViewModel Main { get; } = main;

    public string Name => QualityPreset.Presets[index].name;

    public bool IsSelected => quality.selectedPresetIndex == index;

    public void Select()
    {
        quality.selectedPresetIndex = index;
        Main.OnQualityChanged();
    }

    /// <summary>
    /// The row that loses the choice needs this call too, since its own state holds nothing that
    /// changes.
    /// </summary>
    public void UpdateIsSelected() => OnPropertyChanged(nameof(IsSelected));
}
