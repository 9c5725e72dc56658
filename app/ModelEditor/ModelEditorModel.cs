using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor;

/// <summary>The edit session of one character model: its editing context, and the stored model that it belongs to.</summary>
public sealed partial class ModelEditorModel(
    CharacterType type, string? characterId, string modelId, string? name, string? kelvoHubModelId, Context context,
    Stored.ModelSaveState saveState)
{
    public CharacterType Type { get; set; } = type;

    /// <summary>Null for a new character until the program has listed it.</summary>
    public string? CharacterId { get; set; } = characterId;

    public string ModelId { get; set; } = modelId;

    /// <summary>What the user calls the model, and the title of its VRM file; null until a new model is named.</summary>
    public string? Name { get; set; } = name;

    public Stored.ModelSaveState SaveState { get; set; } = saveState;

    /// <summary>True while an edit is open.</summary>
    public bool IsActive { get; set; }

    public Context Context { get; } = context;

    /// <summary>What discarding the open edit puts back, if that was confirmed and the disk has refused it; else null.</summary>
    internal FormerLook? FormerLook { get; set; }

    public bool CanUndo => Context.CanUndo;

    public bool CanRedo => Context.CanRedo;

    /// <summary>Also adds the committed document to <paramref name="kelvoFileDataToSave"/>; an open edit is left out.</summary>
    public Stored.Model ToPersistencyState(IDictionary<string, byte[]> kelvoFileDataToSave)
    {
        kelvoFileDataToSave.Add(ModelId, Context.Serialize());
        return Stored.Model.Create(ModelId, Name!, kelvoHubModelId, "", SaveState);
    }

    public void BeginEditing()
    {
        IsActive = true;
        Context.BeginEditing();
    }

    public void CommitEditions(ShaderLibrary shaderLibrary)
    {
        Context.CommitAndEndEditing();
        IsActive = false;
    }

    public void DiscardEditions()
    {
        Context.DiscardAndEndEditing(FormerLook?.Document ?? Context.CommittedModel);
        IsActive = false;
    }

    /// <summary>While the context is busy, nothing happens and neither callback runs.</summary>
    public void Undo(Action onSuccess, Action<Exception> onError)
    {
        if (!Context.IsModifyingEditingModel)
            Context.UndoAsync(onSuccess, onError);
    }

    /// <inheritdoc cref="Undo"/>
    public void Redo(Action onSuccess, Action<Exception> onError)
    {
        if (!Context.IsModifyingEditingModel)
            Context.RedoAsync(onSuccess, onError);
    }
}
