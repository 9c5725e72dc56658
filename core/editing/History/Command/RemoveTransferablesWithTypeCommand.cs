/*
 * Takes off the presets worn for a list of types. The types are turned into ids, the model removes
 * those, and its undo record goes to PresetCommand, which does the rolling back.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing.History.Command;

/// <summary>Takes off the presets of some types; a type that is not worn is passed over.</summary>
public sealed class RemoveTransferablesWithTypeCommand(IEnumerable<string> transferableTypes) : PresetCommand
{
    private readonly string[] transferableTypes = [.. transferableTypes];

    public override void RollForwardAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError) =>
        Callback.Report(
            () =>
            {
                // Looked up at each roll forward, so a redo acts on what is worn then. Ids of "a",
                // null and "" leave only "a"; if none is left, the removal still runs with an
                // empty list. ToList finishes the lookups before the model changes.
                var ids = transferableTypes.Select(model.GetTransferableIdOfType).OfType<string>().Where(id => id != "").ToList();
                var undo = model.RemoveTransferables(restorationInfo, ids, out var needsUpdateAvatar, out _, out _);
                RolledForward(undo, needsUpdateAvatar, eventNotifier);
            },
            onSuccess,
            onError);

    public override string ToString() => $"{GetType().Name} ({string.Join(", ", transferableTypes)})";
}
