namespace Kelvo.Main;

/// <summary>The screen in which a model's presets were changed.</summary>
public enum ModelPresetModificationOrigin
{
    ModelPresetsSelector,
    ClothingEditor,
}
