/*
 * Loads a preset group with everything that its entries bring, and applies it to the model as one
 * change. Start hands the lazy Steps to a sequential runner; each yielded request asks the storage
 * for one group or preset, and the code after the yield runs once the answer is there. LoadGroup
 * and Apply recurse through the entries and edit the shared PresetChange. The run ends with a
 * commit and onSuccess, or with Abandon and onError. An instance serves a single run, since the
 * change and the end flag are never reset.
 */
using Kelvo.Engine;
using KelvoCore.AssetStorage;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;
using Request = System.Action<System.Action, System.Action<System.Exception>>;
using Result = KelvoCore.Common.SpecificTypes.Model.LoadAndReplaceTransferableGroupResult;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>
/// One run of putting a preset group on. Its steps read top to bottom and pause at each request to the storage.
/// </summary>
internal sealed class PresetLoad(
    Model model, RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, bool preserveWeights, bool preserveColors)
{
    private readonly PresetChange change = new(model);
    private bool hasEnded;

    private IAssetStorage Storage => restorationInfo.AssetStorage;

    public void Start(
        string groupId, string[] removingTypes, (string Type, string Id)[] fallbacks, Action<Result> onSuccess,
        Action<Exception> onError)
    {
        // The outer guard covers what runs within this call, the inner one what runs when a
        // request completes.
        Guard(() => CallbackCombinatorUtil.ExecuteSequentiallyAsync(
            Steps(groupId, removingTypes, fallbacks),
            (request, next, fail) => request(() => Guard(next), fail),
            () => End(() => onSuccess(Commit())),
            Fail,
            Log.Exception));

        // Most steps run inside a completion of the storage, where nobody would hear of their exceptions.
        void Guard(Action steps)
        {
            try
            {
                steps();
            }
            catch (Exception exception)
            {
                Fail(exception);
            }
        }

        void Fail(Exception exception) => End(() =>
        {
            change.Abandon();
            onError(exception);
        });
    }

    private void End(Action report)
    {
        if (hasEnded)
            return;

        // Set before the report, so that a callback which leads back here stops at the check
        // above.
        hasEnded = true;
        // If an exception of a callback travelled on to Guard, its Fail would return at the check
        // above and the exception would vanish without a log entry.
        try
        {
            report();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>
    /// Runs inside End, so a run that has already failed cannot change the model's maps.
    /// </summary>
    private Result Commit() => new()
    {
        needsUpdateAvatar = change.NeedsUpdateAvatar,
        removedTransferables = change.RemovedTransferables,
        removedTransferableGroups = change.RemovedGroups,
        addedTransferableIds = change.AddedIds,
        undo = change.Commit(),
    };

    private IEnumerable<Request> Steps(string groupId, string[] removingTypes, (string Type, string Id)[] fallbacks)
    {
        // A type of which nothing is worn gives null, which OfType drops.
        var removingIds = removingTypes.Select(model.GetTransferableIdOfType).OfType<string>().ToList();
        // Taken first, because later steps may write colours into presets that the model still
        // wears.
        var hairColors = new KeptHairColors(model);
        removingIds.ForEach(change.Remove);

        foreach (var request in LoadGroup(groupId, broughtBy: []))
            yield return request;

        // Has to come before the fallbacks: a group that is dropped here no longer fills its type,
        // so the loop below can load a replacement.
        change.Normalize();
        foreach (var (type, id) in fallbacks)
        {
            // Asked anew for each fallback, since an earlier one may have filled this type as
            // well.
            if (Model.GetTransferableGroupIdOfType(change.Groups, type) is not null)
                continue;

            foreach (var request in LoadGroup(id, broughtBy: []))
                yield return request;
        }

        change.Normalize();
        // Comes last, so that hair brought by a fallback gets the kept colours too.
        hairColors.PutBack(change);
    }

    /// <param name="broughtBy">The groups that led here through sub-group entries.</param>
    private IEnumerable<Request> LoadGroup(string id, string[] broughtBy)
    {
        // If A brings B and B brings A, the second visit to A arrives with the chain A, B and
        // throws instead of loading for ever. Two sibling entries may name the same group, since
        // each has its own chain.
        if (broughtBy.Contains(id))
            throw new InvalidOperationException($"The preset group {id} includes itself.");

        TransferableGroup group = null!;
        // The assignment has to precede next, which resumes this method, and the lines below read
        // the group.
        yield return (next, fail) => Storage.GetTransferableGroupAsync<TransferableGroup, Pb.Transferables.TransferableGroup>(
            id, restorationInfo.AsyncResourceRequestOption, loaded => { group = loaded; next(); }, fail);

        // Has to be looked up before the new group is stored, or the search could find the new
        // group itself.
        var predecessor = change.Groups.Values.FirstOrDefault(worn => worn.EditTypeId == group.EditTypeId);
        change.Groups[id] = group;
        // SelectMany is lazy: an entry is applied only when the requests of the entries before it
        // are done. A Clear therefore sees the presets that earlier entries have put on.
        foreach (var request in group.Entries.SelectMany(entry => Apply(entry, broughtBy: [.. broughtBy, id])))
            yield return request;

        if (predecessor is null)
            yield break;

        foreach (var element in group.EditableElements.Values)
        {
            // The types have to match as well as the keys, because CarryOver reads the same kind
            // of detail, weight or colour, from both elements.
            if (predecessor.EditableElements.TryGetValue(element.Key, out var former) && former.Type == element.Type)
                CarryOver(former, element);
        }
    }

    /// <summary>
    /// The loading cases return iterators that do nothing until they are enumerated, while the two
    /// Clear cases act during this call.
    /// </summary>
    private IEnumerable<Request> Apply(TransferableGroupEntry entry, string[] broughtBy) => entry.Type switch
    {
        TransferableGroupEntryType.TransferableGroup => LoadGroup(entry.TransferableGroupId, broughtBy),
        TransferableGroupEntryType.Transferable => LoadTransferable(entry.TransferableId),
        TransferableGroupEntryType.Clear =>
            Clear(Model.GetTransferableIdOfType(change.Transferables, entry.ClearingTransferableType)),
        TransferableGroupEntryType.ClearByResourceName =>
            Clear(Model.GetTransferableIdOfResourceName(change.Transferables, entry.ClearingTransferableResourceName)),

        // A group is stored before its entries run, so recommendations end by themselves and start a new chain.
        TransferableGroupEntryType.RecommendedTransferableGroup => change.Groups.ContainsKey(entry.RecommendedTransferableGroupId)
            ? []
            : LoadGroup(entry.RecommendedTransferableGroupId, broughtBy: []),
        _ => throw new InvalidOperationException(),
    };

    private IEnumerable<Request> LoadTransferable(string id)
    {
        Transferable transferable = null!;
        yield return (next, fail) => Storage.GetTransferableAsync<Transferable, Pb.Transferables.Transferable>(
            id, restorationInfo.AsyncResourceRequestOption, loaded => { transferable = loaded; next(); }, fail);

        transferable.UpdateAssets(updateInfo);
        transferable.RestoreAssets(restorationInfo);
        // Comes after the assets are in place, so a preset whose assets throw on restoring never
        // enters the change.
        change.PutOn(transferable);
    }

    /// <summary>
    /// Not an iterator: the removal happens on the call itself, and the empty result gives the
    /// runner nothing to wait for.
    /// </summary>
    private IEnumerable<Request> Clear(string? transferableId)
    {
        if (transferableId is not null)
            change.Remove(transferableId);

        return [];
    }

    /// <summary>Values come only from presets that this load has taken off.</summary>
    private void CarryOver(TransferableGroupEditableElement former, TransferableGroupEditableElement element)
    {
        var source = change.RemovedTransferables.Find(removed => removed.Header.Id == former.TransferableId)?.Collection;
        // There is nothing to carry over if the former preset stayed on, and nowhere to put it if
        // the new element's preset is not worn.
        if (source is null || !change.Transferables.TryGetValue(element.TransferableId, out var target))
            return;

        if (element.Type == TransferableGroupEditableElementType.BoneTransform && preserveWeights)
        {
            // Elements are paired by their own key, so the parameter keys of the two presets may
            // differ: the weight is read under the former one and written under the new one.
            // Colour ids below work the same way.
            var weight = source.Global.BoneTransformParameters[former.BoneTransformElement.Key];
            change.SetWeight(target, element.BoneTransformElement.Key, weight);
        }
        else if (element.Type == TransferableGroupEditableElementType.Color && preserveColors)
        {
            var color = source.Common.Colors[former.ColorElement.ColorId].Value;
            change.SetColor(target, target.Collection.Common.Colors[element.ColorElement.ColorId], color);
        }
    }
}
