namespace Kelvo.Main.ModelEditor.EyeColorSet;

/// <summary>An item of the list of eye colour sets.</summary>
public interface IEyeColorSetItemViewModel;

/// <summary>One pair of iris colours. Selecting it colours the character; changing its colours does not.</summary>
public sealed class EyeColorSetItemViewModel(EyeColorSetCollectionViewModel parent, EyeColorSetItemModel itemModel)
    : ViewModel(parent.Resources), IEyeColorSetItemViewModel
{
    private bool isSelected;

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

    /// <summary>Writing false does nothing: a set is deselected by selecting another.</summary>
    public bool IsSelected
    {
        get => isSelected;
        set
        {
            if (!value || isSelected)
                return;

            Set(ref isSelected, true);
            SetColorToCurrentModel();
            parent.SelectColorSet(this);
        }
    }

    public void UpdateSelected() => Set(ref isSelected, parent.SelectedColorSet == this, nameof(IsSelected));

    public void SetColorToCurrentModel() => parent.Write(this);

    /// <summary>Shows the item's colours anew, and if the set is selected, on the character too.</summary>
    public void UpdateColors()
    {
        Announce(nameof(LeftEyeColor), nameof(RightEyeColor), nameof(LeftEyeBorderColor), nameof(RightEyeBorderColor));
        if (isSelected)
            SetColorToCurrentModel();
    }

    internal bool Has(Color left, Color right) =>
        SwatchColors.ColorEquals(LeftEyeColor, left) && SwatchColors.ColorEquals(RightEyeColor, right);
}

/// <summary>The item at the head of the list of eye colour sets, which adds one.</summary>
public sealed class EyeColorSetAddItemViewModel(EyeColorSetCollectionViewModel parent)
    : ViewModel(parent.Resources), IEyeColorSetItemViewModel
{
    public void AddColorSet() => parent.AddColorSet();
}
