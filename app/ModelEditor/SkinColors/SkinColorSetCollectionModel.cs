namespace Kelvo.Main.ModelEditor.SkinColorSet;

/// <summary>The skins that the editor offers; there are no custom ones, and nothing is stored.</summary>
public sealed class SkinColorSetCollectionModel
{
    public readonly List<SkinColorSetItemModel> presetColorSetItems = [.. PresetColors.PresetSkinColorSetItems];
}

/// <summary>The three colours of a skin.</summary>
public sealed class SkinColorSetItemModel(Color mainColor, Color shadowColor, Color highlightColor)
{
    public readonly string id = $"{Guid.NewGuid():N}";
    public Color mainColor = mainColor;
    public Color shadowColor = shadowColor;
    public Color highlightColor = highlightColor;
}
