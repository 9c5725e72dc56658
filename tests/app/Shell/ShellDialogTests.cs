/*
 * Checks how the dialogs of the shell open, close and act on the user's answer, with clicks and
 * keys sent to the running program. Nearly all tests start at Home, put one Overlay on view with
 * Open, act on it by its path or position, and then read Main.ActiveOverlay together with the
 * state that the dialog changes. Invite puts a world invitation in waiting, which some dialogs
 * keep and others drop. Host.Click is used where a dialog must be caught while it is still fading,
 * since App.Settle would let that end.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Studio.World.Network;
using static Kelvo.Main.Overlay;

namespace Kelvo.Tests;

public sealed class ShellDialogTests : ProgramTest
{
    /// <summary>
    /// Built from the enum, so a newly added overlay joins the tests below by itself and is
    /// expected to follow the default rules until it is put in their lists.
    /// </summary>
    private static readonly Overlay[] Dialogs = [.. Enum.GetValues<Overlay>().Except([None, Drawer, Overlay.Share])];

    [Fact]
    public void A_click_beside_a_dialog_and_the_back_key_close_only_those_that_may_be_left()
    {
        // A click beside these leaves them open; each other overlay in the loop must go to None.
        Overlay[] needAnswer =
        [
            BundleDownloadConfirmation, BundleDownloadProgress, BundleDownloadRetry, FirstCharacterCreationMessage,
            PrivacyPolicyConfirmation, RetryFetchPrivacyPolicyUpdateText,
        ];
        // Leaving one of these by a click beside it also gives up the waiting invitation, which is
        // why the loop calls Invite anew in each round.
        Overlay[] dropInvitation = [WorldInvitationConfirmation, UpdateApplicationConfirmation, UpdateAssetBundle];
        // Escape closes these and leaves the others as they are, a different set from those that
        // close on a click: CharacterNaming closes by both, BundleDownloadRetry by neither.
        Overlay[] closedByKey =
        [
            CharacterNaming, ModelNaming, CharacterRenaming, ModelRenaming, ModelEditionsCancellation, LogoutConfirmation,
            UserAgreement, DeleteCharacterConfirmation, DeleteModelConfirmation, DeleteAccountDataConfirmation, Drawer,
        ];
        StartAtHome();
        Main.User!.IsAgreePrivacyPolicy = false;
        foreach (var overlay in Dialogs.Append(Drawer))
        {
            Invite();
            Open(overlay);
            // Two units from the right edge lies beside the centred dialogs and also beside the
            // drawer, which starts at the left.
            Host.Click(new Vector2(Screen.Size.X - 2, 2));
            // The overlay stands on both sides so that a failed comparison names the case of the
            // loop.
            Assert.Equal(
                (overlay, needAnswer.Contains(overlay) ? overlay : None, !dropInvitation.Contains(overlay)),
                (overlay, Main.ActiveOverlay, Main.Studio.HasInvitation));

            // Opened again, because the click may have closed it and the key must be tried on an
            // open dialog.
            Open(overlay);
            Host.Press(Key.Escape);
            Host.Step();
            Assert.Equal((overlay, closedByKey.Contains(overlay) ? None : overlay), (overlay, Main.ActiveOverlay));
        }
    }

    [Fact]
    public void A_double_click_on_its_button_opens_a_dialog_and_a_later_click_beside_it_closes_it()
    {
        StartAtHome();
        Main.PushMode(Mode.CharacterSelection);
        App.Settle();
        var button = App.Find("CharacterSelection/Rename");
        Host.Click(button);
        // Lands at the same place with no settling in between, so it meets the dialog that the
        // first click has just opened and must not count as a click beside it.
        Host.Click(button);
        Host.Type("Mio");
        Assert.Equal(CharacterRenaming, Main.ActiveOverlay);
        Assert.Contains("Mio", App.Texts);

        // Time for the double click to be over; the same place then counts as beside the dialog
        // and closes it.
        Host.Step(60);
        Host.Click(button);
        Assert.Equal(None, Main.ActiveOverlay);
    }

    [Fact]
    public void Buttons_that_lead_to_the_site_open_their_page()
    {
        (Overlay Dialog, string Button, string Page, bool Stays)[] cases =
        [
            (UserAgreement, "Terms", "/terms?", true),
            (UserAgreement, "Privacy", "/privacy?", true),
            (UserAgreement, "Guidelines", "/mobile/guidelines?", true),
            (PrivacyPolicyConfirmation, "Privacy", "/privacy?", true),
            (UpdateRequiredMessage, "OK", "/help/update?", true),
            (MaintenanceMessage, "Confirm", "/news?", false),
            (Drawer, "Help", "/help?", false),
            (UpdateApplicationConfirmation, "Confirm", "/help/update?", false),
        ];
        StartAtHome();
        Invite();
        foreach (var (dialog, button, page, stays) in cases)
        {
            // Emptied in each round, so that Assert.Single sees only the address that this button
            // opened.
            App.Device.OpenedAddresses.Clear();
            Open(dialog);
            App.Click($"{dialog}/{button}");
            Assert.Contains(page, Assert.Single(App.Device.OpenedAddresses));
            // Links to read before answering leave their dialog open, while those that are
            // themselves the answer close it.
            Assert.Equal(stays ? dialog : None, Main.ActiveOverlay);
        }

        // The invitation was set once before the loop; the last case,
        // UpdateApplicationConfirmation, is among the dialogs that drop it.
        Assert.False(Main.Studio.HasInvitation);
    }

    [Fact]
    public void Renaming_refuses_blanks_keeps_a_cancelled_text_and_is_confirmed_by_Enter()
    {
        StartAtHome();
        Open(CharacterRenaming);
        Host.Type("  ");
        App.Click("CharacterRenaming/Confirm");
        Assert.Equal(CharacterRenaming, Main.ActiveOverlay);

        App.Click("CharacterRenaming/Field");
        Host.Type("Mio");
        // Cancel keeps the typed text, so the dialog can be confirmed further down without typing,
        // even after another renaming dialog was used in between.
        App.Click("CharacterRenaming/Cancel");
        Open(ModelRenaming);
        Host.Type("Summer");
        Host.Press(Key.Enter);
        Open(CharacterRenaming);
        App.Click("CharacterRenaming/Confirm");

        Assert.Equal(None, Main.ActiveOverlay);
        Assert.Equal(("Mio", "Summer"), (Main.SelectedCharacter!.Name, Main.SelectedCharacter.SelectedModel!.Name));
    }

    [Fact]
    public void A_model_that_was_named_with_its_character_follows_it_and_the_others_keep_the_names_that_the_user_gave()
    {
        StartAtHome();
        Main.PushMode(Mode.ModelSelection);
        Main.SelectedCharacter!.DuplicateSelectedModel("Summer");
        foreach (var name in (string[])["Summer", "Mio"])
        {
            // The first round makes the character and both its models "Summer". The second must
            // turn only the first model into "Mio", so comparing a model's name with the
            // character's is not enough to tell which one follows.
            Main.RenameSelectedCharacter(name);
            Assert.Equal([name, "Summer"], Main.SelectedCharacter.Models.Select(model => model.Name));
        }
    }

    [Fact]
    public void A_double_click_deletes_only_one_although_the_dialog_is_still_fading()
    {
        StartAtHome();
        Main.PushMode(Mode.ModelSelection);
        Main.SelectedCharacter!.DuplicateSelectedModel("Second");
        Main.SelectedCharacter.DuplicateSelectedModel("Third");
        Open(DeleteModelConfirmation);
        var button = App.Find("DeleteModelConfirmation/Confirm");
        Host.Click(button);
        // Shows that the button is still there for a second click; without this the test could
        // pass merely because the dialog was gone.
        Assert.True(button.Owner.IsActiveInHierarchy);
        App.Click(button);

        // One model at the start and two copies make three, so two are left when only one click
        // has counted.
        Assert.Equal(2, Main.SelectedCharacter.Models.Length);
        Assert.False(button.Owner.IsActiveInHierarchy);
    }

    [Fact]
    public void Nothing_is_deleted_by_a_click_that_came_before_the_question_was_seen_even_if_that_was_still_fading_out()
    {
        StartAtHome();
        App.MakeCharacter("Second");
        Main.PushMode(Mode.CharacterSelection);
        Open(DeleteCharacterConfirmation);
        // Not settled afterwards, so the old question is still fading out when the next events
        // arrive.
        Host.Click(App.Find("DeleteCharacterConfirmation/Cancel"));
        string[] buttons = ["CharacterSelection/Delete", "DeleteCharacterConfirmation/Confirm"];
        // Gives the press and release on Delete and then on Confirm to the host in one call. The
        // second click thus comes before the reopened question could be seen, and must not answer
        // it.
        Host.Do([.. buttons.Select(path => App.Find(path).WorldArea.Center).SelectMany(at => new InputEvent[]
        {
            new MouseButtonChanged(MouseButton.Left, IsDown: true, at),
            new MouseButtonChanged(MouseButton.Left, IsDown: false, at),
        })]);

        Assert.Equal((2, DeleteCharacterConfirmation), (Main.Characters.Length, Main.ActiveOverlay));
    }

    [Fact]
    public void Discarding_deleting_and_logging_out_do_what_they_ask()
    {
        StartAtHome();
        App.MakeCharacter("Second");
        Main.EditSelectedModel();
        Open(ModelEditionsCancellation);
        App.Click("ModelEditionsCancellation/Confirm");
        Assert.Equal((Mode.Home, None), (Main.Mode, Main.ActiveOverlay));

        Main.PushMode(Mode.CharacterSelection);
        Open(DeleteCharacterConfirmation);
        App.Click("DeleteCharacterConfirmation/Confirm");
        // The character made last is the selected one, so deleting it leaves Hinata.
        Assert.Equal("Hinata", Assert.Single(Main.Characters).Name);

        Open(LogoutConfirmation);
        App.Click("LogoutConfirmation/Confirm");
        Assert.Equal((Mode.Welcome, null), (Main.Mode, Main.User));

        // Logging out clears Main.User but keeps the account in Main.Users, so it can still be
        // deleted from the welcome screen.
        Main.Users[0].ShowDeletionConfirmationDialog();
        App.Click("DeleteAccountDataConfirmation/Confirm");
        Assert.Equal((0, null, None), (Main.Users.Length, Main.UserToDelete, Main.ActiveOverlay));
    }

    [Fact]
    public void A_policy_longer_than_the_window_can_be_accepted_and_lets_a_waiting_invitation_through()
    {
        StartAtHome();
        Main.User!.IsAgreePrivacyPolicy = false;
        Invite();
        // Two hundred lines do not fit in the window, yet the OK button must stay within reach of
        // a click.
        Main.LatestPrivacyPolicyUpdateText = string.Join('\n', Enumerable.Range(1, 200).Select(line => $"Clause {line}"));
        Open(PrivacyPolicyConfirmation);
        App.Keep("shell/long-policy");
        App.Click("PrivacyPolicyConfirmation/OK");
        Assert.True(Main.User.IsAgreePrivacyPolicy);

        // Nothing here opens this dialog: accepting the policy must bring up the invitation that
        // was waiting behind it.
        Host.Click(App.Find("WorldInvitationConfirmation/Confirm"));
        Assert.Equal((true, None), (Main.Studio.IsDownloadingScene, Main.ActiveOverlay));
    }

    [Theory]
    [InlineData("en", 380, 680)]
    [InlineData("ja", 1000, 560)]
    public void Every_dialog_shows_its_texts_within_the_window(string language, int width, int height)
    {
        StartAtHome(language);
        Host.Resize(width, height);
        Main.LatestPrivacyPolicyUpdateText = "We have changed the policy.\nPlease read it.";
        Main.BundleDownloadProgress.Progress = 0.4f;
        foreach (var dialog in Dialogs)
        {
            Open(dialog);
            App.Keep($"shell/{language}/{dialog}");
            var texts = App.Find($"{dialog}").Owner.GetComponentsInTree<TextGraphic>().Where(text => text.IsActiveAndEnabled);
            // Guards the next check, which would pass on an empty list if the dialog showed no
            // text.
            Assert.Contains(texts, text => text.Text.Length > 4);
            // The top of a text may lie no lower than the window height less its own height: a
            // text 20 high in a window of 680 must start between 0 and 660.
            Assert.All(texts, text => Assert.InRange(text.Rect.WorldArea.Y, 0, height - text.Rect.WorldArea.Height));
        }
    }

    /// <summary>
    /// Settles after opening, because a dialog ignores clicks that come before it has been seen.
    /// </summary>
    private void Open(Overlay overlay)
    {
        Main.ActiveOverlay = overlay;
        App.Settle();
    }

    /// <summary>
    /// Hands the studio a world and a room directly, with no link and no request. It opens no
    /// dialog by itself.
    /// </summary>
    private void Invite()
    {
        var world = new WorldTypeViewModel(Main.Studio, App.Model, new WorldTypeModel { sceneName = "garden", address = "" });
        Main.Studio.SetInvitedWorld(world, new ConnectionTargetRoom("jp", "room", ConnectionTargetRoom.AppRoomVersion, "a", "a"));
    }
}
