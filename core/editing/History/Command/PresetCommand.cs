/*
 * Holds what the commands that change worn presets share: the undo record, the roll back and the
 * reports. A subclass supplies the roll forward and must call RolledForward once the model has
 * changed, since rolling back fails without the record stored there.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;
using PresetUndo = KelvoCore.Common.SpecificTypes.PresetUndo;

namespace KelvoCore.Editing.History.Command;

/// <summary>A command that changes which presets are worn. Each is a step of its own.</summary>
public abstract class PresetCommand : IAsyncCommand
{
    /// <summary>
    /// Null until a roll forward has succeeded. The avatar flag is kept beside the undo record
    /// because rolling back must ask for the same rebuild as rolling forward did.
    /// </summary>
    private (PresetUndo Undo, bool NeedsUpdateAvatar)? memento;

    public abstract void RollForwardAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError);

    public void RollBackAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError) =>
        Callback.Report(
            () =>
            {
                // Unpacked before the model is touched, so a missing record leaves the model
                // unchanged.
                var (undo, needsUpdateAvatar) = memento ?? throw new InvalidOperationException();
                model.Undo(undo);
                Notify(eventNotifier, needsUpdateAvatar);
            },
            onSuccess,
            onError);

    public bool IsMergableWith(IAsyncCommand command) => false;

    /// <summary>
    /// AnyCommand asks IsMergableWith first and so does not get here; a direct caller gets its
    /// answer through onError, not as an exception.
    /// </summary>
    public void MergeAndRollForwardAsync(
        RestorationInfo restorationInfo, IAsyncCommand command, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError) => onError(new InvalidOperationException());

    /// <summary>Reports a roll forward; only the first one's record is kept.</summary>
    protected void RolledForward(PresetUndo undo, bool needsUpdateAvatar, IEventNotifier eventNotifier)
    {
        memento ??= (undo, needsUpdateAvatar);
        Notify(eventNotifier, needsUpdateAvatar);
    }

    private static void Notify(IEventNotifier eventNotifier, bool needsUpdateAvatar)
    {
        eventNotifier.NotifyNeedsUpdate();
        if (needsUpdateAvatar)
            eventNotifier.NotifyNeedsUpdateAvatar();

        // Comes after the flags, so a listener that is called at once already finds the update
        // marked as needed.
        eventNotifier.NotifyTransferableGroupListUpdated();
    }
}
