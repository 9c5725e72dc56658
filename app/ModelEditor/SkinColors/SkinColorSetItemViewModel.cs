/*
 * Presents one skin's colours to its cell and leaves both halves of a selection to the parent
 * list: SelectInList moves the highlight there, and SetColorToCurrentModel has the list write all
 * three colours to the character.
 */
namespace Kelvo.Main.ModelEditor.SkinColorSet;

/// <summary>One skin. Selecting it colours the character.</summary>
public sealed class SkinColorSetItemViewModel(SkinColorSetCollectionViewModel parent, SkinColorSetItemModel itemModel)
    : ColorSetItemViewModel(parent.Resources)
{
    /// <summary>
    /// The setter changes the item model's own field, so no second copy can drift from it.
    /// </summary>
    public Color MainColor { get => itemModel.mainColor; set => Set(ref itemModel.mainColor, value); }

    public Color ShadowColor { get => itemModel.shadowColor; set => Set(ref itemModel.shadowColor, value); }

    public Color HighlightColor { get => itemModel.highlightColor; set => Set(ref itemModel.highlightColor, value); }

    public Color MainColorBorderColor => SwatchColors.RimOf(MainColor);

    protected override bool IsSelectedInList => parent.SelectedColorSet == this;

    public override void SetColorToCurrentModel() => parent.Write(this);

    protected override void SelectInList() => parent.SelectColorSet(this);
}
