namespace Kelvo.Main.ModelEditor;

/// <summary>Colours that go together, as one item of a list. Selecting it colours the character.</summary>
public abstract class ColorSetItemViewModel(Resources resources) : ViewModel(resources)
{
    private bool isSelected;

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
            SelectInList();
        }
    }

    protected abstract bool IsSelectedInList { get; }

    public void UpdateSelected() => Set(ref isSelected, IsSelectedInList, nameof(IsSelected));

    public abstract void SetColorToCurrentModel();

    protected abstract void SelectInList();
}
