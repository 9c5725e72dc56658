using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor;

/// <summary>The edit session of one character model.</summary>
public sealed class ModelEditorModel(Context context, string name)
{
    public Context Context { get; } = context;

    /// <summary>What the user calls the model; it is the title of its VRM file.</summary>
    public string Name { get; set; } = name;
}
