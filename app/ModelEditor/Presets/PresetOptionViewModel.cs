using Kelvo.Engine.Drawing;
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.Category;

/// <summary>One preset in the preset bar; selecting it puts it on by the rules of its category.</summary>
public sealed class PresetOptionViewModel(ModelEditorViewModel modelEditor, PresetModel model, PresetCategoryModel category)
    : ViewModel(modelEditor.Resources), IOptionViewModel
{
    private bool isSelected;

    /// <summary>The thumbnail that was loaded, which the preset may have exchanged for another since.</summary>
    private Thumbnail? heldPreview;

    public Texture2D? Preview => (heldPreview ?? model.preview)?.Texture;

    public bool IsNewItem => model.isNewItem;

    public string TransferableGroupId => model.transferableGroupId;

    /// <summary>Writing false takes nothing off. A write that is refused is announced too, so that the cell goes back.</summary>
    public bool IsSelected
    {
        get => isSelected;
        set
        {
            if (value && !isSelected && modelEditor.Context.IsEditable && !modelEditor.IsLoading)
                PutOn();

            OnPropertyChanged();
        }
    }

    public void UpdateIsSelected(IReadOnlyDictionary<string, TransferableGroupInfo> activeTransferableGroups) =>
        Set(ref isSelected, activeTransferableGroups.ContainsKey(TransferableGroupId), nameof(IsSelected));

    public void PrepareResources()
    {
        if (heldPreview is not null)
            return;

        heldPreview = model.preview;
        heldPreview?.Load(_ => OnPropertyChanged(nameof(Preview)));
    }

    public void DiscardResources()
    {
        heldPreview?.Unload();
        heldPreview = null;
    }

    private void PutOn()
    {
        isSelected = true;
        modelEditor.Context.LoadAndReplaceTransferableGroup(
            TransferableGroupId, category.conflictingTransferableTypes,
            category.fallbacks.Select(fallback => (fallback.transferableGroupType, fallback.transferableGroupId)),
            category.preserveBoneTransformParameter, category.preserveColor,
            () => modelEditor.TriggerPresetSelectionAnimation(category.transferableGroupType), OnLoadFailed);
    }

    private void OnLoadFailed(Exception error)
    {
        modelEditor.UpdateSelectedPresets();
        modelEditor.Main.Toast.ShowWarningAndForget(Messages.Main.ModelEditor.Category.PresetOptionViewModel.LoadFailed.Toast);
        Log.Exception(error);
    }
}
