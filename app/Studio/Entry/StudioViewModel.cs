using System.Collections.Immutable;
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.StageType;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Studio.World.Network;

namespace Kelvo.Main.Studio;

/// <summary>The list of stages, and the invitation that waits for the user's answer.</summary>
public sealed class StudioViewModel(MainViewModel main, StudioModel studio) : ViewModel(main.Resources)
{
    private WorldTypeViewModel? invitedWorldType;

    public StageViewModel Stage { get; } = new(main, studio);

    public ImmutableArray<StageTypeViewModel> StageTypes { get; private set => Set(ref field, value); } = [];

    public StageTypeViewModel? SelectedStageType { get; set => Set(ref field, value); }

    public bool IsLoadingWorlds { get; set => Set(ref field, value); }

    public ConnectionTargetRoom? InvitedRoom { get; private set; }

    public bool HasInvitation => InvitedRoom is not null;

    public void LoadWorlds(Action<Exception> onFailed, Action<ImmutableArray<StageTypeViewModel>> onCompleted)
    {
        IsLoadingWorlds = true;
        studio.loadStageTypes(stageTypes =>
        {
            StageTypes = [.. stageTypes];
            IsLoadingWorlds = false;
            onCompleted(StageTypes);
        }, error =>
        {
            IsLoadingWorlds = false;
            onFailed(error);
        });
    }

    /// <param name="initialModelId">A model of the sharing service to place on the stage.</param>
    public void EnterStage(StageTypeViewModel stageType, bool isMultiplay, string? initialModelId)
    {
        SelectedStageType = stageType;
        stageType.Enter(new StageEntry(isMultiplay, initialModelId));
    }

    public void SetInvitedWorld(WorldTypeViewModel worldType, ConnectionTargetRoom room)
    {
        invitedWorldType = worldType;
        InvitedRoom = room;
        main.UpdateWorldInvitationOverlay();
    }

    public void ClearInvitation()
    {
        invitedWorldType = null;
        InvitedRoom = null;
    }

    public void EnterToInvitedWorld()
    {
        if (invitedWorldType is not { } world)
            return;

        var entry = new StageEntry(IsMultiplay: true, Room: InvitedRoom);
        ClearInvitation();
        SelectedStageType = world;
        world.Enter(entry);
    }
}
