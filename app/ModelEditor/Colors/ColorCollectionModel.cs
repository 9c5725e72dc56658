using Kelvo.Main.ModelEditor.ColorItem;

namespace Kelvo.Main.ModelEditor.ColorCollection;

/// <summary>An account's palette for hair, brows and lashes. Only the custom colours are stored.</summary>
public sealed class ColorCollectionModel
{
    public readonly List<ColorItemModel> presetColorItems = [.. PresetColors.PresetColorItems];

    /// <summary>The newest comes first.</summary>
    public readonly List<ColorItemModel> customColorItems = [];

    public static ColorCollectionModel CreateWithPersistencyState(Stored.ColorCollection colorCollection)
    {
        var model = new ColorCollectionModel();
        model.customColorItems.AddRange(colorCollection.CustomColorItems.Select(ColorItemModel.CreateWithPersistencyState));
        return model;
    }

    public Stored.ColorCollection ToPersistencyState() =>
        Stored.ColorCollection.Create(customColorItems.Select(item => item.ToPersistencyState()));
}
