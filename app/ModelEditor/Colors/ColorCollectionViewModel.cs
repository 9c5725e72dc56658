using Kelvo.Main.ModelEditor.ColorItem;

namespace Kelvo.Main.ModelEditor.ColorCollection;

/// <summary>
/// The palette, which colours whatever is its target. Its highlight follows the character, and a colour of the character
/// that no swatch has becomes a custom swatch.
/// </summary>
public sealed class ColorCollectionViewModel(ModelEditorViewModel modelEditor, ColorCollectionModel model)
    : SwatchListViewModel(modelEditor, model.presetColorItems, model.customColorItems)
{
    private IColorSettingTarget? target;

    /// <summary>A part of the character that has one colour. It counts the writes that have reached it.</summary>
    public interface IColorSettingTarget
    {
        /// <summary>Dropped, and not counted, while the context is busy.</summary>
        void SetColor(Color color);

        Color GetColor();

        /// <summary>Undoes a run of at least two writes; otherwise neither callback runs.</summary>
        void CancelColor(Action onSuccess, Action<Exception> onError);

        void ResetSetCount();
    }

    public IEnumerable<IColorItemViewModel> ColorItems => [.. CustomColorItems, .. PresetColorItems];

    public void SetTarget(IColorSettingTarget target)
    {
        this.target = target;
        UpdateColorSelectionWithModel();
    }

    public void UpdateColorSelectionWithModel()
    {
        if (target?.GetColor() is not { } worn
            || (SelectedColor is { } selected && SwatchColors.ColorEquals(selected.Color, worn)))
            return;

        if (FindSwatch(worn) is { } swatch)
            Highlight(swatch);
        else
            AddAndHighlight(worn);
    }

    public override void ChangeColor(ColorItemViewModel item) => ApplySelectedColorSetToModel();

    public void ApplySelectedColorSetToModel()
    {
        if (SelectedColor is { } swatch)
            target?.SetColor(swatch.Color);
    }

    protected override void ResetSetCount() => target?.ResetSetCount();

    /// <summary>Success is reported at once, and once more by an undo, if there is one.</summary>
    protected override void UndoPicking(Action onSuccess, Action<Exception> onError)
    {
        SelectedColor = null;
        target?.CancelColor(onSuccess, onError);

        // Without an undo, no event would bring the highlight back from the swatch that has gone.
        if (!ModelEditor.Context.IsModifyingEditingModel)
            UpdateColorSelectionWithModel();

        onSuccess();
    }

    protected override void OnCustomColorsChanged()
    {
        OnPropertyChanged(nameof(ColorItems));
        base.OnCustomColorsChanged();
    }
}
