namespace Kelvo.Main.ModelEditor.Category;

/// <summary>A node of one of the editor's category trees.</summary>
public class CategoryModel
{
    public string name = "";

    /// <summary>Empty for a root.</summary>
    public string transferableGroupType = "";

    public CategoryModel[] children = [];

    /// <summary>Null leaves the camera where it is when the node is selected.</summary>
    public CameraSetupDelegate? cameraSetupDelegate;
}

/// <summary>A category that offers the presets of one group type.</summary>
public sealed class PresetCategoryModel : CategoryModel
{
    public PresetModel[] presets = [];

    /// <summary>What the clear option takes off.</summary>
    public string[] transferableTypes = [];

    /// <summary>Whether there is a clear option.</summary>
    public bool isRemovable;

    /// <summary>What is taken off when one of the presets is put on.</summary>
    public string[] conflictingTransferableTypes = [];

    public Fallback[] fallbacks = [];
    public bool preserveBoneTransformParameter;
    public bool preserveColor;

    /// <summary>The group that is put on if a preset leaves its group type bare.</summary>
    public readonly record struct Fallback(string transferableGroupType, string transferableGroupId);
}

/// <summary>A category that offers sliders.</summary>
public sealed class ParameterCategoryModel : CategoryModel
{
    public ParameterModel[] parameters = [];
}

/// <summary>The four trees of one character type.</summary>
public sealed class PresetCategoryModelCollection
{
    public required CategoryModel faceRootCategories;
    public required CategoryModel hairRootCategories;
    public required CategoryModel clothingRootCategories;
    public required CategoryModel bodyRootCategories;
}
