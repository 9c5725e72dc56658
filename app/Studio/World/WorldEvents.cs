using Kelvo.Events;

namespace Kelvo.Studio.World;

/// <summary>Everything that a world reports to its stage.</summary>
public sealed class WorldEvents
{
    public readonly Signal OnExitRoom = new();

    /// <summary>The local player has a model; raised again after each replacement.</summary>
    public readonly Signal OnInitializedEvent = new();

    public readonly StringEvent OnModelLoadError = new();
    public readonly CriticalErrorEvent OnCriticalError = new();
    public readonly BooleanEvent OnInteractableChanged = new();
    public readonly SceneObjectEvent OnInstantiateVRM = new();
    public readonly SceneObjectEvent OnModelInitialized = new();
    public readonly PlayerStateEvent OnPlayerStateChangedEvent = new();
    public readonly SceneObjectEvent OnModelLoadCompleted = new();
    public readonly SceneObjectEvent OnModelDestroyed = new();
    public readonly IntEvent OnRoomPlayerCountChanged = new();
    public readonly Signal OnDisconnectedUnexpectedly = new();
    public readonly Signal<InteractionSpot> OnEnterInteractionEvent = new();
    public readonly Signal<InteractionSpot> OnExitInteractionEvent = new();
    public readonly Signal<FactorySpot> OnEnterFactorySpotEvent = new();
    public readonly Signal<FactorySpot> OnExitFactorySpotEvent = new();
    public readonly Signal<PopupSpot> OnEnterPopupSpotEvent = new();
    public readonly Signal<PopupSpot> OnExitPopupSpotEvent = new();
    public readonly Signal OnVRMUploadStarted = new();

    /// <summary>The character and its model have got ids on the sharing service, which must be saved.</summary>
    public readonly Signal OnKelvoHubIdUpdated = new();

    public readonly Signal OnVRMUploadSucceeded = new();
    public readonly Signal<Exception?> OnVRMUploadFailed = new();
}

/// <summary>What the stage screen reports to a world.</summary>
public sealed class ViewEvents
{
    public readonly Signal OnEnterPhotoMode = new();
    public readonly Signal OnLeavePhtooMode = new();
}
