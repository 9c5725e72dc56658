/*
 * Keeps the stage's Mode and its Overlay, and derives from them, the loading state and the stage's
 * model which controls and dialogs show. The derived properties store nothing, so the view reads
 * one again only when its name is announced: a new one must join the list of each setter it
 * depends on, and UpdateUIVisibility if it depends on the model. As Overlay holds a single value,
 * opening a dialog replaces the one before.
 */
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Camera;

namespace Kelvo.Main.Studio.Stage;

// The mode, the one open dialog, and which controls they show.
public sealed partial class StageViewModel
{
    public Mode Mode
    {
        get;
        set
        {
            if (value == field)
                return;

            var events = OpenWorld?.sceneController?.ViewEvents;
            // Only crossing the border of Normal raises an event: Normal to PhotoNormal enters,
            // PhotoNormal to PhotoPreview raises neither, PhotoPreview to Normal leaves. Both run
            // before the field changes, so a listener still reads the old mode.
            if (field == Mode.Normal)
                events?.OnEnterPhotoMode.Invoke();
            else if (value == Mode.Normal)
                events?.OnLeavePhtooMode.Invoke();

            // Stored before the camera is switched, since ModeIsPhoto and ModeIsNormal below read
            // it.
            field = value;
            OpenWorld?.ChangeCameraMode(ModeIsPhoto ? CameraMode.Photo : CameraMode.ThirdPerson);
            if (ModeIsNormal && TargetInteraction is { playerState: PlayerState.PhotoSpot } spot)
                spot.CancelInteraction();

            Photo.UpdateMode();
            Announce(
                nameof(Mode), nameof(ModeIsNormal), nameof(ModeIsPhoto), nameof(ModeIsPhotoFilterCustomization),
                nameof(ModeIsPhotoNormal), nameof(ModeIsPhotoPreview), nameof(ModeIsPhotoUploadKelvoHub), nameof(ShowShareButton),
                nameof(ShowModelPlaceButton), nameof(ShowCloseCameraButton), nameof(ShowExitButton),
                nameof(IsValidTargetInteraction), nameof(IsValidFactorySpot), nameof(ControllerUIIsVisible),
                nameof(ShowPopupPanel));
        }
    }

    public bool ModeIsNormal => Mode == Mode.Normal;
    public bool ModeIsPhoto => !ModeIsNormal;
    public bool ModeIsPhotoNormal => Mode == Mode.PhotoNormal;
    public bool ModeIsPhotoFilterCustomization => Mode == Mode.PhotoFilterCustomization;
    public bool ModeIsPhotoPreview => Mode == Mode.PhotoPreview;
    public bool ModeIsPhotoUploadKelvoHub => Mode == Mode.PhotoUploadKelvoHub;

    public Overlay Overlay
    {
        get;
        set
        {
            // An equal value is announced again too, unlike in Mode.
            field = value;
            Announce(
                nameof(Overlay), nameof(ShowBackdrop), nameof(ShowReconnectConfirmation), nameof(ShowExitConfirmation),
                nameof(ShowCriticalError), nameof(ShowShareConfirmation), nameof(ShowTermsOfUseConfirmation),
                nameof(ShowUploadKelvoHubComplete), nameof(ShowPopupPanel));
        }
    }

    public bool ShowBackdrop => Overlay != Overlay.None;
    public bool ShowExitConfirmation => Overlay == Overlay.Exit;
    public bool ShowReconnectConfirmation => Overlay == Overlay.Reconnect;
    public bool ShowCriticalError => Overlay == Overlay.CriticalError;
    public bool ShowShareConfirmation => Overlay == Overlay.Share;
    public bool ShowTermsOfUseConfirmation => Overlay == Overlay.TermsOfUseConfirmation;
    public bool ShowUploadKelvoHubComplete => Overlay == Overlay.UploadKelvoHubComplete;

    public string? CriticalErrorTitle { get; set => Set(ref field, value); }

    public string? CriticalErrorMessage { get; set => Set(ref field, value); }

    public PlayerState PlayerState
    {
        get;
        set
        {
            // Not compared with the old value, so arriving at a photo spot twice runs the step
            // below twice.
            field = value;

            // A spot is taken again when the player's next model arrives, and a photo may be open by then.
            if (value == PlayerState.PhotoSpot && Photo.CapturedRT is null)
            {
                Mode = Mode.PhotoNormal;
                Photo.ChangeAspectParameter(PhotoViewModel.AspectRatio.Wide);
            }

            OnPropertyChanged();
        }
    }

    /// <summary>False under the loading overlay too, through which they would be seen while that fades in.</summary>
    public bool ControllerUIIsVisible => !IsBeingLoaded && studioModel.stage is { isInteractable: true }
        && !ModeIsPhotoPreview && !ModeIsPhotoUploadKelvoHub && !Tutorial.IsVisible;

    /// <summary>Whether the AR stage is still looking for the floor.</summary>
    public bool PromptScan => !IsBeingLoaded && studioModel.stage is ARModel { isInteractable: false };

    /// <summary>
    /// In a stage whose homeMode is a photo mode there is no normal mode to return to, so the exit
    /// button shows instead.
    /// </summary>
    public bool ShowCloseCameraButton => ModeIsPhoto && studioModel.stage?.homeMode == Mode.Normal && ControllerUIIsVisible;

    public bool ShowExitButton => !ShowCloseCameraButton && (ControllerUIIsVisible || PromptScan);

    public bool ShowShareButton => ModeIsNormal && IsMultiplayMode;

    /// <summary>
    /// Through ShowExitButton it also goes away in photo mode, if the stage's homeMode is Normal.
    /// </summary>
    public bool ShowModelPlaceButton => ShowExitButton && studioModel.stage is WorldModel { isMultiplayMode: false };

    public bool CanReload => studioModel.stage is ARModel;

    public void ConfirmExit() => Overlay = Overlay.Exit;

    public void ConfirmShare() => Overlay = Overlay.Share;

    public void CloseDialogs() => Overlay = Overlay.None;

    /// <summary>
    /// The model's isInteractable has no announcement of its own here, so OnInteractableChanged
    /// calls this to have the five read again.
    /// </summary>
    public void UpdateUIVisibility() => Announce(
        nameof(ControllerUIIsVisible), nameof(PromptScan), nameof(ShowCloseCameraButton), nameof(ShowExitButton),
        nameof(ShowModelPlaceButton));

    public void StartTutorial()
    {
        Announce(nameof(Tutorial), nameof(ControllerUIIsVisible));
        Tutorial.Show();
    }

    private void OnInteractableChanged(bool isInteractable)
    {
        var hasTutorial = Studio.SelectedStageType is WorldTypeViewModel { HasTutorial: true };
        // A tutorial starts only once the stage takes input, and not again after it was completed.
        if (isInteractable && hasTutorial && !studioModel.worldCommon.isTutorialCompleted)
            StartTutorial();

        UpdateUIVisibility();
    }

    private void OnCriticalError(string title, string message)
    {
        // The texts are set first, so the dialog does not appear with those of an earlier error.
        CriticalErrorTitle = title;
        CriticalErrorMessage = message;
        Overlay = Overlay.CriticalError;
    }
}
