using static Kelvo.View.ListRows;

namespace Kelvo.Main.Quality.Preset.View;

/// <summary>A quality's row, checked while it is the chosen one.</summary>
public sealed class PresetTransform : Page<PresetViewModel>
{
    public PresetTransform()
    {
        Name = "Preset";
        Build(
        [
            .. Ruled(Title(Bind(preset => preset.Name)), Check(Bind(preset => preset.IsSelected))),
            .. Pressable(() => Model.Select()),
        ]);
    }
}
