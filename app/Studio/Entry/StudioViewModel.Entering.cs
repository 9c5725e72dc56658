using Kelvo.Main.Studio.StageType;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Studio.World.Network;

namespace Kelvo.Main.Studio;

// The downloads between the choice of a stage, or an invitation, and the stage itself. One entry runs at a time.
public sealed partial class StudioViewModel
{
    private WorldTypeViewModel? invitedWorldType;

    /// <summary>The room of the invitation that waits for the user's answer.</summary>
    public ConnectionTargetRoom? InvitedRoom { get; private set; }

    public bool HasInvitation => InvitedRoom is not null;

    public bool IsDownloadingScene { get; private set => Set(ref field, value); }

    public string? DownloadingSceneMessage { get; set => Set(ref field, value); }

    public bool IsShowingWorldDownloadError { get; set => Set(ref field, value); }

    public string? WorldDownloadErrorReason { get; set => Set(ref field, value); }

    /// <summary>Set while the back-end is asked whether rooms are open.</summary>
    public bool IsCheckingBackendTitle
    {
        get;
        set
        {
            field = value;
            Announce(nameof(IsNotCheckingBackendTitle), nameof(IsCheckingBackendTitle));
        }
    }

    public bool IsNotCheckingBackendTitle => !IsCheckingBackendTitle;

    /// <summary>Whether an entry has begun that will end on a stage, unless it fails.</summary>
    public bool IsEntering => IsCheckingBackendTitle || IsDownloadingScene;

    /// <param name="initialModelId">A model of the sharing service to put on the AR stage in place of the user's own.</param>
    public void EnterStage(StageTypeViewModel? stage, bool isMultiplay, string? initialModelId)
    {
        if (stage is null || IsDownloadingScene)
            return;

        IsDownloadingScene = true;
        DownloadAnimations(() => Download(stage, () =>
        {
            if (stage is WorldTypeViewModel world)
            {
                world.Enter(isMultiplay, null);
                return;
            }

            Stage.InitialKelvoHubCharacterModelId = initialModelId;
            stage.Enter(requireLoadInDeviceModel: string.IsNullOrEmpty(initialModelId));
        }));
    }

    public void SetInvitedWorld(WorldTypeViewModel invitedWorldType, ConnectionTargetRoom invitedRoom)
    {
        this.invitedWorldType = invitedWorldType;
        InvitedRoom = invitedRoom;
        Main.UpdateWorldInvitationOverlay();
    }

    public void ClearInvitation()
    {
        invitedWorldType = null;
        InvitedRoom = null;
    }

    /// <summary>During another entry the invitation goes on waiting, and the next screen asks again.</summary>
    public void EnterToInvitedWorld()
    {
        if (invitedWorldType is not { } world || IsEntering)
            return;

        var room = InvitedRoom;
        ClearInvitation();
        IsDownloadingScene = true;
        Download(world, () =>
        {
            SelectedStageType = world;
            world.Enter(multiplay: true, room);
        });
    }

    /// <summary>Fetches what is missing. A stage that is left meanwhile takes the animation data with it.</summary>
    private void Download(StageTypeViewModel stage, Action enter)
    {
        WithAnimations(() => model.LoadFilters(
            _ => DownloadWorld(stage, () => WithAnimations(() => Finish(enter))),
            error => Fail(Messages.Main.Studio.StudioViewModel.WorldCommonDownloadFailed, error)));

        void WithAnimations(Action next)
        {
            if (model.AnimationData is null)
                DownloadAnimations(next);
            else
                next();
        }
    }

    private void DownloadAnimations(Action next)
    {
        var texts = Messages.Main.Studio.StudioViewModel;
        DownloadingSceneMessage = texts.DownloadingAnimationData;
        model.LoadAnimationData(_ => next(), error => Fail(texts.AnimationDownloadFailed, error));
    }

    private void DownloadWorld(StageTypeViewModel stage, Action next)
    {
        if (stage is not WorldTypeViewModel world)
        {
            next();
            return;
        }

        var texts = Messages.Main.Studio.StudioViewModel;
        DownloadingSceneMessage = texts.DownloadingWorld;
        model.LoadWorldCommon(
            _ => world.DownloadScene(next, error => Fail(texts.WorldDownloadFailed, error)),
            error => Fail(texts.WorldCommonDownloadFailed, error));
    }

    /// <summary>A stage exports the editor's model, which may be on its way still, or that of an account that has left.</summary>
    private void Finish(Action enter) => Main.WhenSelectedModelIsLoaded(() =>
    {
        IsDownloadingScene = false;
        enter();
    }, onAbandoned: () => IsDownloadingScene = false);

    private void Fail(string reason, Exception error)
    {
        IsDownloadingScene = false;
        WorldDownloadErrorReason = reason;
        Log.Exception(error);

        // The dialog is the entry screen's, but a link starts its entry from Home or from a stage.
        if (Main.ModeIsStudioSelection)
            IsShowingWorldDownloadError = true;
        else
            Main.Toast.ShowWarningAndForget(reason);
    }
}
