/*
 * Feeds studio links and invitations to the running program in different situations and checks
 * whether they are followed, held back, refused or answered with a dialog. StudioLink and
 * Invitation build the texts, and IncomingLinks.Receive hands them over. The private Receive also
 * lets the program settle, while tests that wait for a certain state call IncomingLinks directly
 * and step the host themselves. A link that can't be followed at once is kept by the program, so
 * many tests change the screen afterwards and look at what becomes of it.
 */
using Kelvo.Desktop;
using Kelvo.Main;
using Kelvo.Studio.Player;
using KelvoSDK.OAuth;

namespace Kelvo.Tests;

public sealed class LinkFollowingTests : ProgramTest
{
    [Fact]
    public void A_studio_link_waits_for_Home_and_is_followed_once()
    {
        StartAtHome();
        var id = App.PublishSamples()[0];
        // Away from Home the link is not followed, only kept, and a dialog asks the user to go
        // back.
        Main.PushMode(Mode.Settings);
        Receive(StudioLink(id, "ar"));
        Assert.Equal((Overlay.RequireToBackToHomeToShooting, false), (Main.ActiveOverlay, Main.Studio.IsEntering));

        // The end of an upload leads Home from under the dialog.
        Main.PushMode(Mode.About);
        Main.ReturnToHome();
        Host.StepUntil(() => App.Stage.ShowTermsOfUseConfirmation);
        // The launch request is null once the stage has come, so the same link can't be followed a
        // second time.
        Assert.True(Main is { ModeIsStage: true, ActiveBackdrop: false, StudioLaunchRequest: null });
        // The entry is still waiting for an answer to the terms, and the model is presented only
        // after OnAccept.
        Assert.False(App.Stage.HasExportedVRM);
        var stage = App.CurrentStage;

        App.Stage.TermsOfUse!.OnAccept();
        Host.StepUntil(() => App.Stage.PresentingModelIDList.Contains(id));

        // On a running stage, a link to Atelier brings the update message and one to the unknown
        // stage "moon" a toast. Neither leaves a request behind, and the last assertion compares
        // the stage object to show that it was not replaced.
        Receive(StudioLink(id, RunningProgram.Atelier));
        Assert.True(Main is { ActiveUpdateRequiredMessage: true, StudioLaunchRequest: null });
        Receive(StudioLink(id, "moon"));
        Assert.Equal(("An unexpected error has occurred.", stage), (Main.Toast.Message, App.CurrentStage));
    }

    [Fact]
    public void A_link_that_starts_the_program_asks_for_a_login_and_brings_a_stand_in_whom_the_first_own_character_replaces()
    {
        App = new RunningProgram();
        // The link has to arrive before the login, so this test can't begin with StartAtHome. It
        // is kept through the login, and its unknown stage "moon" then ends in the toast asserted
        // below.
        IncomingLinks.Receive(StudioLink("42", "moon"));
        App.FinishLogin();
        Assert.Equal((Mode.Welcome, Overlay.UserAgreement), (Main.Mode, Main.ActiveOverlay));

        App.SignIn();
        Assert.True(Main is { ModeIsHome: true, ActiveBackdrop: false, Characters: [{ Name: "Avatar", IsTemporary: true }] });
        Assert.Equal("An unexpected error has occurred.", Main.Toast.Message);

        // The stand-in must outlast an edit of another character that comes to nothing.
        App.BeginCharacter();
        Main.ModelEditor!.CancelEditions();
        App.Settle();
        Assert.True(Main is { ModeIsHome: true, ActiveFirstCharacterCreationMessage: true });

        App.MakeCharacter("Ren");
        App.Restart();
        // Exactly one character after the restart shows that the temporary one was removed from
        // the saved data too, not just from the screen.
        Assert.True(Main is { ModeIsHome: true, Characters: [{ Name: "Ren", IsTemporary: false }] });
    }

    [Fact]
    public void A_device_without_AR_refuses_a_studio_link_with_a_toast_and_offers_only_the_worlds()
    {
        StartAtHome();
        App.Stop();
        App.Start();
        // Set between the start and the end of the login, so that the program finds no AR by the
        // time it reaches Home.
        App.Device.HasAR = false;
        App.FinishLogin();

        Receive(StudioLink("42", "ar"));
        Assert.Equal("This feature is not available on your device.", Main.Toast.Message);
        Assert.True(Main is { ModeIsHome: true, StudioLaunchRequest: null, Studio.IsEntering: false });

        App.OpenStudio();
        Assert.Equal(
            [RunningProgram.TutorialWorld, RunningProgram.Atelier], Main.Studio.StageTypes.Select(type => type.Identifier));
        // With AR the list has three entries and index 1 is chosen, the tutorial world. Without AR
        // that same world moves to index 0, so the preselected world stays the same and a room can
        // still be offered.
        Assert.Equal((0, true), (Main.Studio.SelectedStageTypeIndex, Main.Studio.CanMultiplay));
    }

    [Fact]
    public void An_invitation_gets_the_dialog_that_suits_its_room_and_the_screen()
    {
        StartAtHome();
        // The links must carry the version the program itself expects, or else every case would
        // count as outdated.
        var version = Host.Await<string>(App.Model.studio.LoadMultiplayVersionId);
        (Mode Screen, string Link, Overlay Dialog)[] cases =
        [
            (Mode.Home, Invitation("1/Moon", "a1"), Overlay.UpdateApplicationConfirmation),
            (Mode.Settings, Invitation("2/Atelier", version), Overlay.UpdateApplicationConfirmation),
            (Mode.Home, Invitation("1/Atelier", "a2"), Overlay.UpdateAssetBundle),
            (Mode.Settings, Invitation("1/Atelier", version), Overlay.RequireToBackToHomeToAcceptInvitation),
        ];
        // In turn the cases have an unknown world, a foreign room version, a differing asset
        // version and a fitting room on the wrong screen. The second runs in Settings and still
        // gets the update dialog, so an unfit room takes precedence over the wrong screen.
        foreach (var (screen, link, dialog) in cases)
        {
            // Invitation, dialog and screen are all reset, so no case can pass on what the one
            // before it left.
            Main.Studio.ClearInvitation();
            Main.ActiveOverlay = Overlay.None;
            Main.Mode = screen;
            Receive(link);
            // The link stands on both sides only so that a failure message names the case.
            Assert.Equal((link, dialog), (link, Main.ActiveOverlay));
        }

        // The invitation of the last case is still held. Another screen brings up no dialog, and
        // only the return to Home offers it.
        Main.ActiveOverlay = Overlay.None;
        Main.PushMode(Mode.About);
        Assert.Equal(Overlay.None, Main.ActiveOverlay);

        Main.ReturnToHome();
        Assert.Equal(Overlay.WorldInvitationConfirmation, Main.ActiveOverlay);
        Main.Studio.EnterToInvitedWorld();
        App.FinishEntry();
        Assert.True(App.Stage is { IsMultiplayMode: true, Room.Region: "jp", Studio.HasInvitation: false });
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Who_is_still_making_their_first_character_follows_a_link_once_that_has_its_name(bool isInvitation)
    {
        // Signing in without making a character leaves the program at the choice of a character
        // type, where a link must neither interrupt nor open a dialog.
        App.SignIn();
        var version = Host.Await<string>(App.Model.studio.LoadMultiplayVersionId);
        Receive(isInvitation ? Invitation("1/Atelier", version) : StudioLink(App.PublishSamples()[0], "ar"));
        Assert.Equal((Mode.CharacterTypeSelection, Overlay.None), (Main.Mode, Main.ActiveOverlay));

        App.BeginCharacter();
        App.Click("Hair");
        App.Click("ColorAddItemCellTransform");
        App.Click("Confirm");
        App.Click("Confirm");
        Assert.Equal(Overlay.CharacterNaming, Main.ActiveOverlay);
        Host.Type("Hinata");
        App.Click("CharacterNaming/Confirm");
        // The two kinds end differently: an invitation still asks for confirmation on Home, while
        // a studio link goes straight to its stage.
        Host.StepUntil(() =>
            isInvitation ? Main is { ModeIsHome: true, ActiveWorldInvitationConfirmation: true } : Main.ModeIsStage);
    }

    [Fact]
    public void An_invitation_leaves_the_dialogs_of_a_login_alone()
    {
        // The failing catalog makes the login stop at its retry dialog. An invitation to an
        // unknown world would bring its own dialog, which has to wait until the login is done.
        App.Services.Faults.Answer("/catalog.sha256", 500);
        App.SignIn();
        Receive(Invitation("1/Moon", "a1"));
        Assert.Equal(Overlay.BundleDownloadRetry, Main.ActiveOverlay);
        Assert.Single(App.TakeErrors());

        Main.ActiveOverlay = Overlay.None;
        Main.RetryToDownloadBundlesWithConfirmation();
        App.FinishLogin();
        Host.StepUntil(() => Main.ActiveOverlay == Overlay.UpdateApplicationConfirmation);
    }

    [Fact]
    public void Links_that_arrive_during_an_entry_start_no_second_one_and_are_offered_on_its_stage()
    {
        StartAtHome();
        var version = Host.Await<string>(App.Model.studio.LoadMultiplayVersionId);
        // The download stays pending until the returned delegate is called, which keeps the entry
        // open while the invitation arrives.
        var release = App.HoldDownload("animations");
        App.BeginEntry(RunningProgram.Atelier);
        Receive(Invitation("1/ArdelMain", version));
        // Accepting during an entry must do nothing, and the invitation has to remain for later.
        Main.Studio.EnterToInvitedWorld();
        Assert.True(Main is { ActiveBackdrop: false, Studio.HasInvitation: true });

        release();
        App.FinishEntry();
        Assert.Equal(RunningProgram.Atelier, Main.Studio.SelectedStageType!.Identifier);
        Assert.False(App.Stage.IsMultiplayMode);

        // Accepting it leaves this world for the other, and leaving that leads back to where the user came from.
        var first = App.Avatar;
        Host.Click(App.Find("WorldInvitationConfirmation/Confirm"));
        // The old stage has to be gone first, since FinishEntry could otherwise be satisfied by
        // the one that is still standing.
        Host.StepUntil(() => !first.IsAlive);
        App.FinishEntry();
        Assert.Equal((true, "ArdelMain"), (App.Stage.IsMultiplayMode, Main.Studio.SelectedStageType.Identifier));

        Receive(StudioLink("42", "ar"));
        Assert.Equal(Overlay.RequireToBackToHomeToShooting, Main.ActiveOverlay);
        App.LeaveStage();
        // The first world was entered from the list, and the change of worlds in between must not
        // alter that way back.
        Assert.Equal(Mode.StudioSelection, Main.Mode);
    }

    [Fact]
    public void An_invitation_accepted_on_a_stage_that_is_left_during_its_download_still_leads_into_its_room()
    {
        StartAtHome();
        App.EnterStage();
        Receive(Invitation("1/Atelier", Host.Await<string>(App.Model.studio.LoadMultiplayVersionId)));
        Main.ActiveOverlay = Overlay.None;
        // The invited entry has begun when the old stage is left on its own, so the exit must not
        // cancel it.
        Main.Studio.EnterToInvitedWorld();
        App.Stage.Exit(preserveAnimationAndLogo: false, null);

        App.FinishEntry();
        Assert.True(App.Stage.IsMultiplayMode);
    }

    [Fact]
    public void A_link_whose_download_fails_says_so_on_Home_and_leaves_no_model_for_the_next_stage()
    {
        StartAtHome();
        App.ClearHome();
        App.FailDownload("animations");
        IncomingLinks.Receive(StudioLink("42", "ar"));
        Host.StepUntil(() => Main.Toast.Message.StartsWith("Failed to download animation data", StringComparison.Ordinal));
        Assert.Single(App.TakeErrors());

        App.EnterStage();
        // A model from a link would hold the entry at its terms of use. Reaching the export shows
        // that the failed link left none behind.
        Assert.True(App.Stage is { HasExportedVRM: true, ShowBackdrop: false, Studio.IsShowingWorldDownloadError: false });
    }

    [Fact]
    public void Every_way_onto_a_stage_asks_again_for_a_model_that_could_not_be_loaded_and_says_so_if_that_fails()
    {
        StartAtHome();
        // Making a second character moves the selection away from "Hinata", so choosing index 0
        // below has to load her file anew, and that file has been moved by then.
        App.MakeCharacter("Ren");
        App.OpenStudio();
        Receive(Invitation("1/Atelier", Host.Await<string>(App.Model.studio.LoadMultiplayVersionId)));
        var file = App.Model.persistency.GetKelvoFileFullPathForId(Main.Characters[0].SelectedModel!.Id)!;
        File.Move(file, $"{file}.away");
        Main.SelectedCharacterIndex = 0;
        Action[] ways =
        [
            () => App.BeginEntry(RunningProgram.AR), () => App.BeginEntry(RunningProgram.Atelier, multiplay: true),
            Main.Studio.EnterToInvitedWorld,
        ];
        foreach (var enter in ways)
        {
            // Emptied before each way, so that the message of the previous pass can't satisfy the
            // assertion.
            Main.Toast.ShowAndForget("");
            enter();
            Host.StepUntil(() => !Main.Studio.IsEntering);
            Assert.Equal("Failed to load model", Main.Toast.Message);
            Assert.Single(App.TakeErrors());
        }

        File.Move($"{file}.away", file);
        // With the file back in place, the next entry must ask for the model once more instead of
        // remembering the failure.
        App.EnterStage();
        Assert.Equal("Hinata", App.Avatar.GetComponent<ModelInfo>()!.Name);
    }

    [Fact]
    public void An_invitation_that_cannot_be_looked_up_is_told_of_once()
    {
        StartAtHome();
        App.Services.Faults.Answer(RunningProgram.AddressTablePath, 503);
        Receive(Invitation("1/Atelier", "a1"));
        Host.StepUntil(() => Main.ActiveOverlay == Overlay.StudioFetchFailedMessage);
        Assert.Single(App.TakeErrors());

        // The message is closed by hand and the screen changed. An invitation that was still held
        // would bring the message up again.
        Main.ActiveOverlay = Overlay.None;
        Main.PushMode(Mode.Settings);
        App.Settle();
        Assert.Equal(Overlay.None, Main.ActiveOverlay);
    }

    [Fact]
    public void A_studio_link_whose_stages_cannot_be_loaded_is_told_of_once_and_followed_as_soon_as_they_can()
    {
        StartAtHome();
        App.ClearHome();
        // Each answer serves one request: the first fails the link itself, the second the renewed
        // attempt made on the change to Settings. The attempt after the return Home then succeeds.
        App.Services.Faults.Answer(RunningProgram.AddressTablePath, 503);
        App.Services.Faults.Answer(RunningProgram.AddressTablePath, 503);
        IncomingLinks.Receive(StudioLink("42", "ar"));
        Host.StepUntil(() => Main.ActiveOverlay == Overlay.StudioFetchFailedMessage);

        Main.ActiveOverlay = Overlay.None;
        Main.PushMode(Mode.Settings);
        // The first error has not been taken yet, so a count of two means that the second attempt
        // has failed as well.
        Host.StepUntil(() => App.Errors.Count == 2);
        Assert.False(Main.ActiveBackdrop);

        App.TakeErrors();
        Main.ReturnToHome();
        Host.StepUntil(() => Main.ModeIsStage);
    }

    [Fact]
    public void A_link_closes_the_drawer_over_Home_and_a_stage_that_ends_under_another_screen_is_no_way_back()
    {
        StartAtHome();
        Main.ActiveOverlay = Overlay.Drawer;
        IncomingLinks.Receive(StudioLink("42", "ar"));
        Host.StepUntil(() => Main.ModeIsStage);
        Assert.False(Main.ActiveBackdrop);

        Main.PushMode(Mode.Settings);
        Host.StepUntil(() => App.Model.studio.stage is null);
        Main.PopMode();
        // The stage ended while Settings lay over it, so going back must skip it and land on Home.
        Assert.Equal(Mode.Home, Main.Mode);
    }

    [Fact]
    public void A_link_whose_login_is_lost_on_the_way_still_ends_on_its_stage()
    {
        StartAtHome();
        App.ClearHome();
        IncomingLinks.Receive(StudioLink("42", "ar"));
        Host.StepUntil(() => Main.ModeIsStage);
        // The stage is already showing when the login goes, so the character can't be loaded. The
        // entry must still end, without leaving its progress display on the screen.
        Authentication.Instance.Logout();
        Host.StepUntil(() => Main.Toast.Message == "Failed to load player character");
        App.TakeErrors();
        App.Settle();
        Assert.Null(App.TryFind("Progress"));
    }

    /// <summary>
    /// Both values go in as they are, so callers pass only text that needs no escaping.
    /// </summary>
    private static string StudioLink(string modelId, string stage) =>
        $"kelvo://shooting_studio/?characterModelId={modelId}&stageType={stage}";

    /// <summary>
    /// The first argument fills two path segments: "1/Atelier" means room version 1 and the world
    /// Atelier. The room id has 32 hexadecimal digits, the length that the link reader accepts.
    /// </summary>
    private static string Invitation(string versionAndWorld, string assetId) =>
        $"kelvo://world/{versionAndWorld}/jp/{new string('a', 32)}?assetId={assetId}";

    private void Receive(string link)
    {
        IncomingLinks.Receive(link);
        App.Settle();
    }
}
