/*
 * Makes the backdrop, the tutorial and the dialogs as layers whose visibility is bound to the
 * stage's view model. All but the tutorial follow Overlay: setting it to a dialog's value shows
 * that dialog, and CloseDialogs sets it back to None. Dialog wraps the content in a layer, and
 * Question fills in the dialogs that ask before acting. Their buttons either call the stage or end
 * the visit through Leave.
 */
using System.Linq.Expressions;
using Kelvo.Main.Studio.Stage;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

// The tutorial, and the dialog of each overlay. Each is made when it is first shown.
public sealed partial class StageTransform
{
    /// <summary>Unlike the shell's, it closes nothing when it is clicked: closing some of these dialogs ends the visit.</summary>
    private static Layer Backdrop() =>
        new(() => Covering(new Element { X = Fill(), Y = Fill(), Children = { new Image { Color = new BlackFade60() } } }))
        {
            Name = "StageBackdrop", Motion = Motion.Dimming, [Layer.IsShownProperty] = OfStage(stage => stage.ShowBackdrop),
        };

    private static Layer Tutorial() => new(() => Covering(new TutorialTransform()))
    {
        // Its visibility belongs to the tutorial's own view model and not to Overlay, so the
        // backdrop does not come with it.
        Motion = Motion.Dimming, [Layer.IsShownProperty] = OfStage(stage => stage.Tutorial.IsVisible),
    };

    /// <summary>
    /// Confirming leaves the dialog open. It goes when the link has come or failed, through
    /// CloseShareDialog.
    /// </summary>
    private Layer ShareDialog() => Dialog("ShareDialog", stage => stage.ShowShareConfirmation, () => Question(
        Words(texts => texts.StageTransform.ShareConfirmation.Title),
        Words(texts => texts.StageTransform.ShareConfirmation.Description),
        Words(texts => texts.StageTransform.ShareConfirmation.ConfirmationText),
        onConfirm: OnClickShareConfirmation, onClose: Stage.CloseDialogs));

    /// <summary>
    /// Closing this one leaves the stage, as the connection is already gone; in the exit dialog it
    /// is confirming that leaves. Stage.Reconnect closes the dialog itself before it reconnects.
    /// </summary>
    private Layer ReconnectDialog() => Dialog("ReconnectDialog", stage => stage.ShowReconnectConfirmation, () => Question(
        Words(texts => texts.StageTransform.ReconnectConfirmation.Title),
        Words(texts => texts.StageTransform.ReconnectConfirmation.Description),
        Words(texts => texts.StageTransform.ReconnectConfirmation.ConfirmationText),
        onConfirm: Stage.Reconnect, onClose: Leave));

    private Layer ExitDialog() => Dialog("ExitDialog", stage => stage.ShowExitConfirmation, () => Question(
        Words(texts => texts.StageTransform.ExitConfirmation.Title),
        Words(texts => texts.StageTransform.ExitConfirmation.Description),
        Words(texts => texts.StageTransform.ExitConfirmation.ConfirmationText),
        onConfirm: Leave, onClose: Stage.CloseDialogs));

    /// <summary>
    /// Closing it leaves the stage, so it offers no way back to the visit.
    /// </summary>
    private Layer CriticalErrorDialog() => Dialog("ErrorDialog", stage => stage.ShowCriticalError, () => new AlertDialogTransform
    {
        [AlertDialogTransform.TitleProperty] = OfStage(stage => stage.CriticalErrorTitle),
        [AlertDialogTransform.DescriptionProperty] = OfStage(stage => stage.CriticalErrorMessage),
        OnClose = { Leave },
    });

    private Layer UploadCompleteDialog() => Dialog("UploadCompleteDialog", stage => stage.ShowUploadKelvoHubComplete, () =>
        new PrimaryConfirmationDialogTransform
        {
            Alignment = Alignment.UpperCenter, OnConfirm = { OpenUploadedPhoto }, OnClose = { Stage.CloseDialogs },
            [MessageDialogTransform.DescriptionProperty] = Words(texts => texts.UploadKelvoHubTransform.UploadDoneMessage),
            [ConfirmationDialogTransform.ConfirmationTextProperty] = Words(texts => texts.UploadKelvoHubTransform.UploadCheck),
        });

    private static Layer Dialog(string name, Expression<Func<StageViewModel, object?>> isShown, Func<Element> make) =>
        new(make) { Name = name, Motion = Motion.Dialog, [Layer.IsShownProperty] = OfStage(isShown) };

    /// <summary>
    /// Nothing here touches Overlay, so the two actions must see to it that the dialog goes.
    /// </summary>
    private static PrimaryConfirmationDialogTransform Question(
        Binding title, Binding description, Binding answer, Action onConfirm, Action onClose) => new()
        {
            OnConfirm = { onConfirm }, OnClose = { onClose },
            [TitledClosableDialogTransform.TitleProperty] = title,
            [MessageDialogTransform.DescriptionProperty] = description,
            [ConfirmationDialogTransform.ConfirmationTextProperty] = answer,
        };

    private void OpenUploadedPhoto()
    {
        // Closed first, so Overlay is None again whatever comes of opening the photo.
        Stage.CloseDialogs();
        Stage.KelvoHubUpload.OpenKelvoHubForCheckUploaded();
    }

    private void Leave()
    {
        // The drawers go before the exit begins, and through CloseImmediately rather than Close.
        CloseAllDrawers();
        Stage.Exit(preserveAnimationAndLogo: false, onExitAtNext: null);
    }
}
