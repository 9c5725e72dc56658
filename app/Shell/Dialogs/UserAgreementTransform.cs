/*
 * Stacks the notice and age texts, three links to the legal pages, and a row with the agree and
 * cancel buttons. Agreeing starts the login on the view model, clears the overlay if this panel is
 * still the active one, and logs the click. The agree button is bound to IsNotLoggingIn, so it
 * cannot start a second login while one is running.
 */
using Kelvo.Util;
using static Kelvo.Main.View.DialogParts;
using static Kelvo.Main.View.MainTransform;

namespace Kelvo.Main.View;

/// <summary>Asks for consent to the terms before every sign-in; the answer is not stored.</summary>
public sealed class UserAgreementTransform : TitledClosableDialogTransform
{
    public UserAgreementTransform()
    {
        this[TitleProperty] = Bind<MainViewModel>(main => main.Messages.Common.Start);
        Build(
            Column(
                top: 4, bottom: 4, spacing: 7,
                Paragraph(Words(texts => texts.Notice), 7),
                Paragraph(Words(texts => texts.AgeConfirmation), 6)),
            Column(
                top: 0, bottom: 0, spacing: 0,
                Link("Terms", Bind<MainViewModel>(main => main.Messages.Common.TOS), () => Model.ShowTOS()),
                Link("Privacy", Bind<MainViewModel>(main => main.Messages.Common.PrivacyPolicy), () => Model.ShowPrivacyPolicy()),
                Link("Guidelines", Bind<MainViewModel>(main => main.Messages.Common.Guideline), () => Model.ShowGuidline())),
            ButtonRow(
                new PrimaryTextButtonTransform
                {
                    Name = "Agree", OnClick = { OnClickAgreement },
                    [TextButtonTransform.TextProperty] = Words(texts => texts.Agree),
                    [AnimatedButtonTransform.InteractableProperty] = Bind<MainViewModel>(main => main.IsNotLoggingIn),
                },
                CancelButton()));
    }

    private MainViewModel Model => ContextAs<MainViewModel>();

    private void OnClickAgreement()
    {
        // Login comes before the overlay is touched, because clearing it afterwards without a
        // check would remove a failure message set during the call.
        Model.Login(unloadUnusedAssetsBeforeLogin: true);

        // A login that fails at once has already put its message in the panel's place.
        if (Model.ActiveUserAgreement)
            Model.ActiveOverlay = Overlay.None;

        // The logged names come from nameof, so renaming this method or Mode.Welcome changes what
        // analytics receives.
        AnalyticsUtil.LogClickEvent("user_agreement", nameof(Mode.Welcome), nameof(OnClickAgreement));
    }
}
