/*
 * Runs commands and keeps them for undo and redo. A new command goes through Admit, which empties
 * the redo stack and then either lets the pending command absorb it or files the pending one in
 * undoStack and puts the new one in its place. Undo takes the pending command first, then the end
 * of undoStack, and pushes it on redoStack; redo moves it back. While an asynchronous command is
 * executed, IsExecutingCommand makes the other operations refuse, until a callback from Endings
 * clears it.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Editing.History.Command;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing.History;

public delegate void CommandExecutionStatusChangedEventHandler(bool isExecutingCommand);

/// <summary>
/// The undo and redo history of one context. The newest edit stays pending, beside at most
/// <paramref name="maxHistoryCommands"/> older ones, and absorbs following edits of its kind: a whole drag is one step.
/// It copies no document; each operation works on the one that it is given.
/// </summary>
public sealed class Manager(int maxHistoryCommands, bool useLogging)
{
    /// <summary>
    /// Oldest first; a list and not a stack, because the oldest entry is removed from the front
    /// when the limit is passed.
    /// </summary>
    private readonly List<AnyCommand> undoStack = [];
    private readonly Stack<AnyCommand> redoStack = new();
    /// <summary>
    /// Stands in neither stack but acts as the top of undoStack: CanUndo counts it and UndoAsync
    /// takes it first.
    /// </summary>
    private AnyCommand? pendingCommand;

    public event CommandExecutionStatusChangedEventHandler? CommandExecutionStatusChanged;

    /// <summary>True while an asynchronous command is executed for the first time; undo and redo do not count.</summary>
    public bool IsExecutingCommand
    {
        get;
        private set
        {
            // Undo and redo also end by setting false; this test keeps them from raising the event
            // when nothing was being executed.
            if (field == value)
                return;

            field = value;
            CommandExecutionStatusChanged?.Invoke(value);
        }
    }

    public bool CanUndo => pendingCommand is not null || undoStack.Count > 0;

    public bool CanRedo => redoStack.Count > 0;

    public void ExecuteCommandSync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, ISyncCommand syncCommand, Model model,
        IEventNotifier eventNotifier)
    {
        // Comes before Admit, so a refused command leaves the redo stack and the pending command
        // as they were.
        ThrowIfExecuting();
        // An exception from the command goes to the caller while the command is already pending,
        // so it can still be undone. A failed asynchronous execution is dropped instead, in
        // Endings.
        if (Admit(new AnyCommand(syncCommand), syncCommand) is { } absorbing)
            absorbing.SyncCommand.MergeAndRollForwardSync(restorationInfo, syncCommand, model, eventNotifier);
        else
            syncCommand.RollForwardSync(restorationInfo, updateInfo, model, eventNotifier);

        eventNotifier.NotifyHistoryStatusUpdated();
    }

    public void ExecuteCommandAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, IAsyncCommand asyncCommand, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError)
    {
        if (RefuseIfExecuting(onError))
            return;

        var command = new AnyCommand(asyncCommand);
        var absorbing = Admit(command, asyncCommand);
        var (done, failed) = Endings(eventNotifier, onSuccess, onError);
        // Must be set before the command starts: it may call back before it returns, and setting
        // the flag afterwards would leave the history refusing work for good.
        IsExecutingCommand = true;
        if (absorbing is not null)
            absorbing.MergeAndRollForwardAsync(restorationInfo, command, model, eventNotifier, done, failed);
        else
            command.RollForwardAsync(restorationInfo, updateInfo, model, eventNotifier, done, failed);
    }

    /// <summary>The command moves to the redo stack even if rolling it back fails.</summary>
    public void UndoAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError)
    {
        if (RefuseIfExecuting(onError))
            return;

        // Throws when there is nothing to undo, so callers look at CanUndo first.
        var command = pendingCommand ?? undoStack[^1];
        Write($"{(pendingCommand is null ? "UndoStack" : "UndoPending")}: {command}");
        if (pendingCommand is null)
            undoStack.RemoveAt(undoStack.Count - 1);

        // The command changes stacks before its roll back starts, so CanUndo and CanRedo already
        // show the new state in the callbacks.
        pendingCommand = null;
        redoStack.Push(command);
        var (done, failed) = Endings(eventNotifier, onSuccess, onError);
        command.RollBackAsync(restorationInfo, updateInfo, model, eventNotifier, done, failed);
    }

    /// <summary>A redone command is never pending, so nothing merges into it.</summary>
    public void RedoAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model,
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError)
    {
        if (RefuseIfExecuting(onError))
            return;

        FlushPending();
        // Throws when there is nothing to redo, so callers look at CanRedo first. After undoing C
        // and then B, this gives B and then C, the order in which they were first done.
        var command = redoStack.Pop();
        AddUndoEntry(command);
        Write($"Redo: {command}");
        var (done, failed) = Endings(eventNotifier, onSuccess, onError);
        command.RollForwardAsync(restorationInfo, updateInfo, model, eventNotifier, done, failed);
    }

    /// <summary>
    /// Forgets the steps without rolling them back; the document stays as it is. The context calls
    /// this when editing ends and picks the document to keep itself.
    /// </summary>
    public void Clear(IEventNotifier eventNotifier)
    {
        ThrowIfExecuting();
        Write("Clear");
        pendingCommand = null;
        undoStack.Clear();
        redoStack.Clear();
        eventNotifier.NotifyHistoryStatusUpdated();
    }

    /// <summary>Makes the pending command a step of its own.</summary>
    public void Flush(IEventNotifier eventNotifier)
    {
        ThrowIfExecuting();
        // Keeps the next edit from merging: without a flush between them, two drags of the same
        // slider become one step.
        FlushPending();
        eventNotifier.NotifyHistoryStatusUpdated();
    }

    /// <summary>Returns the pending command if that absorbs the new one; otherwise the new one becomes pending.</summary>
    private AnyCommand? Admit(AnyCommand command, object description)
    {
        // Done even if the new command is absorbed, since the undone steps led on from a state
        // that this edit now leaves.
        redoStack.Clear();
        if (pendingCommand is not null && pendingCommand.IsMergableWith(command))
            return pendingCommand;

        FlushPending();
        pendingCommand = command;
        Write($"RollForward: {description}");
        return null;
    }

    private void FlushPending()
    {
        if (pendingCommand is null)
            return;

        Write($"FlushPending: {pendingCommand}");
        AddUndoEntry(pendingCommand);
        pendingCommand = null;
    }

    private void AddUndoEntry(AnyCommand command)
    {
        undoStack.Add(command);
        // With a limit of 10, filing an eleventh command drops the first, which can then no longer
        // be undone. Together with a pending command, up to 11 steps can be taken back.
        if (undoStack.Count > maxHistoryCommands)
            undoStack.RemoveAt(0);
    }

    /// <summary>
    /// Makes the pair of callbacks that a command gets for an execution, an undo or a redo, so that
    /// the history is in order before the caller's own callback runs.
    /// </summary>
    private (Action Done, Action<Exception> Failed) Endings(
        IEventNotifier eventNotifier, Action onSuccess, Action<Exception> onError)
    {
        return (Done, Failed);

        void Done()
        {
            // Cleared before the notifier and the caller are told, so that either may start the
            // next operation from its callback.
            IsExecutingCommand = false;
            eventNotifier.NotifyHistoryStatusUpdated();
            onSuccess();
        }

        void Failed(Exception error)
        {
            IsExecutingCommand = false;
            if (pendingCommand is not null)
                Write($"Clearing pending command {pendingCommand} due to failure: {error}");

            // After a failed merge this drops the older command with all that it had absorbed.
            // Undo and redo leave nothing pending before they start, so their command stays on the
            // stack to which it was moved.
            pendingCommand = null;
            eventNotifier.NotifyHistoryStatusUpdated();
            onError(error);
        }
    }

    /// <summary>
    /// The lambda throws, so a refusal leaves as an exception and the returned bool needs no check.
    /// </summary>
    private void ThrowIfExecuting() => RefuseIfExecuting(static error => throw error);

    /// <summary>
    /// When this returns true, onError has already been called, so the caller must return without
    /// reporting again.
    /// </summary>
    private bool RefuseIfExecuting(Action<Exception> onError)
    {
        if (!IsExecutingCommand)
            return false;

        onError(new InvalidOperationException("Already executing command"));
        return true;
    }

    private void Write(string line)
    {
        if (useLogging)
            Log.Information($"<color=green>[HistoryManager]</color> {line}");
    }
}
