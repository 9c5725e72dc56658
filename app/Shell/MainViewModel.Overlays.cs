/*
 * Holds the single overlay that lies over the screen and tells the bindings when it changes. Code
 * elsewhere in the view model assigns ActiveOverlay; its setter stores the value, moves the
 * animator, hides the tutorial's overlay and announces the names of the flags, which are all
 * computed from that one value. The mode setter and Escape go through CloseOptionalOverlay, which
 * closes only overlays that may be dropped unanswered.
 */
using Kelvo.Engine.Animation;
using Kelvo.Util;

namespace Kelvo.Main;

// The one dialog, drawer or sheet that lies over the screen.
public sealed partial class MainViewModel
{
    private const float OverlayFade = 0.2f;

    /// <summary>
    /// Built once from the enum, so that a flag is announced under the name its property has:
    /// Overlay.Drawer gives "ActiveDrawer". VrmUploadFailureMessage is mapped by hand because its
    /// property spells VRM in capitals. A new overlay therefore needs a property named Active plus
    /// its enum name, or an exception here, for its bindings to be told.
    /// </summary>
    private static readonly string[] OverlayNames =
    [
        nameof(ActiveOverlay), nameof(ActiveBackdrop),
        .. Enum.GetValues<Overlay>().Where(overlay => overlay != Overlay.None).Select(overlay =>
            overlay == Overlay.VrmUploadFailureMessage ? nameof(ActiveVRMUploadFailureMessage) : $"Active{overlay}"),
    ];

    /// <summary>A new overlay replaces the one before it; none waits.</summary>
    public Overlay ActiveOverlay
    {
        get;
        set
        {
            // Stored first, because the flags announced below read it back.
            field = value;
            // The names None, Drawer and Share double as animator states, so renaming one of these
            // enum members breaks the fade. Any other overlay jumps straight to the None state:
            // going from Drawer to LogoutConfirmation removes the drawer without a fade.
            if (value is Overlay.None or Overlay.Drawer or Overlay.Share)
                OverlayAnimator?.CrossFade($"{value}", OverlayFade);
            else
                OverlayAnimator?.Play(nameof(Overlay.None));

            // Setting None does not bring the tutorial back here; entering Home calls its
            // UpdateOverlay.
            if (value != Overlay.None)
                HomeStudioActionButtonTutorial.HideOverlay();

            // Announces the whole list, which covers both the flag that turns false and the one
            // that turns true without remembering the old value.
            Announce(OverlayNames);
        }
    }

    /// <summary>Slides the drawer and the share sheet; the root view hands it over.</summary>
    public Animator? OverlayAnimator { get => field.OrNull(); set => Set(ref field, value); }

    /// <summary>
    /// True for overlays that cannot be dismissed as well. While UpdateRequiredMessage is up,
    /// Escape takes the backdrop branch, CloseOptionalOverlay leaves it alone, and no screen is
    /// popped.
    /// </summary>
    public bool ActiveBackdrop => ActiveOverlay != Overlay.None;
    public bool ActiveCharacterNaming => ActiveOverlay == Overlay.CharacterNaming;
    public bool ActiveDrawer => ActiveOverlay == Overlay.Drawer;
    public bool ActiveModelEditionsCancellation => ActiveOverlay == Overlay.ModelEditionsCancellation;
    public bool ActiveShare => ActiveOverlay == Overlay.Share;
    public bool ActiveLoginFailureMessage => ActiveOverlay == Overlay.LoginFailureMessage;
    public bool ActiveUpdateRequiredMessage => ActiveOverlay == Overlay.UpdateRequiredMessage;
    public bool ActiveMaintenanceMessage => ActiveOverlay == Overlay.MaintenanceMessage;
    public bool ActiveLogoutConfirmation => ActiveOverlay == Overlay.LogoutConfirmation;
    public bool ActiveUserAgreement => ActiveOverlay == Overlay.UserAgreement;
    public bool ActiveModelNaming => ActiveOverlay == Overlay.ModelNaming;
    public bool ActiveWorldInvitationConfirmation => ActiveOverlay == Overlay.WorldInvitationConfirmation;
    public bool ActiveUpdateApplicationConfirmation => ActiveOverlay == Overlay.UpdateApplicationConfirmation;
    public bool ActivePrivacyPolicyConfirmation => ActiveOverlay == Overlay.PrivacyPolicyConfirmation;
    public bool ActiveUpdateAssetBundle => ActiveOverlay == Overlay.UpdateAssetBundle;
    public bool ActiveRequireToBackToHomeToAcceptInvitation => ActiveOverlay == Overlay.RequireToBackToHomeToAcceptInvitation;
    public bool ActiveRequireToBackToHomeToShooting => ActiveOverlay == Overlay.RequireToBackToHomeToShooting;
    public bool ActiveVRMUploadFailureMessage => ActiveOverlay == Overlay.VrmUploadFailureMessage;
    public bool ActiveDeleteCharacterConfirmation => ActiveOverlay == Overlay.DeleteCharacterConfirmation;
    public bool ActiveDeleteModelConfirmation => ActiveOverlay == Overlay.DeleteModelConfirmation;
    public bool ActiveDeleteAccountDataConfirmation => ActiveOverlay == Overlay.DeleteAccountDataConfirmation;
    public bool ActiveCharacterRenaming => ActiveOverlay == Overlay.CharacterRenaming;
    public bool ActiveModelRenaming => ActiveOverlay == Overlay.ModelRenaming;
    public bool ActiveBundleDownloadConfirmation => ActiveOverlay == Overlay.BundleDownloadConfirmation;
    public bool ActiveBundleDownloadProgress => ActiveOverlay == Overlay.BundleDownloadProgress;
    public bool ActiveBundleDownloadRetry => ActiveOverlay == Overlay.BundleDownloadRetry;
    public bool ActiveStudioFetchFailedMessage => ActiveOverlay == Overlay.StudioFetchFailedMessage;
    /// <summary>
    /// The mode setter reads this and clears the message when the next screen is not Home.
    /// </summary>
    public bool ActiveFirstCharacterCreationMessage => ActiveOverlay == Overlay.FirstCharacterCreationMessage;
    public bool ActiveRetryFetchPrivacyPolicyUpdateText => ActiveOverlay == Overlay.RetryFetchPrivacyPolicyUpdateText;

    /// <summary>Tells why a character has not reached the sharing service.</summary>
    public void ShowUploadFailure(Exception? error)
    {
        // A full account gets only a toast, so whatever overlay is open stays; any other failure
        // replaces it.
        if (HubRefusalException.IsFullAccount(error))
            Toast.ShowWarningAndForget(Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.AccountFull);
        else
            ActiveOverlay = Overlay.VrmUploadFailureMessage;
    }

    /// <summary>
    /// Only opens the agreement; this call does not itself start a login.
    /// </summary>
    public void AskUserAgreementAndLogin() => ActiveOverlay = Overlay.UserAgreement;

    public void AskToDownloadBundles() => ActiveOverlay = Overlay.BundleDownloadConfirmation;

    public void ShowUpdateApplicationConfirmationOverlay() => ActiveOverlay = Overlay.UpdateApplicationConfirmation;

    public void ShowUpdateAssetBundleOverlay() => ActiveOverlay = Overlay.UpdateAssetBundle;

    /// <summary>The other overlays wait for an answer, or have something to do when they are closed.</summary>
    private void CloseOptionalOverlay()
    {
        // An overlay missing from this list stays open, and so does a newly added one until it is
        // listed. Nothing is assigned in that case, so the setter's animation and announcements do
        // not run.
        if (ActiveOverlay is Overlay.CharacterNaming or Overlay.Drawer or Overlay.ModelEditionsCancellation or Overlay.Share
            or Overlay.LogoutConfirmation or Overlay.UserAgreement or Overlay.ModelNaming
            or Overlay.DeleteCharacterConfirmation or Overlay.DeleteModelConfirmation or Overlay.DeleteAccountDataConfirmation
            or Overlay.CharacterRenaming or Overlay.ModelRenaming)
            ActiveOverlay = Overlay.None;
    }
}
