using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>
/// Keeps the worn presets and groups consistent. Each change is made on copies of the maps, so a failure changes nothing.
/// </summary>
public sealed partial class Model
{
    public string? GetTransferableIdOfType(string type) => GetTransferableIdOfType(Transferables, type);

    public string? GetTransferableGroupIdOfType(string type) => GetTransferableGroupIdOfType(TransferableGroups, type);

    public string GetTypeOfTransferableGroup(string transferableGroupId) => TransferableGroups[transferableGroupId].TypeId;

    public string GetEditTypeOfTransferableGroup(string transferableGroupId) =>
        TransferableGroups[transferableGroupId].EditTypeId;

    public OrderedDictionary<string, TransferableGroupInfo> GetActiveTransferableGroups() =>
        TransferableGroups.MapValues(TransferableGroupInfo.CreateWithTransferableGroup);

    /// <summary>The groups that bring no sub-group.</summary>
    public OrderedDictionary<string, TransferableGroupInfo> GetActiveLeafTransferableGroups() => new(
        TransferableGroups.Values
            .Where(group => group.Entries.All(entry => entry.Type != TransferableGroupEntryType.TransferableGroup))
            .Select(group => KeyValuePair.Create(group.Header.Id, TransferableGroupInfo.CreateWithTransferableGroup(group))));

    /// <summary>Takes presets off and drops the groups that needed them.</summary>
    /// <returns>What <see cref="Undo"/> needs to take this back.</returns>
    public PresetUndo RemoveTransferables(
        RestorationInfo restorationInfo, IEnumerable<string> transferableIds, out bool needsUpdateAvatar,
        out List<Transferable> removedTransferables, out List<TransferableGroup> removedTransferableGroup)
    {
        var change = new PresetChange(this);
        foreach (var id in transferableIds)
            change.Remove(id);

        change.Normalize();
        needsUpdateAvatar = change.NeedsUpdateAvatar;
        removedTransferables = change.RemovedTransferables;
        removedTransferableGroup = change.RemovedGroups;
        return change.Commit();
    }

    /// <summary>
    /// Gives back the presets and groups as they were before a load or a removal, in their order and with their colours.
    /// </summary>
    /// <remarks>
    /// Every later edit must have been undone first. A record may be used again after a redo, on any copy of the
    /// document.
    /// </remarks>
    public void Undo(PresetUndo change) =>
        (Transferables, TransferableGroups) = change.Rebuild(Transferables, TransferableGroups);

    /// <summary>Takes presets off without looking at the groups.</summary>
    public void UnsafeManuallyRemoveTransferables(IEnumerable<string> transferableIds)
    {
        var worn = new OrderedDictionary<string, Transferable>(Transferables);
        foreach (var id in transferableIds)
            RemoveTransferable(Header, worn, id, out _, out _);

        Transferables = worn;
    }

    /// <summary>Puts presets on without looking at the groups.</summary>
    public void UnsafeManuallyReplaceTransferables(IEnumerable<Transferable> transferables)
    {
        var worn = new OrderedDictionary<string, Transferable>(Transferables);
        foreach (var transferable in transferables)
            ReplaceTransferable(worn, transferable, out _, out _);

        Transferables = worn;
    }

    /// <summary>Stores groups without loading or checking their entries.</summary>
    public void UnsafeManuallyAddTransferableGroups(IEnumerable<TransferableGroup> transferableGroups)
    {
        var worn = new OrderedDictionary<string, TransferableGroup>(TransferableGroups);
        foreach (var group in transferableGroups)
            worn[group.Header.Id] = group;

        TransferableGroups = worn;
    }

    public void UnsafeManuallyNormalizeTransferableGroup()
    {
        var change = new PresetChange(this);
        change.Normalize();
        change.Commit();
    }
}
