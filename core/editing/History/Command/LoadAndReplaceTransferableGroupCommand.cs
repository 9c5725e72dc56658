/*
 * Puts a preset group on through the model's asynchronous load, and leaves undoing and merging to
 * PresetCommand. A success passes the undo record and the avatar flag to RolledForward and then
 * calls onSuccess; a failure goes straight to onError, with nothing recorded or reported by the
 * command.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing.History.Command;

/// <summary>Puts a preset group on.</summary>
public sealed class LoadAndReplaceTransferableGroupCommand(
    string transferableGroupId, IEnumerable<string> removingTransferableTypes,
    IEnumerable<(string Type, string Id)> fallbackTransferableGroupIds, bool preserveBoneTransformParameter, bool preserveColor)
    : PresetCommand
{
    /// <summary>
    /// Copied, because a redo may need the same types long after the caller's sequence has changed.
    /// </summary>
    private readonly string[] removingTransferableTypes = [.. removingTransferableTypes];
    private readonly (string Type, string Id)[] fallbackTransferableGroupIds = [.. fallbackTransferableGroupIds];

    public override void RollForwardAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError) =>
        model.LoadAndReplaceTransferableGroupAsync(
            restorationInfo, updateInfo, transferableGroupId, removingTransferableTypes, fallbackTransferableGroupIds,
            preserveBoneTransformParameter, preserveColor,
            result =>
            {
                // Comes before onSuccess, so that the undo record exists when the caller carries
                // on.
                RolledForward(result.undo, result.needsUpdateAvatar, eventNotifier);
                onSuccess();
            },
            onError);

    public override string ToString() => $"{GetType().Name} ({transferableGroupId})";
}
