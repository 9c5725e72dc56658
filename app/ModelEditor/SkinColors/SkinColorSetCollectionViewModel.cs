using KelvoCore.Editing;
using static Kelvo.Main.ModelEditor.SwatchColors;

namespace Kelvo.Main.ModelEditor.SkinColorSet;

/// <summary>The list of skins. Its highlight follows the character; a skin that it does not have leaves it as it is.</summary>
public sealed class SkinColorSetCollectionViewModel : ViewModel
{
    private const string MainKey = "Level0Skin_MainColor";
    private const string ShadowKey = "Level0Skin_ShadowColor";
    private const string HighlightKey = "Level0Skin_HighlightColor";

    private readonly Context context;
    private readonly string groupType;
    private readonly List<SkinColorSetItemViewModel> sets;

    public SkinColorSetCollectionViewModel(
        ModelEditorViewModel modelEditor, SkinColorSetCollectionModel model, string targetTransferableGroupType)
        : base(modelEditor.Resources)
    {
        context = modelEditor.Context;
        groupType = targetTransferableGroupType;
        sets = model.presetColorSetItems.ConvertAll(item => new SkinColorSetItemViewModel(this, item));
        UpdateColorSetSelectionWithModel();
    }

    public IReadOnlyList<SkinColorSetItemViewModel> ColorSetItems => sets;

    public SkinColorSetItemViewModel? SelectedColorSet { get; set => Set(ref field, value); }

    /// <summary>Only highlights the skin; it is its <c>IsSelected</c> that colours the character.</summary>
    public void SelectColorSet(SkinColorSetItemViewModel selectedItem)
    {
        SelectedColorSet = selectedItem;
        UpdateColorSelected();
    }

    public void UpdateColorSelected() => sets.ForEach(set => set.UpdateSelected());

    public void UpdateColorSetSelectionWithModel()
    {
        var id = context.RequireGroupOfType(groupType);
        var main = context.GetColorParameter(id, MainKey);
        var shadow = context.GetColorParameter(id, ShadowKey);
        var highlight = context.GetColorParameter(id, HighlightKey);
        var worn = sets.Find(set => ColorEquals(set.MainColor, main)
            && ColorEquals(set.ShadowColor, shadow) && ColorEquals(set.HighlightColor, highlight));

        // This runs for every move of a slider, which should not wake all the cells.
        if (worn is not null && (worn != SelectedColorSet || !worn.IsSelected))
            SelectColorSet(worn);
    }

    /// <summary>Sets all three colours in one edit, unless the context is busy.</summary>
    internal void Write(SkinColorSetItemViewModel set)
    {
        if (context.IsEditable)
        {
            context.SetColorParameter(
                context.RequireGroupOfType(groupType),
                [new(MainKey, set.MainColor), new(ShadowKey, set.ShadowColor), new(HighlightKey, set.HighlightColor)]);
        }
    }
}
