/*
 * Joins a category's presets with the options that act on the whole category. UpdateIsSelected
 * refreshes the ticks, remembers the worn group's id and works out whether that group has sliders;
 * the item list and ConfigureTransferableGroup then rely on this state, so it has to run after
 * each change of what is worn.
 */
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.Category;

/// <summary>A category whose bar offers presets.</summary>
public sealed class PresetCategoryViewModel(
    ModelEditorViewModel modelEditor, CategoryViewModel? parent, PresetCategoryModel categoryModel)
    : CategoryViewModel(modelEditor, parent, categoryModel)
{
    /// <summary>
    /// The base class keeps the model only as a private CategoryModel, so the preset settings are
    /// reached through this field.
    /// </summary>
    private readonly PresetCategoryModel category = categoryModel;

    private readonly PresetOptionViewModel[] presets =
        Array.ConvertAll(categoryModel.presets, preset => new PresetOptionViewModel(modelEditor, preset, categoryModel));

    /// <summary>
    /// Starts false, so the slider option is missing until UpdateIsSelected has run.
    /// </summary>
    private bool isConfigurable;
    private string? selectedTransferableGroupId;

    /// <summary>It is hidden exactly when it has nothing to offer.</summary>
    public override bool IsVisible => presets.Length > 0;

    public IEnumerable<IOptionViewModel> PresetSelectionBarItems
    {
        get
        {
            // The list and the option items are new on each read, but the preset items are reused
            // and keep their ticks and thumbnails. With sliders, a clear option and five presets
            // it holds seven items.
            List<IOptionViewModel> items = [];
            if (isConfigurable)
                items.Add(new ConfigurationOptionViewModel(this));
            if (category.isRemovable)
                items.Add(new ClearOptionViewModel(this));

            items.AddRange(presets);
            return items;
        }
    }

    private Context Context => ModelEditor.Context;

    public override void UpdateIsSelected(IReadOnlyDictionary<string, TransferableGroupInfo> activeTransferableGroups)
    {
        foreach (var preset in presets)
            preset.UpdateIsSelected(activeTransferableGroups);

        selectedTransferableGroupId = Context.GetTransferableGroupIdOfType(TransferableGroupType);
        // Announces the list only when the answer differs from the stored one, so the bar isn't
        // refilled at each update.
        if (selectedTransferableGroupId is { } id && HasSliders(id) != isConfigurable)
        {
            isConfigurable = !isConfigurable;
            OnPropertyChanged(nameof(PresetSelectionBarItems));
        }

        base.UpdateIsSelected(activeTransferableGroups);
    }

    public override void PrepareResources() => Array.ForEach(presets, preset => preset.PrepareResources());

    public override void DiscardResources() => Array.ForEach(presets, preset => preset.DiscardResources());

    public void ClearTransferableGroup()
    {
        // Does nothing while the context can't be edited.
        if (Context.IsEditable)
            Context.RemoveTransferablesWithType(category.transferableTypes, static () => { }, Log.Exception);
    }

    public void ConfigureTransferableGroup()
    {
        // Uses the id from the last UpdateIsSelected; without one, the call has no effect.
        if (selectedTransferableGroupId is { } id)
            ModelEditor.ConfigureTransferableGroup(TransferableGroupType, id);
    }

    /// <summary>
    /// Depends on both the category's group type and the edit type of the group that is worn.
    /// </summary>
    private bool HasSliders(string groupId) =>
        TransferableGroupEditTypeInfo.IsParameterEditable(TransferableGroupType, Context.GetEditTypeOfTransferableGroup(groupId));
}
