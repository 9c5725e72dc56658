using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>Puts preset groups of the catalogue on the character.</summary>
public sealed partial class Model
{
    /// <summary>What putting a group on has changed.</summary>
    public sealed class LoadAndReplaceTransferableGroupResult
    {
        /// <summary>The skeleton and the animator must be rebuilt.</summary>
        public bool needsUpdateAvatar;

        /// <summary>The presets in the order of their removal, including those that the same load had brought.</summary>
        public required List<Transferable> removedTransferables;

        public required List<TransferableGroup> removedTransferableGroups;
        public required List<string> addedTransferableIds;

        /// <summary>What <see cref="Undo"/> needs to take the load back.</summary>
        public required PresetUndo undo;
    }

    /// <summary>Puts a group on with everything that its entries bring, and keeps the hair colours.</summary>
    /// <remarks>
    /// Exactly one callback runs, perhaps before this returns; what it throws is logged. After a failure the document is as
    /// it was. Nothing else may change its presets meanwhile.
    /// </remarks>
    /// <param name="removingTransferableTypes">The presets of these types are taken off first.</param>
    /// <param name="fallbackTransferableGroups">The group to put on for each group type that is left empty.</param>
    /// <param name="preserveBoneTransformParameter">Take over the pose weights of the worn group of the same edit type.</param>
    /// <param name="preserveColor">Take over that group's colours.</param>
    public void LoadAndReplaceTransferableGroupAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, string transferableGroupId,
        IEnumerable<string> removingTransferableTypes, IEnumerable<(string Type, string Id)> fallbackTransferableGroups,
        bool preserveBoneTransformParameter, bool preserveColor,
        Action<LoadAndReplaceTransferableGroupResult> onSuccess, Action<Exception> onError) =>
        new PresetLoad(this, restorationInfo, updateInfo, preserveBoneTransformParameter, preserveColor)
            .Start(transferableGroupId, [.. removingTransferableTypes], [.. fallbackTransferableGroups], onSuccess, onError);

    /// <summary>Reloads each worn group that has another id in the current catalogue, keeping the user's values.</summary>
    /// <exception cref="KeyNotFoundException">
    /// The catalogue lacks a worn group and nothing has been reloaded yet; after a reload, this goes to
    /// <paramref name="onError"/>.
    /// </exception>
    public void UpdateTransferablesAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, TransferableUpdateInfo transferableUpdateInfo,
        Action onSuccess, Action<Exception> onError)
    {
        ArgumentNullException.ThrowIfNull(onSuccess);
        var idsByName = new OrderedDictionary<string, string>();
        foreach (var group in TransferableGroups.Values)
            idsByName[group.Header.ResourceName] = group.Header.Id;

        var reloads = new List<(string FormerId, string CurrentId)>();
        CallbackCombinatorUtil.ExecuteSequentiallyAsync(idsByName, Update, Finish, onError, Log.Exception);

        void Update(KeyValuePair<string, string> worn, Action next, Action<Exception> fail)
        {
            string currentId;
            try
            {
                currentId = transferableUpdateInfo.GetUpdatedId(worn.Key);
            }
            catch (Exception exception) when (reloads.Count > 0)
            {
                // Thrown from here, it would fly into the storage's completion and reach nobody.
                fail(exception);
                return;
            }

            if (currentId == worn.Value)
            {
                next();
                return;
            }

            reloads.Add((worn.Value, currentId));
            LoadAndReplaceTransferableGroupAsync(
                restorationInfo, updateInfo, currentId, [], [], preserveBoneTransformParameter: true,
                preserveColor: true, _ => next(), fail);
        }

        // A former version is still valid where its presets kept their ids. Left on, it would be found first by its type
        // and hide the new version's sliders. It goes last, since until then it may have values to hand over.
        void Finish()
        {
            var superseded = reloads.Where(reload => TransferableGroups.ContainsKey(reload.CurrentId))
                .Select(reload => reload.FormerId).ToHashSet();
            TransferableGroups = new(TransferableGroups.Where(worn => !superseded.Contains(worn.Key)));
            onSuccess();
        }
    }
}
