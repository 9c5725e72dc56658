using KelvoCore.AssetStorage;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor;

/// <summary>The edit session of one character model.</summary>
public sealed class ModelEditorModel(Context context, string name)
{
    public Context Context { get; } = context;

    /// <summary>What the user calls the model; it is the title of its VRM file.</summary>
    public string Name { get; set; } = name;

    public string ModelId { get; } = $"{Guid.NewGuid():N}";

    public Stored.ModelSaveState SaveState { get; set; }

    public bool IsActive { get; private set; }

    public static void CreateExisting(
        IBundleAssetStorage assetStorage, StateStore persistency, CharacterType type, string characterId, Stored.Model modelState,
        Action<ModelEditorModel> onSuccess, Action<Exception> onError) => throw new NotImplementedException();

    public void CommitEditions(ShaderLibrary shaderLibrary) => throw new NotImplementedException();
}
