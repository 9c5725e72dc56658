/*
 * Keeps two rows of swatches, one preset and one custom, and the single highlight that moves over
 * both. A custom colour lives twice, as an item in the list given by the derived class and as a
 * view model here, and adding and removing change both before the row is announced as changed.
 * Derived classes decide what choosing a colour does to the character, and how a cancelled pick is
 * taken back. For that they count their writes, and this class tells them when to start from zero.
 */
namespace Kelvo.Main.ModelEditor.ColorItem;

/// <summary>
/// The preset and custom swatches that both the palette and the eye colours have. It keeps the custom ones in step with
/// the account's list, which is what gets stored.
/// </summary>
public abstract class SwatchListViewModel : ViewModel, IColorItemViewModelParent
{
    /// <summary>
    /// This is the caller's own list and not a copy, so inserting and removing here changes what
    /// the account's model will store.
    /// </summary>
    private readonly List<ColorItemModel> customItems;
    /// <summary>
    /// Entry i of customs shows entry i of customItems, so both must be changed together and at the
    /// same place.
    /// </summary>
    private readonly List<ColorItemViewModel> presets, customs;
    private readonly ColorAddItemViewModel addItem;

    protected SwatchListViewModel(
        ModelEditorViewModel modelEditor, List<ColorItemModel> presetItems, List<ColorItemModel> customItems)
        : base(modelEditor.Resources)
    {
        ModelEditor = modelEditor;
        this.customItems = customItems;
        // The cells get this object before the derived constructor's body has run, so fields that
        // it sets are still empty at this point.
        addItem = new ColorAddItemViewModel(Resources, this);
        presets = presetItems.ConvertAll(SwatchFor);
        customs = customItems.ConvertAll(SwatchFor);
    }

    public IEnumerable<IColorItemViewModel> PresetColorItems => presets;

    /// <summary>
    /// Built anew at each read with the add cell in front, so the view sees a change only when the
    /// property is announced.
    /// </summary>
    public IEnumerable<IColorItemViewModel> CustomColorItems => [addItem, .. customs];

    public ColorItemViewModel? SelectedColor { get; set => Set(ref field, value); }

    public bool IsCustomColorEditMode
    {
        get;
        set
        {
            Set(ref field, value);
            OnPropertyChanged(nameof(IsNotCustomColorEditMode));
            addItem.UpdateIsEditMode();
            customs.ForEach(swatch => swatch.UpdateIsEditMode());
        }
    }

    public bool IsNotCustomColorEditMode => !IsCustomColorEditMode;

    protected ModelEditorViewModel ModelEditor { get; }

    public void EnterCustomColorEditMode() => IsCustomColorEditMode = true;

    public void ExitCustomColorEditMode() => IsCustomColorEditMode = false;

    /// <summary>Moves the highlight to what is selected.</summary>
    public virtual void UpdateColorSelected()
    {
        presets.ForEach(swatch => swatch.UpdateSelected());
        customs.ForEach(swatch => swatch.UpdateSelected());
    }

    public void AddColor()
    {
        // The new swatch is a copy of the selected colour, or of the first preset, so the presets
        // must not be empty.
        ModelEditor.ColorItem = AddAndHighlight((SelectedColor ?? presets[0]).Color);
        ResetSetCount();
        ModelEditor.MoveToColorPicker();
    }

    public void SelectColor(ColorItemViewModel item)
    {
        Highlight(item);
        ChangeColor(item);
        // Reset last, so that the write made by choosing the swatch is not counted as one of the
        // picker's.
        ResetSetCount();
    }

    public abstract void ChangeColor(ColorItemViewModel item);

    public void DeleteColor(ColorItemViewModel item) => Remove(item);

    public void CancelColor(ColorItemViewModel item, Action onSuccess, Action<Exception> onError)
    {
        // The swatch goes first, and only then are its writes undone. A preset, or a swatch
        // already gone, ends in onError and undoes nothing.
        if (Remove(item))
            UndoPicking(onSuccess, onError);
        else
            onError(new IndexOutOfRangeException("Index out of range for colorSet: {}"));
    }

    /// <summary>Starts to count the writes to the character anew.</summary>
    protected abstract void ResetSetCount();

    /// <summary>Takes back what the picker has written, after its swatch has gone.</summary>
    protected abstract void UndoPicking(Action onSuccess, Action<Exception> onError);

    protected virtual void OnCustomColorsChanged() => OnPropertyChanged(nameof(CustomColorItems));

    /// <summary>Custom swatches come before preset ones.</summary>
    protected ColorItemViewModel? FindSwatch(Color color) =>
        customs.Concat(presets).FirstOrDefault(swatch => SwatchColors.ColorEquals(swatch.Color, color));

    protected void Highlight(ColorItemViewModel swatch)
    {
        SelectedColor = swatch;
        UpdateColorSelected();
    }

    protected ColorItemViewModel AddAndHighlight(Color color)
    {
        var item = new ColorItemModel(color);
        var swatch = SelectedColor = SwatchFor(item);
        customItems.Insert(0, item);
        customs.Insert(0, swatch);
        OnCustomColorsChanged();
        // Comes after the inserts, so that the walk over customs reaches the new swatch too.
        UpdateColorSelected();
        return swatch;
    }

    private ColorItemViewModel SwatchFor(ColorItemModel item) => new(Resources, this, item);

    /// <summary>
    /// Returns false for a swatch that is not custom, and then leaves both lists alone and
    /// announces nothing.
    /// </summary>
    private bool Remove(ColorItemViewModel swatch)
    {
        if (!customs.Remove(swatch))
            return false;

        customItems.Remove(swatch.ItemModel);
        OnCustomColorsChanged();
        return true;
    }
}
