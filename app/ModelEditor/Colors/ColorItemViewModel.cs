namespace Kelvo.Main.ModelEditor.ColorItem;

/// <summary>An item of a list of swatches.</summary>
public interface IColorItemViewModel;

/// <summary>One swatch, preset or custom.</summary>
public sealed class ColorItemViewModel(Resources resources, IColorItemViewModelParent parent, ColorItemModel itemModel)
    : ViewModel(resources), IColorItemViewModel
{
    /// <summary>Every write reaches the character, also that of an unchanged colour.</summary>
    public Color Color
    {
        get => itemModel.color;
        set
        {
            Set(ref itemModel.color, value);
            OnPropertyChanged(nameof(BorderColor));
            parent.ChangeColor(this);
        }
    }

    public Color BorderColor => SwatchColors.RimOf(Color);

    public bool IsSelected { get; private set => Set(ref field, value); }

    public bool IsEditMode => parent.IsCustomColorEditMode;

    internal ColorItemModel ItemModel => itemModel;

    public void UpdateSelected() => IsSelected = parent.SelectedColor == this;

    public void UpdateIsEditMode() => OnPropertyChanged(nameof(IsEditMode));

    public void Select() => parent.SelectColor(this);

    public void Delete() => parent.DeleteColor(this);

    public void CancelColor(Action onSuccess, Action<Exception> onError) => parent.CancelColor(this, onSuccess, onError);
}

/// <summary>The item at the head of a list of swatches, which adds one.</summary>
public sealed class ColorAddItemViewModel(Resources resources, IColorItemViewModelParent parent)
    : ViewModel(resources), IColorItemViewModel
{
    public bool IsEditMode => parent.IsCustomColorEditMode;

    public void UpdateIsEditMode() => OnPropertyChanged(nameof(IsEditMode));

    public void AddColor() => parent.AddColor();
}
