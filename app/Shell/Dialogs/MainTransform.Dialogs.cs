/*
 * Maps an overlay to a newly built dialog and ties its buttons to the view model. The dialog
 * switch in the root view calls DialogOf when the active overlay changes, and gets null for a
 * value that has no dialog. Texts are bindings, mostly made by Words, which starts from the root
 * view's own messages and appends the given path. Buttons work on the view model and end a dialog
 * by clearing ActiveOverlay, the same property that the switch is bound to, so no dialog has to be
 * removed by hand.
 */
using System.Linq.Expressions;
using ShellTexts = Kelvo.Messages.Main.View.MainTransform.MainTransform;

namespace Kelvo.Main.View;

// Which dialog each overlay shows.
public sealed partial class MainTransform
{
    /// <summary>
    /// Order matters where Close stands among the steps: it sets ActiveOverlay to None, so a step
    /// that may open another overlay, such as a bundle download, has to come after it. Confirming a
    /// world invitation uses Close and not OnCloseOverlay, since the latter would clear the
    /// invitation before EnterToInvitedWorld could use it. The application update clears it
    /// explicitly, and the asset bundle prompt does so through OnCloseOverlay. Lambdas look up the
    /// selected character at the click, while method groups such as Model.OpenAppStore fix their
    /// target when the dialog is built.
    /// </summary>
    private Element? DialogOf(Overlay overlay) => overlay switch
    {
        Overlay.UserAgreement => new UserAgreementTransform { OnClose = { OnCloseOverlay } },
        Overlay.PrivacyPolicyConfirmation => new PrivacyPolicyTransform(),
        Overlay.BundleDownloadProgress => new BundleDownloadProgressTransform(),
        Overlay.FirstCharacterCreationMessage => new FirstCharacterTransform(),
        Overlay.UpdateRequiredMessage => UpdateRequired(),

        Overlay.CharacterNaming => Naming(
            Words(texts => texts.CharacterNaming.Title), Words(texts => texts.CharacterNaming.Description),
            name => Model.SaveModelAsNewCharacter(name)),
        Overlay.ModelNaming => Naming(
            Words(texts => texts.ModelNaming.Title), Words(texts => texts.ModelNaming.Description),
            name => Model.SelectedCharacter!.SaveModelAsNewModel(name)),
        Overlay.CharacterRenaming => Renaming(Words(texts => texts.CharacterRenaming.Title), Model.RenameSelectedCharacter),
        Overlay.ModelRenaming => Renaming(
            Words(texts => texts.ModelRenaming.Title), name => Model.SelectedCharacter!.RenameSelectedModel(name)),

        Overlay.ModelEditionsCancellation => Question(
            Words(texts => texts.CancelDialog.Title), Words(texts => texts.CancelDialog.Description), Alignment.UpperLeft,
            Words(texts => texts.CancelDialog.ConfirmationText), () => Model.ModelEditor!.CancelEditions()),
        Overlay.LogoutConfirmation => Question(
            Bind(main => main.Messages.Common.Logout), Words(texts => texts.LogoutConfirmation.Description),
            Alignment.MiddleCenter, Bind(main => main.Messages.Common.Logout),
            Close, Model.DisposeAssetStorage, Model.ReturnToWelcome),
        Overlay.WorldInvitationConfirmation => Question(
            Bind(main => main.Messages.Common.Confirmation), Words(texts => texts.WorldInvitationConfirmation.Description),
            Alignment.MiddleCenter, Words(texts => texts.WorldInvitationConfirmation.ConfirmationText),
            Close, Model.Studio.EnterToInvitedWorld),
        Overlay.MaintenanceMessage => Question(
            Words(texts => texts.MaintenanceMessage.Title), Words(texts => texts.MaintenanceMessage.Description),
            Alignment.MiddleLeft, Words(texts => texts.MaintenanceMessage.ConfirmationText), Model.OpenOfficialTwitter, Close),
        Overlay.UpdateApplicationConfirmation => Question(
            Bind(main => main.Messages.Common.Confirmation), Words(texts => texts.UpdateApplicationConfirmation.Description),
            Alignment.MiddleLeft, Words(texts => texts.UpdateApplicationConfirmation.ConfirmationText),
            Model.Studio.ClearInvitation, Model.OpenAppStore, Close),

        Overlay.DeleteCharacterConfirmation => Deletion(
            Words(texts => texts.DeleteCharacterConfirmation.Title),
            Words(texts => texts.DeleteCharacterConfirmation.Description), Model.DeleteSelectedCharacter),
        Overlay.DeleteModelConfirmation => Deletion(
            Words(texts => texts.DeleteModelConfirmation.Title), null, () => Model.SelectedCharacter!.DeleteSelectedModel()),
        Overlay.DeleteAccountDataConfirmation => Deletion(
            Words(texts => texts.DeleteAccountDataConfirmation.Title),
            Words(texts => texts.DeleteAccountDataConfirmation.Description), DeleteAccountData),

        Overlay.LoginFailureMessage => Alert(
            Words(texts => texts.LoginFailureMessage.Title), Words(texts => texts.LoginFailureMessage.Description)),
        Overlay.VrmUploadFailureMessage => Alert(
            Words(texts => texts.VRMUploadFailureMessage.Title), Words(texts => texts.VRMUploadFailureMessage.Description)),
        Overlay.StudioFetchFailedMessage => Alert(
            Words(texts => texts.StudioFetchFailedMessage.Title), Words(texts => texts.StudioFetchFailedMessage.Description)),
        Overlay.RequireToBackToHomeToAcceptInvitation => Alert(
            Bind(main => main.Messages.Common.Confirmation),
            Words(texts => texts.RequireToBackToHomeToAcceptInvitation.Description)),
        Overlay.RequireToBackToHomeToShooting => Alert(
            Bind(main => main.Messages.Common.Confirmation), Words(texts => texts.RequireToBackToHomeToShooting.Description)),

        Overlay.UpdateAssetBundle => Prompt(Words(texts => texts.UpdateAssetBundle.Description), OnCloseOverlay),
        Overlay.RetryFetchPrivacyPolicyUpdateText => Prompt(
            Bind(main => main.Messages.Common.TransmissionRetryDescription), Model.UpdatePrivacyPolicyConfirmation),
        Overlay.BundleDownloadConfirmation => Prompt(
            Bind(main => main.BundleDownloadConfirmationDescription), Close, Model.DownloadBundlesWithConfirmation),
        Overlay.BundleDownloadRetry => Prompt(
            Words(texts => texts.BundleDownloadRetry.Description), Close, Model.RetryToDownloadBundlesWithConfirmation),
        _ => null,
    };

    /// <summary>A path from the root view's own texts.</summary>
    internal static Binding Words(Expression<Func<ShellTexts, object?>> path) =>
        Bind(main => main.Messages.Main.View.MainTransform).Then(path);

    /// <summary>
    /// UserToDelete must be set before the confirmation is shown, because the overlay itself does
    /// not say which user is meant. It is read at the click, and Deletion runs Close afterwards.
    /// </summary>
    private void DeleteAccountData()
    {
        // The user is forgotten only after Delete has returned. If Delete throws, UserToDelete
        // keeps its value and the dialog stays open, so the same user can be confirmed again.
        Model.UserToDelete!.Delete();
        Model.UserToDelete = null;
    }
}
