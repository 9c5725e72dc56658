/*
 * Walks through a first start in the order a user meets it: agreement, sign-in, download, choice
 * of a character type, editor, naming and Home. Each stage is awaited before the next input, and
 * `App.Keep` is called at the main screens.
 */
using Kelvo.Main;
using Kelvo.Sheets;

namespace Kelvo.Tests;

public sealed class FirstMinuteTests : ProgramTest
{
    [Fact]
    public void A_new_user_clicks_from_the_agreement_to_a_named_character_on_Home()
    {
        // Replaces the program with one that does not share downloads, as the question about the
        // download has to appear.
        App = new RunningProgram(sharesDownloads: false);
        App.FinishLogin();
        Main.AskUserAgreementAndLogin();
        App.Settle();
        App.Keep("first-minute/agreement");
        App.Click("UserAgreement/Agree");
        Assert.Equal(Overlay.None, Main.ActiveOverlay);

        Host.StepUntil(() => App.OpenSheet<PrivateSignInViewModel>() is not null);
        App.OpenSheet<PrivateSignInViewModel>()!.Name = "Ada";
        App.OpenSheet<PrivateSignInViewModel>()!.Confirm();
        Host.StepUntil(() => Main.ActiveBundleDownloadConfirmation);
        App.Settle();
        App.Keep("first-minute/download");
        Host.Click(App.Find("BundleDownloadConfirmation/OK"));
        Assert.NotNull(App.TryFind("BundleDownloadProgress/Progress"));

        Host.StepUntil(() => Main.ModeIsCharacterTypeSelection);
        App.BeginCharacter();
        App.Keep("first-minute/editor");
        Main.ConfirmEditionsAndReturnToHome(ModelPresetModificationOrigin.ModelPresetsSelector);
        App.Settle();
        // The typed name has a space at either end; the last assertion expects it without them.
        Host.Type(" Hinata ");
        App.Settle();
        App.Keep("first-minute/naming");
        App.Click("CharacterNaming/Confirm");

        App.Keep("first-minute/home");
        Assert.Equal((Mode.Home, Overlay.None, "Hinata"), (Main.Mode, Main.ActiveOverlay, Main.SelectedCharacter!.Name));
    }
}
