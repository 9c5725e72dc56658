/*
 * Checks one group at a time against the whole catalogue and yields a line of text for each
 * problem, going on after each one. PresetCheck creates it once everything is added and runs it
 * for each group. The group is first expanded through its sub-group entries into a family; the
 * presets of that family are then compared with each other, with those of recommended and fallback
 * groups, and with the editable elements. Ids that the catalogue lacks are reported once and
 * skipped by the later steps.
 */
using KelvoCore.Common.TransferableTypes;
using EntryType = KelvoCore.Common.TransferableTypes.TransferableGroupEntryType;

namespace KelvoCore.Authoring;

/// <summary>
/// What a group needs in order to stay on after the tap that put it on, and for its sliders and pickers to work.
/// </summary>
internal sealed class GroupRules(
    IReadOnlyDictionary<string, Transferable> presets, IReadOnlyDictionary<string, TransferableGroup> groups,
    IReadOnlyList<(string GroupType, string FallbackId)> fallbacks)
{
    /// <summary>
    /// Reads the public constants of TransferableGroupType by reflection, so a new constant is
    /// known at once. A public field there that is not a constant string would make this
    /// initializer throw.
    /// </summary>
    private static readonly HashSet<string> KnownTypes =
        [.. typeof(TransferableGroupType).GetFields().Select(type => (string)type.GetRawConstantValue()!)];

    /// <summary>
    /// Runs lazily: an id missing from the groups throws only when the result is enumerated. Lines
    /// may repeat, and PresetCheck removes the duplicates.
    /// </summary>
    public IEnumerable<string> FindProblems(string id)
    {
        var group = groups[id];
        if (!KnownTypes.Contains(group.TypeId))
            yield return $"{group.TypeId} is not a group type";
        if (group.EditTypeId == "")
            yield return "has no edit type";
        // Starts from the sub-groups because Reach always returns the groups it starts from. If A
        // brings B and B brings A, Reach of B gives B and A, so A is caught.
        if (Reach(SubGroupIds(group)).Contains(group))
            yield return "includes itself";

        var family = Reach([id]);
        var fallbackIds = fallbacks.Where(fallback => fallback.GroupType == group.TypeId).Select(fallback => fallback.FallbackId)
            .ToList();
        // Looks only at this group's own entries, as those of a sub-group are reported when that
        // one is checked. Group ids are looked up among the groups, preset ids among the presets.
        var unknownIds = SubGroupIds(group).Concat(RecommendedIds(group)).Concat(fallbackIds).Except(groups.Keys)
            .Concat(PresetIds(group).Except(presets.Keys));
        foreach (var unknown in unknownIds)
            yield return $"names {unknown}, which the catalogue lacks";

        // Comparing the family with itself finds two different presets of one type, and presets
        // that the family both brings and clears, whatever the order of the entries.
        foreach (var clash in Clashes(family, family))
            yield return $"cannot stay on, as it {clash}";

        // A fallback is loaded only where no group of its type is worn.
        var companions = fallbackIds
            .Where(other => family.All(member => member.TypeId != groups.GetValueOrDefault(other)?.TypeId))
            .Concat(family.SelectMany(RecommendedIds));
        // Each companion is tried alone against the family, never against another companion.
        // Unknown ids were reported above and would fail the lookup of the name.
        foreach (var companion in companions.Where(groups.ContainsKey))
            foreach (var clash in Clashes(family, Reach([companion])))
                yield return $"cannot stay on together with {groups[companion].Header.ResourceName}, as it {clash}";

        // Includes the group itself, where an element filed under its own key matches itself.
        var donors = groups.Values.Where(other => other.EditTypeId == group.EditTypeId);
        foreach (var element in group.EditableElements.Values)
        {
            if (!HasValue(element, BroughtBy(family)))
                yield return $"the editable element {element.Key} names no value of a preset that the group brings";
            if (donors.FirstOrDefault(other => MeansAnother(other, element)) is { } donor)
                yield return $"the editable element {element.Key} means something else in {donor.Header.ResourceName}";
        }
    }

    /// <summary>What cannot hold for both sets of groups at once.</summary>
    private IEnumerable<string> Clashes(List<TransferableGroup> ours, List<TransferableGroup> theirs) =>
    [
        .. from preset in BroughtBy(ours)
           where BroughtBy(theirs).Any(other => other != preset && other.TypeId == preset.TypeId)
           select $"needs two presets of the type {preset.TypeId}",
        .. from preset in ClearedBy(theirs, ours).Concat(ClearedBy(ours, theirs))
           select $"needs {preset.Header.ResourceName} both worn and cleared",
    ];

    /// <summary>These groups and all that they bring through sub-group entries.</summary>
    private List<TransferableGroup> Reach(IEnumerable<string> ids)
    {
        var reached = new List<TransferableGroup>();
        var waiting = new Queue<string>(ids);
        while (waiting.TryDequeue(out var id))
        {
            // Skipping groups already reached is what ends the loop when groups include each
            // other.
            if (!groups.TryGetValue(id, out var group) || reached.Contains(group))
                continue;

            reached.Add(group);
            foreach (var subGroupId in SubGroupIds(group))
                waiting.Enqueue(subGroupId);
        }

        return reached;
    }

    /// <summary>
    /// Ids without a preset become null, which OfType drops. A preset brought twice appears twice,
    /// but that is no clash, as Clashes wants a different preset of the same type.
    /// </summary>
    private IEnumerable<Transferable> BroughtBy(List<TransferableGroup> family) =>
        family.SelectMany(PresetIds).Select(presets.GetValueOrDefault).OfType<Transferable>();

    private IEnumerable<Transferable> ClearedBy(List<TransferableGroup> clearing, List<TransferableGroup> bringing) =>
        BroughtBy(bringing).Where(preset => Clears(clearing, preset));

    private static bool Clears(List<TransferableGroup> family, Transferable preset) =>
        family.SelectMany(group => group.Entries).Any(entry =>
            (entry.Type == EntryType.Clear && entry.ClearingTransferableType == preset.TypeId)
            || (entry.Type == EntryType.ClearByResourceName
                && entry.ClearingTransferableResourceName == preset.Header.ResourceName));

    /// <summary>
    /// The preset must be brought by the family, not merely exist. Pose elements are looked up
    /// among its bone transform parameters, all others among its colours.
    /// </summary>
    private static bool HasValue(TransferableGroupEditableElement element, IEnumerable<Transferable> brought) =>
        brought.FirstOrDefault(preset => preset.Header.Id == element.TransferableId)?.Collection is { } collection
        && (PoseKeyOf(element) is { } poseKey
            ? collection.Global.BoneTransformParameters.ContainsKey(poseKey)
            : collection.Common.Colors.ContainsKey(element.ColorElement.ColorId));

    /// <summary>
    /// Two colour elements under one key count as the same even when their colour ids differ, since
    /// both pose keys are null. A pose against a colour, or two different pose keys, count as
    /// different.
    /// </summary>
    private static bool MeansAnother(TransferableGroup group, TransferableGroupEditableElement element) =>
        group.EditableElements.TryGetValue(element.Key, out var namesake) && PoseKeyOf(namesake) != PoseKeyOf(element);

    private static string? PoseKeyOf(TransferableGroupEditableElement element) =>
        element.Type == TransferableGroupEditableElementType.BoneTransform ? element.BoneTransformElement.Key : null;

    private static IEnumerable<string> PresetIds(TransferableGroup group) =>
        group.Entries.Where(entry => entry.Type == EntryType.Transferable).Select(entry => entry.TransferableId);

    private static IEnumerable<string> SubGroupIds(TransferableGroup group) =>
        group.Entries.Where(entry => entry.Type == EntryType.TransferableGroup).Select(entry => entry.TransferableGroupId);

    /// <summary>
    /// Reach does not follow these ids, so two groups may recommend each other without including
    /// themselves.
    /// </summary>
    private static IEnumerable<string> RecommendedIds(TransferableGroup group) =>
        group.Entries.Where(entry => entry.Type == EntryType.RecommendedTransferableGroup)
            .Select(entry => entry.RecommendedTransferableGroupId);
}
