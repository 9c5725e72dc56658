using Kelvo.Engine;
using KelvoCore.Editing.History.Command;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing;

// The edits and their history. Sliders and colours change the editing copy in place; presets, undo and redo work on a
// copy of it that takes its place only when all has gone well.
public sealed partial class Context
{
    private delegate void WorkOnCopy(Model copy, IEventNotifier notifier, Action onSuccess, Action<Exception> onError);

    /// <summary>True while a preset edit, an undo or a redo is under way; every other edit is refused meanwhile.</summary>
    public bool IsModifyingEditingModel
    {
        get;
        private set
        {
            if (field == value)
                return;

            field = value;
            Fire(listener => listener.OnEditingModelModificationStatusUpdated(this));
        }
    }

    /// <summary>Whether an edit would be taken now: one is open, and nothing else is changing the document.</summary>
    public bool IsEditable => IsEditing && !IsModifyingEditingModel;

    public bool CanUndo => IsEditing && historyManager.CanUndo;

    public bool CanRedo => IsEditing && historyManager.CanRedo;

    public void LoadAndReplaceTransferableGroup(string transferableGroupId, Action onSuccess, Action<Exception> onError) =>
        LoadAndReplaceTransferableGroup(transferableGroupId, [], [], false, false, onSuccess, onError);

    /// <inheritdoc cref="Model.LoadAndReplaceTransferableGroupAsync"/>
    public void LoadAndReplaceTransferableGroup(
        string transferableGroupId, IEnumerable<string> removingTransferableTypes,
        IEnumerable<(string Type, string Id)> fallbackTransferableGroupIds,
        bool preserveBoneTransformParameter, bool preserveColor, Action onSuccess, Action<Exception> onError)
    {
        var command = new LoadAndReplaceTransferableGroupCommand(
            transferableGroupId, removingTransferableTypes, fallbackTransferableGroupIds,
            preserveBoneTransformParameter, preserveColor);
        Execute(command, onSuccess, onError);
    }

    public void RemoveTransferablesWithType(IEnumerable<string> transferableTypes, Action onSuccess, Action<Exception> onError) =>
        Execute(new RemoveTransferablesWithTypeCommand(transferableTypes), onSuccess, onError);

    public void SetBoneTransformParameter(string transferableGroupId, IEnumerable<KeyValuePair<string, float>> parameters) =>
        Execute(new SetBoneTransformParameterCommand(transferableGroupId, parameters));

    public void SetColorParameter(string transferableGroupId, IEnumerable<KeyValuePair<string, Color>> parameters) =>
        Execute(new SetColorParameterCommand(transferableGroupId, parameters));

    public void SetHairSetColor(Color color, Color shadeColor, Color highlightColor) =>
        Execute(new SetHairSetColorCommand(color, shadeColor, highlightColor));

    public void SetAllHairColor(Color color, Color shadeColor, Color highlightColor) =>
        Execute(new SetAllHairColorCommand(color, shadeColor, highlightColor));

    public void SetFrontHairColor(Color color, Color shadeColor, Color highlightColor) =>
        Execute(new SetFrontHairColorCommand(color, shadeColor, highlightColor));

    public void SetBackHairColor(Color color, Color shadeColor, Color highlightColor) =>
        Execute(new SetBackHairColorCommand(color, shadeColor, highlightColor));

    /// <summary>Throws when there is nothing to undo; test <see cref="CanUndo"/> first.</summary>
    public void UndoAsync(Action onSuccess, Action<Exception> onError) => Modify(
        (copy, recorder, done, failed) => historyManager.UndoAsync(RestorationInfo, UpdateInfo, copy, recorder, done, failed),
        onSuccess,
        onError);

    /// <summary>Throws when there is nothing to redo; test <see cref="CanRedo"/> first.</summary>
    public void RedoAsync(Action onSuccess, Action<Exception> onError) => Modify(
        (copy, recorder, done, failed) => historyManager.RedoAsync(RestorationInfo, UpdateInfo, copy, recorder, done, failed),
        onSuccess,
        onError);

    /// <summary>Closes the current undo step, so that the next edit cannot merge into it.</summary>
    public void FlushPendingHistory()
    {
        Require(!IsModifyingEditingModel);
        historyManager.Flush(notifier);
    }

    private Model RequireEditable()
    {
        Require(IsEditable);
        return ActiveModel;
    }

    /// <summary>Sliders and colours are dragged, so their pass should end within the frame.</summary>
    private void Execute(ISyncCommand command)
    {
        historyManager.ExecuteCommandSync(RestorationInfo, UpdateInfo, command, RequireEditable(), notifier);
        UpdatePrioritized = true;
    }

    private void Execute(IAsyncCommand command, Action onSuccess, Action<Exception> onError) => Modify(
        (copy, recorder, done, failed) =>
            historyManager.ExecuteCommandAsync(RestorationInfo, UpdateInfo, command, copy, recorder, done, failed),
        onSuccess,
        onError);

    private void Modify(WorkOnCopy work, Action onSuccess, Action<Exception> onError)
    {
        var original = RequireEditable();
        var copy = original.CloneSpecificDeep();
        var recorder = new AsyncEventNotifier();
        var hasAnswered = false;
        IsModifyingEditingModel = true;
        try
        {
            work(copy, recorder, Succeed, Fail);
        }
        catch when (!hasAnswered)
        {
            IsModifyingEditingModel = false;
            throw;
        }

        void Succeed()
        {
            if (editingModel != original)
            {
                Fail(new InvalidOperationException("The editing ended before the change was complete."));
                return;
            }

            editingModel = copy;
            recorder.ApplyTo(notifier);
            Answer(onSuccess);
        }

        void Fail(Exception error) => Answer(() => onError(error));

        // The flag is clear before the caller hears, since callers start their next edit from there.
        void Answer(Action answer)
        {
            hasAnswered = true;
            IsModifyingEditingModel = false;
            answer();
        }
    }
}
