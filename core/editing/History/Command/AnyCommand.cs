/*
 * Wraps a synchronous or an asynchronous command so that the history can keep both in one list and
 * drive them through one set of calls. Exactly one of the two command fields is set, and it
 * decides the path: an asynchronous command gets the callbacks itself, while a synchronous one
 * runs as a delegate given to Callback.Report together with the same callbacks. Only two commands
 * of the same kind can merge.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing.History.Command;

public enum CommandType
{
    Sync,
    Async,
}

/// <summary>A command of either kind, in the asynchronous form.</summary>
public sealed class AnyCommand
{
    /// <summary>
    /// Each constructor sets one field and rejects null, so one of the two is non-null and the
    /// other null for the whole life of the wrapper.
    /// </summary>
    private readonly ISyncCommand? syncCommand;
    private readonly IAsyncCommand? asyncCommand;

    public AnyCommand(ISyncCommand syncCommand) =>
        this.syncCommand = syncCommand ?? throw new ArgumentNullException(nameof(syncCommand));

    public AnyCommand(IAsyncCommand asyncCommand) =>
        this.asyncCommand = asyncCommand ?? throw new ArgumentNullException(nameof(asyncCommand));

    public CommandType Type => asyncCommand is null ? CommandType.Sync : CommandType.Async;

    /// <summary>
    /// Throws for an asynchronous wrapper, so look at Type or IsMergableWith first.
    /// </summary>
    public ISyncCommand SyncCommand =>
        syncCommand ?? throw new InvalidOperationException($"type is not CommandType.Sync: {Type}");

    public void RollBackAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError)
    {
        // The synchronous call is passed as a delegate, so an exception from it arises inside
        // Callback.Report, which holds onError.
        if (asyncCommand is not null)
            asyncCommand.RollBackAsync(restorationInfo, updateInfo, model, eventNotifier, onSuccess, onError);
        else
            Callback.Report(
                () => SyncCommand.RollBackSync(restorationInfo, updateInfo, model, eventNotifier), onSuccess, onError);
    }

    public void RollForwardAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError)
    {
        if (asyncCommand is not null)
            asyncCommand.RollForwardAsync(restorationInfo, updateInfo, model, eventNotifier, onSuccess, onError);
        else
            Callback.Report(
                () => SyncCommand.RollForwardSync(restorationInfo, updateInfo, model, eventNotifier), onSuccess, onError);
    }

    public bool IsMergableWith(AnyCommand other)
    {
        ArgumentNullException.ThrowIfNull(other);
        // The type test must come first: it ensures that other.asyncCommand is set when this one's
        // is, and that other.SyncCommand does not throw. The ?? moves on to the synchronous side
        // only when asyncCommand is null; a plain false from an asynchronous command is kept.
        return Type == other.Type
            && (asyncCommand?.IsMergableWith(other.asyncCommand!) ?? SyncCommand.IsMergableWith(other.SyncCommand));
    }

    public void MergeAndRollForwardAsync(
        RestorationInfo restorationInfo, AnyCommand command, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError)
    {
        // Thrown straight at the caller and not given to onError, so the caller must have asked
        // IsMergableWith before.
        if (!IsMergableWith(command))
            throw new InvalidOperationException($"The command is not mergable with {command}");

        if (asyncCommand is not null)
            asyncCommand.MergeAndRollForwardAsync(
                restorationInfo, command.asyncCommand!, model, eventNotifier, onSuccess, onError);
        else
            Callback.Report(Merge, onSuccess, onError);

        void Merge() => SyncCommand.MergeAndRollForwardSync(restorationInfo, command.SyncCommand, model, eventNotifier);
    }

    public override string ToString() => $"AnyCommand ({Type}, {(object?)syncCommand ?? asyncCommand})";
}
