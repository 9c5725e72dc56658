/*
 * Changes values of one worn group as a single undoable step that can absorb the steps after it.
 * The generic base does the recording, writing and merging; a subclass only reads or writes one
 * value and says what to report. RollForwardSync must come first, because rolling back and merging
 * both need the former values that it records. A merge replaces the new values but not the former
 * ones, so one roll back undoes the whole run.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing.History.Command;

/// <summary>Sets some of a worn group's values; it absorbs a following command for the same keys of the same group.</summary>
public abstract class SetParameterCommand<TKey, TValue>(
    string transferableGroupId, IEnumerable<KeyValuePair<TKey, TValue>> parameters) : ISyncCommand where TKey : notnull
{
    /// <summary>
    /// Built from the caller's sequence when the command is made, so a duplicate key throws there;
    /// the values are written in the order given.
    /// </summary>
    private OrderedDictionary<TKey, TValue> newValues = new(parameters);
    /// <summary>
    /// Null until the first roll forward, which also serves as the sign that the command has not
    /// yet run.
    /// </summary>
    private OrderedDictionary<TKey, TValue>? oldValues;

    public string TransferableGroupId => transferableGroupId;

    public IReadOnlyDictionary<TKey, TValue> Parameters => newValues;

    public void RollForwardSync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model, IEventNotifier eventNotifier)
    {
        if (oldValues is null)
        {
            // Filled in place: after an unknown key the command stays in the history, and undoing it must still work.
            oldValues = [];
            foreach (var key in newValues.Keys)
                oldValues.Add(key, GetParameter(model, key));
        }

        // Reached only when all former values have been read, so a key that the model rejects on
        // reading leaves the model unwritten.
        Write(newValues, model, eventNotifier);
    }

    public void RollBackSync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model, IEventNotifier eventNotifier) =>
        Write(oldValues ?? throw new InvalidOperationException(), model, eventNotifier);

    /// <summary>
    /// Equal counts from AsPeer and each of the other's keys found here mean equal key sets, in
    /// whatever order. {a, b} absorbs {b, a}, but not {a}, whose count differs, nor {a, c}, as c is
    /// missing. A key set only by the later command would have no former value to roll back to.
    /// </summary>
    public bool IsMergableWith(ISyncCommand command) => oldValues is null
        ? throw new InvalidOperationException()
        : AsPeer(command) is { } other && other.newValues.Keys.All(newValues.ContainsKey);

    public void MergeAndRollForwardSync(
        RestorationInfo restorationInfo, ISyncCommand command, Model model, IEventNotifier eventNotifier)
    {
        // Class, group and count are tested here but not the keys, so IsMergableWith must have
        // agreed beforehand.
        if (oldValues is null || AsPeer(command) is not { } other)
            throw new InvalidOperationException("The two commands cannot be merged.");

        // Copied, so that the two commands share no dictionary. For a slider at 0.1 that is
        // dragged to 0.3 and then 0.5, a redo writes 0.5 and an undo writes 0.1.
        newValues = new OrderedDictionary<TKey, TValue>(other.newValues);
        Write(newValues, model, eventNotifier);
    }

    public override string ToString() =>
        $"{GetType().Name} ({transferableGroupId}, {string.Join(", ", newValues.Select(pair => $"({pair.Key}, {pair.Value})"))})";

    protected abstract TValue GetParameter(Model model, TKey key);

    protected abstract void SetParameter(Model model, TKey key, TValue value);

    /// <summary>
    /// Called once after all values are written, on rolling forward, rolling back and merging
    /// alike.
    /// </summary>
    protected abstract void NotifyUpdate(IEventNotifier eventNotifier);

    /// <summary>
    /// The exact class is compared too, because different subclasses may have the same key and
    /// value types.
    /// </summary>
    private SetParameterCommand<TKey, TValue>? AsPeer(ISyncCommand command) =>
        command is SetParameterCommand<TKey, TValue> other && other.GetType() == GetType()
            && other.TransferableGroupId == transferableGroupId && other.newValues.Count == newValues.Count
            ? other
            : null;

    /// <summary>
    /// If a write throws, the values before it are already in the model and no report is made.
    /// </summary>
    private void Write(OrderedDictionary<TKey, TValue> values, Model model, IEventNotifier eventNotifier)
    {
        foreach (var (key, value) in values)
            SetParameter(model, key, value);

        NotifyUpdate(eventNotifier);
    }
}

/// <summary>Moves sliders of the body or the face.</summary>
public sealed class SetBoneTransformParameterCommand(
    string transferableGroupId, IEnumerable<KeyValuePair<string, float>> parameters)
    : SetParameterCommand<string, float>(transferableGroupId, parameters)
{
    protected override float GetParameter(Model model, string key) => model.GetBoneTransformParameter(TransferableGroupId, key);

    protected override void SetParameter(Model model, string key, float value) =>
        model.SetBoneTransformParameter(TransferableGroupId, key, value);

    protected override void NotifyUpdate(IEventNotifier eventNotifier)
    {
        eventNotifier.NotifyNeedsUpdate();
        // Asks for the skeleton and the rig as well, which the colour command below does not need.
        eventNotifier.NotifyNeedsUpdateAvatar();
        eventNotifier.NotifyTransferableGroupParameterUpdated(TransferableGroupId);
    }
}

/// <summary>Sets colours of a worn group.</summary>
public sealed class SetColorParameterCommand(string transferableGroupId, IEnumerable<KeyValuePair<string, Color>> parameters)
    : SetParameterCommand<string, Color>(transferableGroupId, parameters)
{
    protected override Color GetParameter(Model model, string key) => model.GetColorParameter(TransferableGroupId, key);

    protected override void SetParameter(Model model, string key, Color value) =>
        model.SetColorParameter(TransferableGroupId, key, value);

    protected override void NotifyUpdate(IEventNotifier eventNotifier)
    {
        eventNotifier.NotifyNeedsUpdate();
        eventNotifier.NotifyTransferableGroupParameterUpdated(TransferableGroupId);
    }
}
