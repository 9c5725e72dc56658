using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.Category;

/// <summary>An item of the preset bar.</summary>
public interface IOptionViewModel
{
    /// <param name="activeTransferableGroups">The groups that the character wears, by id.</param>
    void UpdateIsSelected(IReadOnlyDictionary<string, TransferableGroupInfo> activeTransferableGroups);
}

/// <summary>An item of the preset bar that acts on its whole category, and is never ticked.</summary>
public abstract class CategoryOptionViewModel(PresetCategoryViewModel category) : ViewModel(category.Resources), IOptionViewModel
{
    public string? TransferableGroupId => null;

    protected PresetCategoryViewModel Category { get; } = category;

    public void UpdateIsSelected(IReadOnlyDictionary<string, TransferableGroupInfo> activeTransferableGroups)
    {
    }
}

/// <summary>Takes off what the character wears of a category.</summary>
public sealed class ClearOptionViewModel(PresetCategoryViewModel category) : CategoryOptionViewModel(category)
{
    public void ClearTransferableGroup() => Category.ClearTransferableGroup();
}

/// <summary>Opens the sliders of what the character wears of a category.</summary>
public sealed class ConfigurationOptionViewModel(PresetCategoryViewModel category) : CategoryOptionViewModel(category)
{
    public void ConfigureTransferableGroup() => Category.ConfigureTransferableGroup();
}
