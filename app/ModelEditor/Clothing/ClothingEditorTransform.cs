/*
 * Builds the screen once, in its constructor: a binding fills the grid with the presets of
 * whichever clothing category is selected, and the height of the action area is passed on to the
 * model.
 */
namespace Kelvo.Main.View;

/// <summary>The screen on which the character is dressed.</summary>
public sealed class ClothingEditorTransform : PresetScreen
{
    public ClothingEditorTransform() : base(ModelPresetModificationOrigin.ClothingEditor)
    {
        PresetsScroll[ScrollRect.BodyProperty] = Bind(main => main.ClothingPresetsScrollRect);
        var presets = PresetGrid(Bind(main => main.ModelEditor!.SelectedClothingPresetCategory!.PresetSelectionBarItems));
        BuildFrame(OverModel(), PresetArea(categorySpacing: 4, presets));
    }

    protected override void SetActionAreaSize(float height) => Model.SetClothingEditorActionAreaSize(height);
}
