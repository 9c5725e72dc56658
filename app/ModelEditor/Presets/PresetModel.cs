namespace Kelvo.Main.ModelEditor.Category;

/// <summary>One preset that the editor offers.</summary>
public sealed class PresetModel
{
    public Thumbnail? preview;

    /// <summary>Its id in the asset catalogue.</summary>
    public string transferableGroupId = "";

    public bool isNewItem;

    /// <summary>Its id in the back-end's catalogue.</summary>
    public string itemId = "";

    public string resourceName = "";
}
