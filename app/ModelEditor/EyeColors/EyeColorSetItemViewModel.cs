namespace Kelvo.Main.ModelEditor.EyeColorSet;

/// <summary>An item of the list of eye colour sets.</summary>
public interface IEyeColorSetItemViewModel;

/// <summary>One pair of iris colours. Selecting it colours the character; changing its colours does not.</summary>
public sealed class EyeColorSetItemViewModel(EyeColorSetCollectionViewModel parent, EyeColorSetItemModel itemModel)
    : ColorSetItemViewModel(parent.Resources), IEyeColorSetItemViewModel
{
    public Color LeftEyeColor
    {
        get => itemModel.leftEyeColor;
        set
        {
            Set(ref itemModel.leftEyeColor, value);
            OnPropertyChanged(nameof(LeftEyeBorderColor));
        }
    }

    public Color RightEyeColor
    {
        get => itemModel.rightEyeColor;
        set
        {
            Set(ref itemModel.rightEyeColor, value);
            OnPropertyChanged(nameof(RightEyeBorderColor));
        }
    }

    public Color LeftEyeBorderColor => SwatchColors.RimOf(LeftEyeColor);

    public Color RightEyeBorderColor => SwatchColors.RimOf(RightEyeColor);

    protected override bool IsSelectedInList => parent.SelectedColorSet == this;

    public override void SetColorToCurrentModel() => parent.Write(this);

    /// <summary>Shows the item's colours anew, and if the set is selected, on the character too.</summary>
    public void UpdateColors()
    {
        Announce(nameof(LeftEyeColor), nameof(RightEyeColor), nameof(LeftEyeBorderColor), nameof(RightEyeBorderColor));
        if (IsSelected)
            SetColorToCurrentModel();
    }

    internal bool Has(Color left, Color right) =>
        SwatchColors.ColorEquals(LeftEyeColor, left) && SwatchColors.ColorEquals(RightEyeColor, right);

    protected override void SelectInList() => parent.SelectColorSet(this);
}

/// <summary>The item at the head of the list of eye colour sets, which adds one.</summary>
public sealed class EyeColorSetAddItemViewModel(EyeColorSetCollectionViewModel parent)
    : ViewModel(parent.Resources), IEyeColorSetItemViewModel
{
    public void AddColorSet() => parent.AddColorSet();
}
