namespace KelvoCore.Editing;

/// <summary>Hears what happens in an editing <see cref="Context"/>. What it throws is logged and undoes nothing.</summary>
public interface IEventListener
{
    /// <summary>A listener is never removed; it reports true here when it wants to hear no more.</summary>
    bool Disposed { get; }

    /// <summary>What can be undone or redone, or whether the context is editing, may have changed.</summary>
    void OnHistoryStatusUpdated(Context sender);

    /// <summary>The history has started or finished an asynchronous command.</summary>
    void OnCommandExecutionStatusUpdated(Context sender);

    /// <summary><see cref="Context.IsModifyingEditingModel"/> has changed.</summary>
    void OnEditingModelModificationStatusUpdated(Context sender);

    /// <summary>Presets were loaded, replaced or removed.</summary>
    void OnTransferableGroupListUpdated(Context sender);

    void OnTransferableGroupParameterUpdated(Context sender, string transferableGroupId);
}
