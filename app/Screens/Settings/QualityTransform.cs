using Kelvo.Main.Quality.Preset.View;

namespace Kelvo.Main.View;

/// <summary>The choice of how finely stages are drawn.</summary>
public sealed class QualityTransform : ColumnScreen
{
    public QualityTransform() => BuildColumn(
        TitleBar(Bind(main => main.Messages.Common.Quality)),
        List([ListRows.Of<PresetTransform>(Bind(main => main.Quality.Presets))]));
}
