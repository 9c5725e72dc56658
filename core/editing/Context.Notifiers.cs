/*
 * Carries the effects of a command to the context, either at once or later. Commands see only the
 * interface: the synchronous notifier turns each report into a flag on the context or a call to
 * its listeners, while the asynchronous one remembers the reports until ApplyTo replays them into
 * another notifier. The replay gives the two update flags first and the listener calls after them,
 * so a listener that looks at the context already finds the flags set.
 */
namespace KelvoCore.Editing;

// How commands tell the context what they have done.
public sealed partial class Context
{
    /// <summary>Takes a command's reports of its effects.</summary>
    public interface IEventNotifier
    {
        void NotifyNeedsUpdate();

        void NotifyNeedsUpdateAvatar();

        void NotifyHistoryStatusUpdated();

        void NotifyTransferableGroupListUpdated();

        void NotifyTransferableGroupParameterUpdated(string transferableGroupId);
    }

    /// <summary>Sets the flags and tells the listeners at once.</summary>
    private sealed class SyncEventNotifier(Context context) : IEventNotifier
    {
        /// <summary>
        /// Goes through MarkNeedsUpdate instead of setting the flag alone, so that an earlier
        /// failure is cleared and UpdateRequestCount grows.
        /// </summary>
        public void NotifyNeedsUpdate() => context.MarkNeedsUpdate();

        public void NotifyNeedsUpdateAvatar() => context.NeedsUpdateAvatar = true;

        public void NotifyHistoryStatusUpdated() => context.Fire(listener => listener.OnHistoryStatusUpdated(context));

        public void NotifyTransferableGroupListUpdated() =>
            context.Fire(listener => listener.OnTransferableGroupListUpdated(context));

        public void NotifyTransferableGroupParameterUpdated(string transferableGroupId) =>
            context.Fire(listener => listener.OnTransferableGroupParameterUpdated(context, transferableGroupId));
    }

    /// <summary>Only records, for work on a copy that may yet be dropped.</summary>
    private sealed class AsyncEventNotifier : IEventNotifier
    {
        /// <summary>
        /// Keeps one entry for each report, in order and with duplicates, whereas the flags below
        /// fold repeats into one: two reports of the same group replay as two, two history reports
        /// as one.
        /// </summary>
        private readonly List<string> parameterUpdatedTransferableGroupIds = [];
        private bool needsUpdate, needsUpdateAvatar, historyStatusUpdated, transferableGroupListUpdated;

        public void NotifyNeedsUpdate() => needsUpdate = true;

        public void NotifyNeedsUpdateAvatar() => needsUpdateAvatar = true;

        public void NotifyHistoryStatusUpdated() => historyStatusUpdated = true;

        public void NotifyTransferableGroupListUpdated() => transferableGroupListUpdated = true;

        public void NotifyTransferableGroupParameterUpdated(string transferableGroupId) =>
            parameterUpdatedTransferableGroupIds.Add(transferableGroupId);

        /// <summary>
        /// Leaves the record as it is, so a second call would replay the same reports again.
        /// </summary>
        public void ApplyTo(IEventNotifier target)
        {
            if (needsUpdate)
                target.NotifyNeedsUpdate();
            if (needsUpdateAvatar)
                target.NotifyNeedsUpdateAvatar();
            if (historyStatusUpdated)
                target.NotifyHistoryStatusUpdated();
            if (transferableGroupListUpdated)
                target.NotifyTransferableGroupListUpdated();

            parameterUpdatedTransferableGroupIds.ForEach(target.NotifyTransferableGroupParameterUpdated);
        }
    }
}
