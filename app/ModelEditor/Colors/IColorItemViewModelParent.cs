namespace Kelvo.Main.ModelEditor.ColorItem;

/// <summary>The owner of a list of swatches, which decides what choosing and changing them does.</summary>
public interface IColorItemViewModelParent
{
    /// <summary>While it is on, the custom swatches can be deleted.</summary>
    bool IsCustomColorEditMode { get; }

    ColorItemViewModel? SelectedColor { get; }

    /// <summary>Copies the selected colour into a new swatch, and opens the colour picker on that.</summary>
    void AddColor();

    /// <summary>The picker has changed the swatch's colour.</summary>
    void ChangeColor(ColorItemViewModel item);

    void SelectColor(ColorItemViewModel item);

    /// <summary>The character keeps its colour. A swatch that is no custom one is ignored.</summary>
    void DeleteColor(ColorItemViewModel item);

    /// <summary>Removes the swatch that the picker was opened on, and undoes a run of at least two writes.</summary>
    void CancelColor(ColorItemViewModel item, Action onSuccess, Action<Exception> onError);
}
