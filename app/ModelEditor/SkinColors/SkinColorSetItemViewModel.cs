namespace Kelvo.Main.ModelEditor.SkinColorSet;

/// <summary>One skin. Selecting it colours the character.</summary>
public sealed class SkinColorSetItemViewModel(SkinColorSetCollectionViewModel parent, SkinColorSetItemModel itemModel)
    : ViewModel(parent.Resources)
{
    private bool isSelected;

    public Color MainColor { get => itemModel.mainColor; set => Set(ref itemModel.mainColor, value); }

    public Color ShadowColor { get => itemModel.shadowColor; set => Set(ref itemModel.shadowColor, value); }

    public Color HighlightColor { get => itemModel.highlightColor; set => Set(ref itemModel.highlightColor, value); }

    public Color MainColorBorderColor => SwatchColors.RimOf(MainColor);

    /// <summary>Writing false does nothing: a skin is deselected by selecting another.</summary>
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
}
