/*
 * Ties the spots of a loaded world to what the stage screen shows. Initialize calls Listen once
 * the scene is there; from then on, entering a spot stores it and announces the properties
 * computed from it, and the screen's commands act on the stored spot. EndVisit drops both targets
 * as the leaving begins, while ForgetWorld clears the rest later, from OnExit.
 */
using Kelvo.Studio.Player;
using Kelvo.Studio.World;

namespace Kelvo.Main.Studio.Stage;

// What only a world has: the spots that the player stands in.
public sealed partial class StageViewModel
{
    /// <summary>The spot that the player entered last; it stays when they walk out of it.</summary>
    public InteractionSpot? TargetInteraction { get => field.OrNull(); set; }

    /// <inheritdoc cref="TargetInteraction"/>
    public FactorySpot? TargetFactorySpot { get => field.OrNull(); set; }

    /// <summary>
    /// Outlasts TargetFactorySpot: it stays until another factory spot is entered or ForgetWorld
    /// runs.
    /// </summary>
    public FactoryUserData? FactoryUserData { get; set; }

    public string InteractionIcon => TargetInteraction?.playerState == PlayerState.PhotoSpot ? Glyphs.Camera : Glyphs.Pose;

    public bool IsValidTargetInteraction => TargetInteraction is { IsValid: true, isExecuting: false } && ModeIsNormal;

    public bool IsValidFactorySpot => TargetFactorySpot is { IsValid: true } && ModeIsNormal;

    public bool ShowPopupPanel => Popup.ShouldShow && ModeIsNormal && !ShowExitConfirmation;

    private WorldModel? OpenWorld => OpenStage as WorldModel;

    public void ExcuteInteration() => TargetInteraction?.ExecuteInteraction();

    public void SelectFactorySpot() => TargetFactorySpot?.OpenItemUrl();

    /// <summary>
    /// No handler is removed again; each goes through the visit's guard, which silences it once the
    /// visit is over.
    /// </summary>
    private void Listen(SceneController controller, StageVisit visit)
    {
        ListenToUpload(controller, visit);
        ListenToRoom(controller, visit);
        ListenToSpots(controller.WorldEvents, visit);
    }

    private void ListenToSpots(WorldEvents events, StageVisit visit)
    {
        events.OnEnterInteractionEvent.AddListener(visit.Guard<InteractionSpot>(spot =>
        {
            TargetInteraction = spot;
            Announce(nameof(InteractionIcon), nameof(TargetInteraction), nameof(IsValidTargetInteraction));
        }));
        // Leaves the target alone, as the spots may overlap: on entering B and then leaving A, B
        // remains the target. The announcement only has its validity read again.
        events.OnExitInteractionEvent.AddListener(visit.Guard<InteractionSpot>(_ => Announce(nameof(IsValidTargetInteraction))));
        events.OnEnterFactorySpotEvent.AddListener(visit.Guard<FactorySpot>(spot =>
        {
            TargetFactorySpot = spot;
            FactoryUserData = spot.UserData;
            Announce(nameof(TargetFactorySpot), nameof(IsValidFactorySpot), nameof(FactoryUserData));
        }));
        events.OnExitFactorySpotEvent.AddListener(visit.Guard<FactorySpot>(_ => Announce(nameof(IsValidFactorySpot))));
        events.OnEnterPopupSpotEvent.AddListener(visit.Guard<PopupSpot>(spot =>
        {
            Popup.OnEnterPopupSpotEvent(spot);
            Announce(nameof(ShowPopupPanel));
        }));
        events.OnExitPopupSpotEvent.AddListener(visit.Guard<PopupSpot>(_ =>
        {
            // Must come before the announcement, since ShowPopupPanel reads the state of Popup.
            Popup.OnExitPopupSpotEvent();
            Announce(nameof(ShowPopupPanel));
        }));
    }

    /// <summary>
    /// Runs after any kind of stage, even one left before Initialize, so it must not rely on a
    /// world.
    /// </summary>
    private void ForgetWorld()
    {
        HasUnreadMessage = false;
        MessageDraft = "";
        Logs?.Clear();
        roomPlayerCount = 0;
        LastSelectedPlayer = null;
        FactoryUserData = null;
    }
}
