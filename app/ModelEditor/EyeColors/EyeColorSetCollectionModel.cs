/*
 * Holds the lists behind the eye colour screens and converts them to and from their stored form.
 * View models work on these very lists, so a colour added there is in the next stored state
 * without any copying back. Loading starts from a fresh model, whose presets are already filled.
 */
using Kelvo.Main.ModelEditor.ColorItem;

namespace Kelvo.Main.ModelEditor.EyeColorSet;

/// <summary>An account's eye colours, single ones and pairs. Only the custom ones are stored, the newest first.</summary>
public sealed class EyeColorSetCollectionModel
{
    public readonly List<ColorItemModel> presetColorItems = [.. PresetColors.PresetColorItems];
    public readonly List<ColorItemModel> customColorItems = [];
    public readonly List<EyeColorSetItemModel> presetColorSetItems = [.. PresetColors.PresetEyeColorSetItems];
    public readonly List<EyeColorSetItemModel> customColorSetItems = [];

    public static EyeColorSetCollectionModel CreateWithPersistencyState(Stored.EyeColorSetCollection eyeColorSetCollection)
    {
        var model = new EyeColorSetCollectionModel();
        // Appended in stored order, which keeps the newest first as long as new items are inserted
        // at the front.
        model.customColorItems.AddRange(eyeColorSetCollection.CustomColorItems.Select(ColorItemModel.CreateWithPersistencyState));
        model.customColorSetItems.AddRange(
            eyeColorSetCollection.CustomColorSetItems.Select(EyeColorSetItemModel.CreateWithPersistencyState));
        return model;
    }

    public Stored.EyeColorSetCollection ToPersistencyState() => Stored.EyeColorSetCollection.Create(
        customColorItems.Select(item => item.ToPersistencyState()),
        customColorSetItems.Select(item => item.ToPersistencyState()));
}
