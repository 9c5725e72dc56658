/*
 * Holds the event and age limit that go with the photo, and the lists to choose them from.
 * InitEventsAndAgeLimits fills the age limits at once and asks the service for the events, whose
 * list is filled in OnUpdateEventsSucceeded or emptied in OnUpdateEventsFailed. A row's choice
 * comes back through SelectEvent or SelectAgeLimit, which close the sheet and store it.
 */
using System.Collections.Immutable;
using Kelvo.Main.Studio.Stage.KelvoHubUpload;

namespace Kelvo.Main.Studio.Stage;

// The event and the age limit, each with its picker.
public sealed partial class KelvoHubUploadViewModel
{
    /// <summary>
    /// Set by a choice made while the events are still being fetched, so that the late answer does
    /// not put it back to none.
    /// </summary>
    private bool hasChosenEvent;

    public ImmutableArray<KelvoHubUploadEventViewModel> Events { get; private set => Set(ref field, value); } = [];

    public ImmutableArray<KelvoHubUploadAgeLimitViewModel> AgeLimits { get; private set => Set(ref field, value); } = [];

    public bool IsSelectingEvent { get; private set => Set(ref field, value); }

    public bool IsSelectingAgeLimit { get; private set => Set(ref field, value); }

    public string EventName => Event.Name;

    public string AgeLimitName => AgeLimit.Name;

    private static KelvoHubUploadEvent NoEvent => KelvoHubUploadEvent.Presets[KelvoHubUploadEvent.DefaultPresetIndex];

    private static KelvoHubUploadAgeLimit AllAges => KelvoHubUploadAgeLimit.Presets[KelvoHubUploadAgeLimit.DefaultPresetIndex];

    /// <summary>
    /// Null until it is first set, and the choice of none is read in its place. A change is
    /// announced as EventName, the public property that is derived from it.
    /// </summary>
    private KelvoHubUploadEvent Event { get => field ?? NoEvent; set => Set(ref field!, value, nameof(EventName)); }

    private KelvoHubUploadAgeLimit AgeLimit { get => field ?? AllAges; set => Set(ref field!, value, nameof(AgeLimitName)); }

    /// <summary>
    /// Goes back to all ages now, and to no event when the service has named those that are running, unless the user has chosen
    /// by then.
    /// </summary>
    public void InitEventsAndAgeLimits()
    {
        hasChosenEvent = false;
        KelvoHubUploadEvent.UpdateEvents(OnUpdateEventsSucceeded, OnThisStage<Exception>(OnUpdateEventsFailed));
        AgeLimit = AllAges;
        AgeLimits = [.. KelvoHubUploadAgeLimit.Presets.Select(limit => new KelvoHubUploadAgeLimitViewModel(this, limit))];
    }

    public void OnUpdateEventsSucceeded()
    {
        if (!hasChosenEvent)
            Event = NoEvent;

        // Presets starts with the choice of none, so the list has at least one row even when no
        // contest is running.
        Events = [.. KelvoHubUploadEvent.Presets.Select(preset => new KelvoHubUploadEventViewModel(this, preset))];
    }

    public void OnUpdateEventsFailed(Exception error)
    {
        Log.Error($"{error}");
        stage.Studio.Main.Toast.ShowWarningAndForget(Messages.Main.Studio.Stage.PhotoViewModel.UpdateEventsFailed);
        OnPropertyChanged(nameof(EventName));
        Events = [];
    }

    public void OpenEvent() => IsSelectingEvent = true;

    public void CloseEvent() => IsSelectingEvent = false;

    public void SelectEvent(KelvoHubUploadEvent uploadEvent)
    {
        CloseEvent();
        hasChosenEvent = true;
        Event = uploadEvent;
    }

    public void OpenAgeLimit() => IsSelectingAgeLimit = true;

    public void CloseAgeLimit() => IsSelectingAgeLimit = false;

    public void SelectAgeLimit(KelvoHubUploadAgeLimit ageLimit)
    {
        CloseAgeLimit();
        AgeLimit = ageLimit;
    }
}
