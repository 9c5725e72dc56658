/*
 * Sets the contract for edits whose outcome comes through callbacks, which AnyCommand and the
 * history manager drive. The manager counts an execution as running until onSuccess or onError is
 * called, so an implementation that called neither would leave it refusing further work.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing.History.Command;

/// <summary>An edit like <see cref="ISyncCommand"/> that may wait for assets, and answers through one of two callbacks.</summary>
public interface IAsyncCommand
{
    void RollBackAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError);

    void RollForwardAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError);

    /// <summary>
    /// Asked of the older, pending command about the newer one.
    /// </summary>
    bool IsMergableWith(IAsyncCommand command);

    void MergeAndRollForwardAsync(
        RestorationInfo restorationInfo, IAsyncCommand command, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError);
}
