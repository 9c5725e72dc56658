/*
 * Gathers the effects of a preset load while the model keeps its own maps. PutOn, Remove and
 * Normalize edit the copied maps and collect what was taken off; SetColor and SetWeight write
 * straight into the presets and record former values. The change ends either with Commit, which
 * hands the maps to the model and returns the undo, or with Abandon, which writes the recorded
 * values back.
 */
using KelvoCore.Common.TransferableTypes;
using EngineColor = Kelvo.Engine.Color;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>A change of a document's presets in the making: it works on copies of the two maps until it is committed.</summary>
internal sealed class PresetChange(Model model)
{
    private readonly List<OverwrittenValue> overwritten = [];

    public OrderedDictionary<string, Transferable> Transferables { get; } = new(model.Transferables);
    public OrderedDictionary<string, TransferableGroup> Groups { get; } = new(model.TransferableGroups);

    public bool NeedsUpdateAvatar { get; private set; }
    public List<string> AddedIds { get; } = [];
    public List<Transferable> RemovedTransferables { get; } = [];
    public List<TransferableGroup> RemovedGroups { get; } = [];

    public void PutOn(Transferable transferable)
    {
        AddedIds.Add(transferable.Header.Id);
        Model.ReplaceTransferable(Transferables, transferable, out var needsUpdateAvatar, out var replaced);
        // One step that needs the avatar updated is enough for the whole change, so the flag is
        // never lowered.
        NeedsUpdateAvatar |= needsUpdateAvatar;
        RemovedTransferables.AddRange(replaced);
    }

    public void Remove(string transferableId)
    {
        Model.RemoveTransferable(model.Header, Transferables, transferableId, out var needsUpdateAvatar, out var removed);
        NeedsUpdateAvatar |= needsUpdateAvatar;
        RemovedTransferables.Add(removed);
    }

    public void Normalize()
    {
        // May run several times in one change; the groups that each pass drops are appended.
        Model.NormalizeTransferableGroups(Transferables, Groups, out var dropped);
        RemovedGroups.AddRange(dropped);
    }

    public void SetColor(Transferable owner, Color element, EngineColor value)
    {
        // A preset that the change itself brought in needs no record, since it disappears with the
        // change. The record has to be made before the write below, which destroys the old value.
        if (IsTheDocuments(owner))
            overwritten.Add(new OverwrittenColor(owner.Header.Id, element.Id, element.Value));

        element.Value = value;
    }

    public void SetWeight(Transferable owner, string key, float value)
    {
        var weights = owner.Collection.Global.BoneTransformParameters;
        if (IsTheDocuments(owner))
            overwritten.Add(new OverwrittenWeight(owner.Header.Id, key, weights.TryGetValue(key, out var old) ? old : null));

        weights[key] = value;
    }

    public PresetUndo Commit()
    {
        // Has to be built before the assignments: it compares the model's maps with the new ones,
        // and afterwards they would be the same, so nothing that was taken off would be
        // remembered.
        var undo = new PresetUndo(model, Transferables, Groups, overwritten);
        model.Transferables = Transferables;
        model.TransferableGroups = Groups;
        return undo;
    }

    /// <summary>The maps are copies, but the presets in them are the document's own: their values are put back.</summary>
    public void Abandon() => OverwrittenValue.WriteBack(overwritten, model.Transferables);

    /// <summary>
    /// Looks in the model's map and not in the copy, so a preset that this change has taken off
    /// still counts. The id alone would not do, because a freshly loaded preset can have the id of
    /// a worn one.
    /// </summary>
    private bool IsTheDocuments(Transferable transferable) =>
        model.Transferables.GetValueOrDefault(transferable.Header.Id) == transferable;
}
