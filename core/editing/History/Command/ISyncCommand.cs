using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing.History.Command;

/// <summary>
/// An edit that is done when its call returns, and throws when it fails. The first roll forward records what rolling
/// back needs; redoing and merging keep that record.
/// </summary>
public interface ISyncCommand
{
    void RollBackSync(RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model, IEventNotifier eventNotifier);

    void RollForwardSync(RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model, IEventNotifier eventNotifier);

    /// <summary>Whether a later command may be folded into this one.</summary>
    bool IsMergableWith(ISyncCommand command);

    /// <summary>Takes over and applies the later command's values, so that one roll back undoes both.</summary>
    void MergeAndRollForwardSync(
        RestorationInfo restorationInfo, ISyncCommand command, Model model, IEventNotifier eventNotifier);
}
