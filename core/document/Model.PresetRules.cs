using System.Runtime.CompilerServices;
using KelvoCore.Common.TransferableTypes;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The rules for worn presets and groups, over any pair of maps.</summary>
public sealed partial class Model
{
    public static string? GetTransferableIdOfType(IReadOnlyDictionary<string, Transferable> transferables, string type) =>
        transferables.Values.FirstOrDefault(worn => worn.TypeId == type)?.Header.Id;

    public static string? GetTransferableIdOfResourceName(
        IReadOnlyDictionary<string, Transferable> transferables, string resourceName) =>
        transferables.Values.FirstOrDefault(worn => worn.Header.ResourceName == resourceName)?.Header.Id;

    public static string? GetTransferableGroupIdOfType(
        IReadOnlyDictionary<string, TransferableGroup> transferableGroups, string type) =>
        transferableGroups.Values.FirstOrDefault(worn => worn.TypeId == type)?.Header.Id;

    /// <summary>
    /// Puts a preset in the place of the one of its type, so that precedence does not depend on the order of taps.
    /// </summary>
    /// <param name="needsUpdateAvatar">Whether the new preset moves or adds bones; the replaced ones do not count.</param>
    public static void ReplaceTransferable(
        OrderedDictionary<string, Transferable> transferables, Transferable newTransferable,
        out bool needsUpdateAvatar, out List<Transferable> removedTransferables)
    {
        var replaced = transferables.Where(worn => worn.Value.TypeId == newTransferable.TypeId).ToList();
        var place = replaced is [var first, ..] ? transferables.IndexOf(first.Key) : transferables.Count;
        foreach (var (id, _) in replaced)
            transferables.Remove(id);

        transferables.Insert(place, newTransferable.Header.Id, newTransferable);
        removedTransferables = replaced.ConvertAll(worn => worn.Value);
        needsUpdateAvatar = MovesBones(newTransferable) || AddsBones(newTransferable);
    }

    /// <param name="header">Names the document in the error for an unknown id.</param>
    /// <param name="needsUpdateAvatar">Whether the preset moved bones; bones that it added do not count.</param>
    public static void RemoveTransferable(
        SpecificHeader header, OrderedDictionary<string, Transferable> transferables, string transferableId,
        out bool needsUpdateAvatar, out Transferable removedTransferable)
    {
        try
        {
            removedTransferable = transferables[transferableId];
        }
        catch (KeyNotFoundException exception)
        {
            throw new Exception($"Key ${transferableId} not found in ${header.ResourceName}(${header.Id})", exception);
        }

        transferables.Remove(transferableId);
        needsUpdateAvatar = MovesBones(removedTransferable);
    }

    /// <summary>
    /// Whether each group's entries are still satisfied, in the order of settling: a sub-group before its group.
    /// </summary>
    public static OrderedDictionary<string, bool> CheckTransferableGroupsValid(
        IReadOnlyDictionary<string, Transferable> transferables,
        IReadOnlyDictionary<string, TransferableGroup> transferableGroups)
    {
        var settled = new OrderedDictionary<string, bool>();
        var met = new HashSet<string>();
        foreach (var id in transferableGroups.Keys)
            IsValid(id);

        return settled;

        bool IsValid(string id)
        {
            // A group that is met again before it is settled includes itself, and is invalid.
            if (!met.Add(id))
                return settled.GetValueOrDefault(id);

            // A file can chain any number of groups, and an overflowing stack cannot be caught.
            RuntimeHelpers.EnsureSufficientExecutionStack();
            var isValid = transferableGroups.TryGetValue(id, out var group) && group.Entries.All(IsSatisfied);
            settled.Add(id, isValid);
            return isValid;
        }

        bool IsSatisfied(TransferableGroupEntry entry) => entry.Type switch
        {
            TransferableGroupEntryType.TransferableGroup => IsValid(entry.TransferableGroupId),
            TransferableGroupEntryType.Transferable => transferables.ContainsKey(entry.TransferableId),
            TransferableGroupEntryType.Clear => GetTransferableIdOfType(transferables, entry.ClearingTransferableType) is null,
            TransferableGroupEntryType.ClearByResourceName =>
                GetTransferableIdOfResourceName(transferables, entry.ClearingTransferableResourceName) is null,
            TransferableGroupEntryType.RecommendedTransferableGroup => true,
            _ => throw new InvalidOperationException(),
        };
    }

    /// <summary>Drops the groups that are no longer valid.</summary>
    public static void NormalizeTransferableGroups(
        IReadOnlyDictionary<string, Transferable> transferables, OrderedDictionary<string, TransferableGroup> transferableGroups,
        out List<TransferableGroup> removedTransferableGroups)
    {
        removedTransferableGroups = [];
        var validity = CheckTransferableGroupsValid(transferables, transferableGroups);
        foreach (var (id, isValid) in validity)
        {
            if (!isValid && transferableGroups.TryGetValue(id, out var group))
                removedTransferableGroups.Add(group);
        }

        // Each removal from an ordered dictionary moves all that follows, so it is filled anew.
        var kept = transferableGroups.Where(entry => validity[entry.Key]).ToArray();
        transferableGroups.Clear();
        foreach (var (id, group) in kept)
            transferableGroups.Add(id, group);
    }

    private static bool MovesBones(Transferable transferable) => transferable.Collection.Global.BoneTransformParameters.Count > 0;

    private static bool AddsBones(Transferable transferable) => transferable.Collection.Base.PartGroups.Values.Any(
        group => group.PartGroupDefinitionAsset?.AdditionalSkeletonIds.Length > 0);
}
