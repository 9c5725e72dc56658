using Kelvo.Main.ModelEditor.ColorItem;
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.EyeColorSet;

/// <summary>
/// The pairs of iris colours, and the single colours with which the selected pair is edited. The selection follows the
/// character, and a pair of the character that no set has becomes a custom set.
/// </summary>
public sealed partial class EyeColorSetCollectionViewModel : SwatchListViewModel
{
    private const string LeftKey = "Level2Iris_LeftOverlayColor", RightKey = "Level2Iris_RightOverlayColor";

    private readonly EyeColorSetCollectionModel model;
    private readonly string groupType;
    private readonly EyeColorSetAddItemViewModel addSetItem;
    private readonly List<EyeColorSetItemViewModel> presetSets, customSets;
    private int setCount;

    public EyeColorSetCollectionViewModel(
        ModelEditorViewModel modelEditor, EyeColorSetCollectionModel model, string targetTransferableGroupType)
        : base(modelEditor, model.presetColorItems, model.customColorItems)
    {
        this.model = model;
        groupType = targetTransferableGroupType;
        addSetItem = new EyeColorSetAddItemViewModel(this);
        presetSets = model.presetColorSetItems.ConvertAll(item => new EyeColorSetItemViewModel(this, item));
        customSets = model.customColorSetItems.ConvertAll(item => new EyeColorSetItemViewModel(this, item));
        UpdateColorSetSelectionWithModel();
    }

    public IEnumerable<IEyeColorSetItemViewModel> ColorSetItems => [addSetItem, .. customSets, .. presetSets];

    public EyeColorSetItemViewModel? SelectedColorSet { get; set => Set(ref field, value); }

    private Context Context => ModelEditor.Context;

    /// <summary>Only highlights the set; it is its <c>IsSelected</c> that colours the character.</summary>
    public void SelectColorSet(EyeColorSetItemViewModel selectedItem)
    {
        SelectedColorSet = selectedItem;
        UpdateColorSelected();
    }

    public override void UpdateColorSelected()
    {
        base.UpdateColorSelected();
        presetSets.ForEach(set => set.UpdateSelected());
        customSets.ForEach(set => set.UpdateSelected());
    }

    public void UpdateColorSetSelectionWithModel()
    {
        var id = Context.RequireGroupOfType(groupType);
        var left = Context.GetColorParameter(id, LeftKey);
        var right = Context.GetColorParameter(id, RightKey);
        if (SelectedColorSet?.Has(left, right) != true)
            SelectColorSet(customSets.Concat(presetSets).FirstOrDefault(set => set.Has(left, right)) ?? AddSet(left, right));
    }

    /// <summary>Copies the selected set, and opens the screen that edits the copy.</summary>
    public void AddColorSet()
    {
        var original = SelectedColorSet ?? presetSets[0];
        SelectColorSet(AddSet(original.LeftEyeColor, original.RightEyeColor));
        ModelEditor.MoveToEyeColorSetCollectionConfiguration();
    }

    public override void ChangeColor(ColorItemViewModel item)
    {
        ApplyColorModelToUI(item);
        ApplyColorToModel();
    }

    /// <summary>Gives the swatch's colour to the eye or eyes of the selected set that are being edited.</summary>
    public void ApplyColorModelToUI(ColorItemViewModel item)
    {
        if (mode != EditMode.Right)
            SelectedColorSet?.LeftEyeColor = item.Color;
        if (mode != EditMode.Left)
            SelectedColorSet?.RightEyeColor = item.Color;
    }

    public void ApplyColorToModel()
    {
        if (SelectedColorSet is { } set && Write(set))
            setCount++;
    }

    public void UpdateColor() => ApplyColorToModel();

    /// <summary>Colours both irises in one edit, unless the context is busy; tells whether it did.</summary>
    internal bool Write(EyeColorSetItemViewModel set)
    {
        if (!Context.IsEditable)
            return false;

        Context.SetColorParameter(
            Context.RequireGroupOfType(groupType), [new(LeftKey, set.LeftEyeColor), new(RightKey, set.RightEyeColor)]);
        return true;
    }

    protected override void ResetSetCount() => setCount = 0;

    protected override void UndoPicking(Action onSuccess, Action<Exception> onError)
    {
        if (setCount > 1 && ModelEditor.CanUndo && Context.IsEditable)
            ModelEditor.Undo(onSuccess, onError);
        else
            onSuccess();
    }

    private EyeColorSetItemViewModel AddSet(Color left, Color right)
    {
        var item = new EyeColorSetItemModel(left, right);
        var set = new EyeColorSetItemViewModel(this, item);
        model.customColorSetItems.Insert(0, item);
        customSets.Insert(0, set);
        OnPropertyChanged(nameof(ColorSetItems));
        return set;
    }
}
