using KelvoCore.Common.TransferableTypes;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>What <see cref="Model.Undo"/> needs to take a preset load or a removal back exactly.</summary>
/// <remarks>It holds no document and nothing that is worn, since sliders change worn presets in place.</remarks>
public sealed class PresetUndo
{
    // The ids before the change, in order, each with what stood there, or with null where that stayed on.
    private readonly OrderedDictionary<string, Transferable?> transferables;
    private readonly OrderedDictionary<string, TransferableGroup?> groups;
    private readonly IReadOnlyList<OverwrittenValue> overwritten;

    internal PresetUndo(
        Model before, OrderedDictionary<string, Transferable> transferablesAfter,
        OrderedDictionary<string, TransferableGroup> groupsAfter, IReadOnlyList<OverwrittenValue> overwritten)
    {
        transferables = Remember(before.Transferables, transferablesAfter);
        groups = Remember(before.TransferableGroups, groupsAfter);
        this.overwritten = overwritten;
    }

    internal (OrderedDictionary<string, Transferable>, OrderedDictionary<string, TransferableGroup>) Rebuild(
        OrderedDictionary<string, Transferable> wornTransferables, OrderedDictionary<string, TransferableGroup> wornGroups)
    {
        var formerTransferables = Rebuild(transferables, wornTransferables, transferable => transferable.CloneSpecificDeep());
        var formerGroups = Rebuild(groups, wornGroups, group => group.CloneSpecificDeep());
        OverwrittenValue.WriteBack(overwritten, formerTransferables);
        return (formerTransferables, formerGroups);
    }

    private static OrderedDictionary<string, T?> Remember<T>(
        OrderedDictionary<string, T> before, OrderedDictionary<string, T> after)
        where T : class =>
        new(before.Select(worn =>
            KeyValuePair.Create(worn.Key, after.GetValueOrDefault(worn.Key) == worn.Value ? null : worn.Value)));

    private static OrderedDictionary<string, T> Rebuild<T>(
        OrderedDictionary<string, T?> remembered, OrderedDictionary<string, T> worn, Func<T, T> copy) where T : class =>
        new(remembered.Select(former =>
            KeyValuePair.Create(former.Key, former.Value is { } gone ? copy(gone) : worn[former.Key])));
}
