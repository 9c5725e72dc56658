using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;
using Kelvo.Studio.World.Camera;
using Kelvo.Studio.World.Network;

namespace Kelvo.Studio.World;

/// <summary>The root of a loaded world: it spawns the player, runs the room, and reports both to the stage.</summary>
public sealed partial class SceneController : Component, IUpdate, IPlayerControls
{
    /// <summary>Where the controller of the world that is entered lies.</summary>
    public const string ScenePath = "/WorldSession/SceneRoot";

    private string sceneName = "";
    private WorldSetting? worldSetting;
    private SceneObject? playerContainer;
    private bool exited;

    public SceneController()
    {
        ChatClient = new KelvoMobileChatClient(Room);
        ChatClient.OnChatServerConnected += OnJoinChannel;
        ChatClient.OnChatServerDisconnected += OnChatServerDisconnected;
    }

    [Setting]
    public CameraManager CameraManager { get; set; } = null!;

    /// <summary>The avatar that stands for another member until their own has arrived.</summary>
    [Setting]
    public SceneObject? PlaceholderTemplate { get; set; }

    public PostProcessProfileManager PostProcessProfileManager => CameraManager.PostProcessProfileManager;

    public WorldEvents WorldEvents { get; set; } = new();

    public ViewEvents ViewEvents { get; } = new();

    public bool IsInteractable { get; set; } = true;

    /// <summary>The spot that the local player entered last.</summary>
    public InteractionSpot? CurrentInteraction { get => field.OrNull(); private set; }

    public void InitializeWorldEvents(WorldEvents events)
    {
        ArgumentNullException.ThrowIfNull(events, nameof(WorldEvents));
        WorldEvents = events;
    }

    /// <summary>From here on the controller ignores the room, and reports nothing but the outcome of a running upload.</summary>
    public void Exit()
    {
        exited = true;
        Room.RemoveListener(this);
        if (IsMultiplayMode)
            Disconnect();

        CameraManager.DisposeTargetTexture();
        WorldEvents.OnExitRoom.Invoke();
    }

    public void SetInteractable(bool value)
    {
        if (value == IsInteractable)
            return;

        IsInteractable = value;
        WorldEvents.OnInteractableChanged.Invoke(value);
    }

    public void OnEnterInteraction(InteractionSpot spot)
    {
        CurrentInteraction = spot;
        WorldEvents.OnEnterInteractionEvent.Invoke(spot);
    }

    public void OnExitInteraction(InteractionSpot spot) => WorldEvents.OnExitInteractionEvent.Invoke(spot);

    public void OnEnterFactory(FactorySpot spot) => WorldEvents.OnEnterFactorySpotEvent.Invoke(spot);

    public void OnExitFactory(FactorySpot spot) => WorldEvents.OnExitFactorySpotEvent.Invoke(spot);

    public void OnEnterPopup(PopupSpot spot) => WorldEvents.OnEnterPopupSpotEvent.Invoke(spot);

    public void OnExitPopup(PopupSpot spot) => WorldEvents.OnExitPopupSpotEvent.Invoke(spot);

    /// <summary>Tells the stage that the visit cannot go on.</summary>
    public void ReportCriticalError()
    {
        var texts = Texts.Current.Studio.World.SceneController;
        WorldEvents.OnCriticalError.Invoke((texts.Error, texts.ErrorDefault));
    }

    void IUpdate.Update()
    {
        ChatClient.Update();
        BringBackFallenPlayer();
        PlayerCore?.PlayerController?.StaysAloft = CameraManager.Mode == CameraMode.Photo;
    }

    protected override void OnDestroyed()
    {
        exited = true;
        ChatClient.Disconnect();
        Room.Disconnect();
    }
}
