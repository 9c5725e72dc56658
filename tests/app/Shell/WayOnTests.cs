/*
 * Makes a save, a build, a start or a request fail on purpose and then goes on as a user would, by
 * the buttons on view. App.Services.Faults.Answer sets the status for one coming request to a
 * path, so two calls make two tries fail and let the third through. Each test must collect the
 * errors it has caused with App.TakeErrors, because ProgramTest fails a test that leaves one
 * behind.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Persistency;
using KelvoSDK.OAuth;

namespace Kelvo.Tests;

/// <summary>After each failure the user is told, and gets on with what the window offers.</summary>
public sealed class WayOnTests : ProgramTest
{
    private const string StudioLink = "kelvo://shooting_studio/?characterModelId=1&stageType=ar";

    [Fact]
    public void After_a_failed_save_the_name_is_still_there_to_be_confirmed_and_the_next_character_starts_without_it()
    {
        StartAtHome();
        AskForName();
        Host.Type("Ren");
        // Swapped in only now, so that starting and naming still work and the save alone fails.
        App.Model.persistency.Disk = new FailingDisk(0);
        App.Click("CharacterNaming/Confirm");
        Assert.Single(App.TakeErrors());
        App.Click("Notice/OK");

        App.Model.persistency.Disk = new Disk();
        // Nothing is typed again, so the character can be called Ren only if the failed save left
        // the name in the field.
        App.Click("CharacterNaming/Confirm");
        Assert.True(Main is { ModeIsHome: true, Characters: [{ Name: "Hinata" }, { Name: "Ren" }] });

        AskForName();
        // The counter at 0 shows that the saved name was cleared for the next character.
        Assert.Contains("0/32", App.Texts);

        // Goes through the editor up to the question for a name, the way a user gets there.
        void AskForName()
        {
            App.BeginCharacter();
            Main.ConfirmEditionsAndReturnToHome(default);
            App.Settle();
        }
    }

    [Fact]
    public void A_character_that_cannot_be_built_is_reported_once_each_time_and_the_screens_still_lead_on()
    {
        StartAtHome();
        Main.HomeStudioActionButtonTutorial.CompleteTutorial();
        // Holds on to the model's own collection, so that an entry added or removed here changes
        // what is built at the next return to Home.
        var parts = Main.ModelEditor!.Context.ActiveModel.Transferables;
        Main.PushMode(Mode.Settings);
        Main.SaveWithoutPortrait(Main.SelectedCharacter!.Id);
        // A null entry makes the build of the character fail; it is added while the settings are
        // shown, so the failure comes with the return to Home.
        parts["Broken"] = null!;
        Main.PopMode();
        App.Settle();
        Assert.Contains("Could not show the character", App.Texts);
        App.Keep("notice-avatar");

        App.Click("Notice/OK");
        App.Click("Home/Characters");
        Assert.True(Main is { ModeIsCharacterSelection: true, Notice.IsShown: false });

        Main.PopMode();
        Host.StepUntil(() => Main.Notice.IsShown);
        parts.Remove("Broken");
        // With the entry gone the character can be built, and the notice must go without a click.
        Host.StepUntil(() => !Main.Notice.IsShown);
        // One error for each return to Home, not one for each attempt in between.
        Assert.Equal(2, App.TakeErrors().Count);
    }

    [Fact]
    public void A_data_folder_that_cannot_be_used_is_told_of_before_the_program_ends()
    {
        // App is not touched in this test, so ProgramTest starts no program of its own beside this
        // one.
        using var host = new TestHost();
        // Installed before the start, so that the request to quit is recorded in HasQuit.
        var device = RecordingDevice.Install();
        var entry = Kelvo.Main.Main.Start(RunningProgram.Content, fault: new IOException("The disk is full."));
        host.Step(2);
        Assert.Contains(entry.Owner.ShownTexts(), text => text.Text.EndsWith("The disk is full."));

        host.Click(entry.Owner.FindShown("Notice/OK").Single());
        Assert.True(device.HasQuit);
    }

    [Fact]
    public void The_button_of_a_failed_download_tries_again_until_it_succeeds()
    {
        App.Services.Faults.Answer("/catalog.sha256", 500);
        App.Services.Faults.Answer("/catalog.sha256", 500);
        App.SignIn();
        Host.Click(App.Find("BundleDownloadRetry/OK"));
        // Counts both failures, the one at sign-in and the one after the first click, as none has
        // been taken yet.
        Host.StepUntil(() => App.Errors.Count == 2);
        App.Settle();

        Host.Click(App.Find("BundleDownloadRetry/OK"));
        Host.StepUntil(() => !Main.IsLoggingIn);
        Assert.Equal((Mode.CharacterTypeSelection, Overlay.None), (Main.Mode, Main.ActiveOverlay));
        Assert.Equal(2, App.TakeErrors().Count);
    }

    [Fact]
    public void The_button_of_a_policy_that_did_not_arrive_tries_again_until_the_policy_can_be_accepted()
    {
        StartAtHome();
        Main.User!.IsAgreePrivacyPolicy = false;
        App.Services.Faults.Answer("/mobile_privacy/en.txt", 500);
        App.Services.Faults.Answer("/mobile_privacy/en.txt", 500);
        Main.ReturnToHome();
        for (var failures = 1; failures <= 2; failures++)
        {
            // The count grows by one with each failed fetch; the click after the second failure
            // starts the third, which succeeds.
            Host.StepUntil(() => App.Errors.Count == failures);
            App.Settle();
            App.Click("RetryFetchPrivacyPolicyUpdateText/OK");
        }

        Host.StepUntil(() => Main.ActivePrivacyPolicyConfirmation);
        App.Settle();

        // The service cannot be told without a login, which must not keep the dialog open.
        Authentication.Instance.Logout();
        App.Click("PrivacyPolicyConfirmation/OK");
        Assert.True(Main is { ActiveBackdrop: false, User.IsAgreePrivacyPolicy: true });
        // Two failed fetches and the acceptance that could not be sent without a login.
        Assert.Equal(3, App.TakeErrors().Count);
    }

    [Fact]
    public void A_waiting_link_does_not_hide_why_a_login_has_failed_and_its_stand_in_is_followed_by_Get_started()
    {
        // Arrives before the login and has to wait for it, through a failed login and a refused
        // one.
        App.Entry.OnSendMessageFromNative(StudioLink);
        App.Services.Faults.Answer("/api/account", 500);
        App.SignIn();
        Assert.Equal(Overlay.LoginFailureMessage, Main.ActiveOverlay);
        App.TakeErrors();

        App.Services.TitleData["UpdateRequired"] = "999.0.0";
        App.SignIn();
        Assert.Equal(Overlay.UpdateRequiredMessage, Main.ActiveOverlay);

        App.Services.TitleData["UpdateRequired"] = "0.0.0";
        App.SignIn();
        // Only now is the link followed; its character cannot be loaded, which costs one error.
        Host.StepUntil(() => Main.Toast.Message == "Failed to load player character");
        Assert.Single(App.TakeErrors());
        App.LeaveStage();
        App.Click("FirstCharacterCreationMessage/Confirm");
        Assert.Equal((Mode.CharacterTypeSelection, Overlay.None), (Main.Mode, Main.ActiveOverlay));
    }
}
