using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.Network;

namespace Kelvo.Studio.World;

/// <summary>The root of a loaded world: it spawns the player, runs the room, and reports both to the stage.</summary>
public sealed partial class SceneController : Component
{
    public SceneController() => ChatClient = new KelvoMobileChatClient(Room);

    public RoomClient Room { get; } = new(WorldRooms.Settings);

    public WorldEvents WorldEvents { get; set; } = new();

    public ViewEvents ViewEvents { get; } = new();

    /// <summary>There is one in single play too, where it never connects.</summary>
    public KelvoMobileChatClient ChatClient { get; }

    public bool IsMultiplayMode { get; set; }

    public bool IsInteractable { get; set; } = true;

    public SceneObject? CurrentVRM { get; private set; }

    /// <summary>The spot that the local player entered last.</summary>
    public InteractionSpot? CurrentInteraction { get; private set; }

    public void SetInteractable(bool value)
    {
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
}
