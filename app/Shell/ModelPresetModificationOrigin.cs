namespace Kelvo.Main;

/// <summary>The editor screen on which an edit was confirmed.</summary>
public enum ModelPresetModificationOrigin
{
    ModelPresetsSelector = 0,
    ClothingEditor = 1,
}
