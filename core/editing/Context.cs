using Kelvo.Engine;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Editing.History;
using KelvoCore.Restorable;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing;

/// <summary>
/// The editing state of one character: the committed document, a copy of it while the user edits, the history of those
/// edits, and the flags by which the update pass learns that the shown avatar is out of date.
/// </summary>
public sealed partial class Context
{
    private const int MaxHistoryCommands = 10;

    private readonly List<IEventListener> eventListeners = [];
    private readonly Manager historyManager = new(MaxHistoryCommands, useLogging: true);
    private readonly SyncEventNotifier notifier;
    private Model model;
    private Model? editingModel;

    /// <summary>Takes <paramref name="model"/> over, without a copy, as the committed document.</summary>
    public Context(RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model, string modelType)
    {
        RestorationInfo = restorationInfo;
        UpdateInfo = updateInfo;
        ModelType = modelType;
        this.model = model;
        notifier = new SyncEventNotifier(this);
        historyManager.CommandExecutionStatusChanged += _ => Fire(listener => listener.OnCommandExecutionStatusUpdated(this));
    }

    public RestorationInfo RestorationInfo { get; }

    public AssetUpdateInfo UpdateInfo { get; }

    /// <summary>"F00" or "M00".</summary>
    public string ModelType { get; }

    public bool IsEditing => editingModel is not null;

    /// <summary>The document that is saved. No edit changes it; a commit puts another in its place.</summary>
    public Model CommittedModel => model;

    /// <summary>The document that is shown and queried: the editing copy while there is one.</summary>
    public Model ActiveModel => editingModel ?? model;

    /// <summary>The model graph must be rebuilt from <see cref="ActiveModel"/>.</summary>
    public bool NeedsUpdate { get; private set; } = true;

    /// <summary>The update that is needed has been tried and has failed; it may never come.</summary>
    public bool HasUpdateFailed { get; private set; }

    /// <summary>The skeleton and the rig must be rebuilt too.</summary>
    public bool NeedsUpdateAvatar { get; private set; } = true;

    /// <summary>The next update pass may take the larger time slice.</summary>
    public bool UpdatePrioritized { get; private set; }

    /// <summary>
    /// Grows with each request for an update, so that a pass can tell whether it has been overtaken by an edit.
    /// </summary>
    public long UpdateRequestCount { get; private set; }

    /// <summary>The bytes of the committed document, never those of the editing copy.</summary>
    public byte[] Serialize() => BinarySerializationUtil.ConvertObjectToBytes<Model, Pb.Specifics.Model>(model);

    public void AddEventListener(IEventListener listener) => eventListeners.Add(listener);

    public void BeginEditing()
    {
        Require(!IsEditing);
        editingModel = model.CloneSpecificDeep();
        notifier.NotifyHistoryStatusUpdated();
        MarkNeedsUpdate();
    }

    public void CommitAndEndEditing() => EndEditing(keep: ActiveModel);

    public void DiscardAndEndEditing() => EndEditing(keep: model);

    /// <summary>Takes back commits too, as far as that earlier <see cref="CommittedModel"/>.</summary>
    public void DiscardAndEndEditing(Model former) => EndEditing(keep: former);

    public void MarkNeedsUpdate()
    {
        NeedsUpdate = true;
        HasUpdateFailed = false;
        UpdateRequestCount++;
    }

    public void MarkUpdateFailed() => HasUpdateFailed = true;

    public void ClearNeedsUpdate()
    {
        NeedsUpdate = false;
        HasUpdateFailed = false;
    }

    public void ClearNeedsUpdateAvatar() => NeedsUpdateAvatar = false;

    public void ClearUpdatePrioritized() => UpdatePrioritized = false;

    private void EndEditing(Model keep)
    {
        Require(IsEditing);
        historyManager.Clear(notifier);
        model = keep;
        editingModel = null;
        notifier.NotifyHistoryStatusUpdated();
        notifier.NotifyNeedsUpdate();
        notifier.NotifyNeedsUpdateAvatar();
    }

    private void Fire(Action<IEventListener> call)
    {
        for (int i = 0, count = eventListeners.Count; i < count; i++)
        {
            if (!eventListeners[i].Disposed)
                Callback.Run(eventListeners[i], call);
        }
    }

    private static void Require(bool isAllowed)
    {
        if (!isAllowed)
            throw new InvalidOperationException();
    }
}
