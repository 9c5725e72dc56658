using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.Category;

/// <summary>An item of the category bar.</summary>
public interface ICategoryItemViewModel
{
    /// <param name="activeTransferableGroups">The groups that the character wears, by id.</param>
    void UpdateIsSelected(IReadOnlyDictionary<string, TransferableGroupInfo> activeTransferableGroups);
}

/// <summary>Heads the category bar with the name of the category whose children it lists.</summary>
public sealed class CategoryHeaderItemViewModel(Resources resources, string name) : ViewModel(resources), ICategoryItemViewModel
{
    public string Name { get; } = name;

    public void UpdateIsSelected(IReadOnlyDictionary<string, TransferableGroupInfo> activeTransferableGroups)
    {
    }
}

/// <summary>A node of a category tree, with all that is below it.</summary>
public class CategoryViewModel : ViewModel, ICategoryItemViewModel
{
    private readonly CategoryModel categoryModel;
    private readonly CategoryViewModel[] children;

    public CategoryViewModel(ModelEditorViewModel modelEditor, CategoryViewModel? parent, CategoryModel categoryModel)
        : base(modelEditor.Resources)
    {
        ArgumentNullException.ThrowIfNull(categoryModel);
        this.categoryModel = categoryModel;
        ModelEditor = modelEditor;
        Parent = parent;
        children = Array.ConvertAll(categoryModel.children, child => child switch
        {
            PresetCategoryModel presets => new PresetCategoryViewModel(modelEditor, this, presets),
            ParameterCategoryModel sliders => new ParameterCategoryViewModel(modelEditor, this, sliders),
            not null => new CategoryViewModel(modelEditor, this, child),
            null => throw new InvalidCastException("CategoryModel of unknown type: "),
        });
    }

    public CategoryViewModel? Parent { get; }

    public IReadOnlyList<CategoryViewModel> Children => children;

    public virtual bool IsVisible { get; set; } = true;

    public string Name => categoryModel.name;

    public string TransferableGroupType => categoryModel.transferableGroupType;

    public CameraSetupDelegate? CameraSetupDelegate => categoryModel.cameraSetupDelegate;

    /// <summary>Writing false deselects nothing.</summary>
    public bool IsSelectedCategory
    {
        get => ModelEditor.SelectedCategory == this;
        set
        {
            if (value)
                ModelEditor.SelectedCategory = this;

            AnnounceColors();
        }
    }

    public Color BackgroundColor => IsSelectedCategory ? Gray10 : GrayWhite;

    public Color TextColor => IsSelectedCategory ? Gray60 : Gray40;

    internal CategoryViewModel? FirstChild => children.FirstOrDefault();

    protected ModelEditorViewModel ModelEditor { get; }

    public void UpdateIsSelectedCategory()
    {
        OnPropertyChanged(nameof(IsSelectedCategory));
        AnnounceColors();
        foreach (var child in children)
            child.UpdateIsSelectedCategory();
    }

    public virtual void UpdateIsSelected(IReadOnlyDictionary<string, TransferableGroupInfo> activeTransferableGroups)
    {
        foreach (var child in children)
            child.UpdateIsSelected(activeTransferableGroups);
    }

    /// <summary>Has all sliders of the subtree read the document again.</summary>
    public virtual void UpdateParameters()
    {
        foreach (var child in children)
            child.UpdateParameters();
    }

    /// <summary>A root is never selected: its first child stands in for it.</summary>
    public void ReturnToParent()
    {
        var parent = Parent ?? throw new InvalidOperationException("Return to parent called in root category");
        (parent.Parent is null ? parent.children[0] : parent).IsSelectedCategory = true;
    }

    public CategoryViewModel? FindTransferableGroupType(string targetType) => TransferableGroupType == targetType
        ? this
        : children.Select(child => child.FindTransferableGroupType(targetType)).FirstOrDefault(found => found is not null);

    /// <summary>Takes hold of what the category needs while it is shown.</summary>
    public virtual void PrepareResources()
    {
    }

    /// <summary>Lets go of what <see cref="PrepareResources"/> took; calling it again does no harm.</summary>
    public virtual void DiscardResources()
    {
    }

    private void AnnounceColors()
    {
        OnPropertyChanged(nameof(BackgroundColor));
        OnPropertyChanged(nameof(TextColor));
    }
}
