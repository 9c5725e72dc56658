using Kelvo.Engine.Hosting;
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor;

// Undo and redo, the loading state, and leaving without saving.
public sealed partial class ModelEditorViewModel
{
    private bool isCancelWaiting;

    public bool CanUndo => model.CanUndo;

    public bool CanRedo => model.CanRedo;

    /// <summary>Whether the history has changed since the edit was opened.</summary>
    public bool Edited { get; set; }

    /// <summary>
    /// The document or the shown avatar is being changed. An avatar that cannot be built does not count, or the user could
    /// neither undo the cause nor leave.
    /// </summary>
    public bool IsLoading => Context.IsModifyingEditingModel
        || (!Context.HasUpdateFailed && (Context.NeedsUpdate || Main.CurrentModelTransform is { IsUpdatingModel: true }));

    /// <inheritdoc cref="ModelEditorModel.Undo"/>
    public void Undo(Action onSuccess, Action<Exception> onError)
    {
        model.Undo(onSuccess, onError);
        isShapeChanged |= editMode == EditMode.Body;
    }

    /// <inheritdoc cref="ModelEditorModel.Undo"/>
    public void Redo(Action onSuccess, Action<Exception> onError)
    {
        model.Redo(onSuccess, onError);
        isShapeChanged |= editMode == EditMode.Body;
    }

    /// <summary>Leaves the editor, after a question if that would drop changes. While it loads, nothing happens.</summary>
    public void Leave()
    {
        if (IsLoading)
            return;

        if (Edited)
            Main.ActiveOverlay = Overlay.ModelEditionsCancellation;
        else
            CancelEditions();
    }

    /// <summary>Drops the edit and leaves the editor; if a preset is loading, as soon as that has ended.</summary>
    public void CancelEditions()
    {
        isCancelWaiting = Context.IsModifyingEditingModel;
        if (isCancelWaiting)
            return;

        stackedAnimationTrigger = null;
        Main.SetRaiseHandAnimation(false);
        model.DiscardEditions();
        isShapeChanged = true;
        Main.SaveFormerLook();
        Main.ActiveOverlay = Overlay.None;
        Main.PopMode();
    }

    public void UpdateHistoryStatus()
    {
        Announce(nameof(CanUndo), nameof(CanRedo));
        UpdateParameters();

        // Undoing a preset moves the open sliders too, and no parameter event says so.
        SelectedOption?.Update();
        UpdateSelectedColors();
        Edited = true;
    }

    public void UpdateTransferableGroupParameters(string transferableGroupId)
    {
        isShapeChanged |= SelectedCategory?.Parent == bodyParameterCategories;
        SelectedOption?.Update();
    }

    public void UpdateIsLoading()
    {
        if (isCancelWaiting)
            CancelEditions();

        OnPropertyChanged(nameof(IsLoading));
        if (Main.ModeIsHome)
            MainThread.Post(Main.TakeMissingPortrait);

        if (IsLoading || stackedAnimationTrigger is not { } trigger)
            return;

        stackedAnimationTrigger = null;
        Main.CurrentModelTransform?.AnimatorTrigger(trigger);
    }

    /// <summary>Lives as long as the context, which belongs to this view model's session alone.</summary>
    private sealed class EditingContextEventListener(ModelEditorViewModel editor) : IEventListener
    {
        public bool Disposed => false;

        public void OnHistoryStatusUpdated(Context sender) => editor.UpdateHistoryStatus();

        public void OnCommandExecutionStatusUpdated(Context sender)
        {
        }

        public void OnEditingModelModificationStatusUpdated(Context sender)
        {
            // A load that fails has emptied the redo stack all the same, and no history event says so.
            editor.Announce(nameof(CanUndo), nameof(CanRedo));
            editor.UpdateIsLoading();
        }

        public void OnTransferableGroupListUpdated(Context sender) => editor.UpdateSelectedPresets();

        public void OnTransferableGroupParameterUpdated(Context sender, string transferableGroupId) =>
            editor.UpdateTransferableGroupParameters(transferableGroupId);
    }
}
