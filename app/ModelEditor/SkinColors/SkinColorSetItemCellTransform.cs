/*
 * Draws one skin as a swatch whose halo and toggle are bound to the same IsSelected, so that the
 * ring and the toggle's state agree.
 */
namespace Kelvo.Main.ModelEditor.SkinColorSet.View;

/// <summary>A disc of a skin's main colour.</summary>
public sealed class SkinColorSetItemCellTransform : Page<SkinColorSetItemViewModel>
{
    public SkinColorSetItemCellTransform() => Build(
    [
        Swatch.Size(),
        Swatch.Halo(Bind(set => set.IsSelected)),
        Swatch.Of(Bind(set => set.MainColorBorderColor), Bind(set => set.MainColor)),
        .. PointerShade.Over(new Toggle { [Toggle.IsOnProperty] = Bind(set => set.IsSelected) }, Swatch.Radius),
    ]);
}
