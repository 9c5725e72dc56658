using System.Collections;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.StageType;
using Kelvo.Main.Studio.StageType.ARType;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Studio.World.Network;
using Kelvo.Util;

namespace Kelvo.Main;

// The ways into the studio: its button, and links, which wait for the login, the privacy policy and a suitable screen.
public sealed partial class MainViewModel
{
    /// <summary>An invitation whose world has not been looked up yet. Its dialogs must not replace those of a login.</summary>
    private ShareUri? arrivedInvitation;

    /// <summary>A studio link of which the user has been told that the stages cannot be loaded.</summary>
    private StudioLaunchRequest? delayedLaunch;

    /// <summary>The links for which the user has been asked to go Home.</summary>
    private object? hintedInvitation, hintedLaunch;

    /// <summary>The studio link that waits to be followed.</summary>
    public StudioLaunchRequest? StudioLaunchRequest { get; set; }

    public bool NeedsSkipFirstCharacterCreation => StudioLaunchRequest is not null;

    private bool IsBeforeFirstScreen => ModeIsSplash || ModeIsWelcome;

    private bool LeadsToStage => !isDisposed && mode is Mode.Home or Mode.StudioSelection or Mode.Stage;

    public void EnterStudioSelection()
    {
        if (Studio.IsLoadingWorlds || Studio.IsEntering)
            return;

        var origin = mode;
        Studio.LoadWorlds(OnWorldsFailed, _ =>
        {
            if (mode == origin && !Studio.IsEntering)
                PushMode(Mode.StudioSelection);
        });
    }

    public void HandleAsWorldInvite(ShareUri link)
    {
        arrivedInvitation = link;
        LookUpInvitedWorld();
    }

    public void HandleAsStudioLaunch(StudioLaunchRequest request)
    {
        StudioLaunchRequest = request;
        UpdateARLaunch();
        HandleAutoLoginTrigger();
    }

    /// <summary>Asks a user whom a link has brought here to sign in, unless they are being told why that has failed.</summary>
    public void HandleAutoLoginTrigger()
    {
        if (ActiveLoginFailureMessage || ActiveUpdateRequiredMessage)
            return;

        if (ModeIsWelcome && !IsLoggingIn && (StudioLaunchRequest is not null || Studio.HasInvitation))
            AskUserAgreementAndLogin();
    }

    public void UpdateWorldInvitationOverlay()
    {
        if (IsPrivacyPolicyDue || IsBeforeFirstScreen || Studio.IsEntering || Studio.InvitedRoom is not { } room)
            return;

        if (!room.IsCompatibleVersionRoom)
            ShowUpdateApplicationConfirmationOverlay();
        else if (!room.IsCompatibleAssetRoom)
            ShowUpdateAssetBundleOverlay();
        else if (!LeadsToStage)
            AskToGoHome(room, ref hintedInvitation, Overlay.RequireToBackToHomeToAcceptInvitation);
        else if (SelectedCharacter?.SelectedModel is not null)
            ActiveOverlay = Overlay.WorldInvitationConfirmation;
    }

    public void UpdateARLaunch()
    {
        if (IsPrivacyPolicyDue || IsBeforeFirstScreen || StudioLaunchRequest is not { } request)
            return;

        // Every change of screen asks, so several answers can be on their way; the first one follows the link.
        Studio.LoadWorlds(error => Delay(request, error), stageTypes =>
        {
            if (StudioLaunchRequest != request || IsBeforeFirstScreen || Studio.IsEntering)
                return;

            var stageType = stageTypes.FirstOrDefault(type => type.Identifier == request.stageType);
            if (!CheckAndHandleStudioLaunchRequestError(stageTypes.Any(type => type is ARTypeViewModel), stageType))
                Launch(request, stageType!);
        });
    }

    /// <summary>Returns true when the pending studio link was refused or has to wait, and tells the user why.</summary>
    public bool CheckAndHandleStudioLaunchRequestError(bool isARAvailable, StageTypeViewModel? stageType)
    {
        if (stageType is ARTypeViewModel)
        {
            var mustWait = ModeIsStage && model.studio.stage is not ARModel;
            if (mustWait)
                ActiveOverlay = Overlay.RequireToBackToHomeToShooting;

            return mustWait;
        }

        var wantsAR = StudioLaunchRequest?.stageType == ARTypeViewModel.Id;
        StudioLaunchRequest = null;
        if (wantsAR && !isARAvailable)
            Toast.ShowWarningAndForget(Messages.Main.MainViewModel.ARNotSupportedError.Toast);
        else if (stageType is not null)
            ActiveOverlay = Overlay.UpdateRequiredMessage;
        else
            Toast.ShowWarningAndForget(Messages.Common.SomethingWentWrong);

        return true;
    }

    /// <summary>
    /// Waits for the editor to hold the selected model, and asks for it again if its load has failed. A second failure ends the
    /// wait, as does a screen that leads to no stage.
    /// </summary>
    internal void WhenSelectedModelIsLoaded(Action onLoaded, Action onAbandoned)
    {
        FrameTasks.Start(Wait());

        IEnumerator Wait()
        {
            if (LeadsToStage && !IsSelectedModelLoaded && !model.IsLoadingEditor)
                LoadSelectedCharacterModel(() => { }, TellOfLoadFailure);

            while (LeadsToStage && !IsSelectedModelLoaded && model.IsLoadingEditor)
                yield return null;

            (LeadsToStage && IsSelectedModelLoaded ? onLoaded : onAbandoned)();
        }
    }

    private void FollowLinks()
    {
        LookUpInvitedWorld();
        UpdateWorldInvitationOverlay();
        UpdateARLaunch();
        HandleAutoLoginTrigger();
    }

    private void Launch(StudioLaunchRequest request, StageTypeViewModel stageType)
    {
        if (!ModeIsHome && !ModeIsStage)
        {
            AskToGoHome(request, ref hintedLaunch, Overlay.RequireToBackToHomeToShooting);
            return;
        }

        // The user may have been led Home under the dialog that asks them to go there.
        if (ActiveRequireToBackToHomeToShooting)
            ActiveOverlay = Overlay.None;

        // Entering the stage changes the screen, which must find no link waiting.
        StudioLaunchRequest = null;
        if (ModeIsStage)
        {
            Studio.Stage.LoadHubCharacterModel(request.characterModelId);
        }
        else
        {
            Studio.SelectedStageType = stageType;
            Studio.EnterStage(stageType, isMultiplay: false, request.characterModelId);
        }

        AnalyticsUtil.LogShootingStudio(request);
    }

    /// <summary>
    /// Every change of screen asks again, but the user is told only once. Without a character the way back would log them out,
    /// and naming their first one leads Home by itself.
    /// </summary>
    private void AskToGoHome(object link, ref object? hinted, Overlay hint)
    {
        if (!HasPermanentCharacter || ActiveCharacterNaming || link == hinted)
            return;

        hinted = link;
        ActiveOverlay = hint;
    }

    private void LookUpInvitedWorld()
    {
        if (IsLoggingIn || arrivedInvitation is not { } link)
            return;

        model.studio.LoadMultiplayVersionId(versionId => LookUpInvitedWorld(link, versionId), error => Drop(link, error));
    }

    private void LookUpInvitedWorld(ShareUri link, string versionId)
    {
        Studio.LoadWorlds(error => Drop(link, error), stageTypes =>
        {
            if (IsLoggingIn || arrivedInvitation != link)
                return;

            arrivedInvitation = null;
            var world = stageTypes.OfType<WorldTypeViewModel>().FirstOrDefault(type => type.SceneName == link.WorldSceneName);
            if (world is null)
            {
                ShowUpdateApplicationConfirmationOverlay();
                Studio.ClearInvitation();
                return;
            }

            Studio.SetInvitedWorld(world, ConnectionTargetRoom.BuildFromUriString(link, versionId));
            HandleAutoLoginTrigger();
        });
    }

    /// <summary>Every change of screen looks an invitation up, so one that stayed would be told of again and again.</summary>
    private void Drop(ShareUri invitation, Exception error)
    {
        if (IsLoggingIn || arrivedInvitation != invitation)
        {
            Log.Exception(error);
            return;
        }

        arrivedInvitation = null;
        OnWorldsFailed(error);
    }

    /// <summary>Every change of screen tries to follow the link again, but the user is told only once.</summary>
    private void Delay(StudioLaunchRequest request, Exception error)
    {
        if (ReferenceEquals(request, delayedLaunch))
        {
            Log.Exception(error);
            return;
        }

        delayedLaunch = request;
        OnWorldsFailed(error);
    }

    private void OnWorldsFailed(Exception error)
    {
        Log.Exception(error);
        if (!IsLoggingIn)
            ActiveOverlay = Overlay.StudioFetchFailedMessage;
    }
}
