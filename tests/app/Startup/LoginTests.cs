/*
 * Checks the login from start to end: its failures, its cancellation, missing services or content,
 * stalled downloads, and what each account keeps. The tests steer the services through
 * App.Services, where Faults answers or stalls requests and TitleData sets the required version,
 * and then log in by App.SignIn or, for the automatic login, by App.Restart. Errors that a test
 * provokes are taken with App.TakeErrors before it ends.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Sheets;
using KelvoCore.AssetStorage;
using Entry = Kelvo.Main.Main;

namespace Kelvo.Tests;

public sealed class LoginTests : ProgramTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whichever_step_of_a_login_fails_the_user_ends_logged_out_on_the_welcome_screen_and_can_sign_in(bool isAutomatic)
    {
        var icon = "";
        // The path of the icon is known only once it is requested, so it is noted during the first
        // sign-in, which must come before the list of steps is built.
        App.Services.Faults.Requested += request => icon = request.Path.Value!.Contains("icon") ? request.Path.Value : icon;
        App.SignIn();
        // The two ways of logging in differ only in their first request: a kept login is checked,
        // a new one fetches a token.
        string[] steps =
        [
            isAutomatic ? "/oauth/introspect" : "/oauth/token", "/api/playfab/user", "/backend/login", "/backend/title-data",
            "/api/account", icon, "/backend/catalog", "/backend/inventory",
        ];
        foreach (var step in steps)
        {
            // Used up by the login that follows, so the sign-in at the end of the round gets
            // through and also leaves the login that the next restart relies on.
            App.Services.Faults.Answer(step, 500);
            if (isAutomatic)
                App.Restart();
            else
                App.SignIn();

            // When the kept login itself cannot be confirmed, the user just finds the welcome
            // screen; a failure at any later step is explained.
            var message = step == "/oauth/introspect" ? Overlay.None : Overlay.LoginFailureMessage;
            Assert.Equal((step, Mode.Welcome, message, false), (step, Main.Mode, Main.ActiveOverlay, Main.IsLoggingIn));
            Assert.Null(App.Model.SelectedUser);
            App.TakeErrors();

            App.SignIn();
            Assert.Equal(Mode.CharacterTypeSelection, Main.Mode);
        }
    }

    [Fact]
    public void A_cancelled_sign_in_and_an_outdated_program_are_told_apart_and_a_failed_daily_request_stops_nothing()
    {
        App.FinishLogin();
        Main.Login(true);
        // A second call while the first is under way must open no second sheet: one Escape leaves
        // none, and one cancellation is counted.
        Main.Login(true);
        Host.StepUntil(() => App.OpenSheet<PrivateSignInViewModel>() is not null);
        Host.Press(Key.Escape);
        App.Settle();
        Assert.True(Main is { ActiveLoginFailureMessage: true, IsNotLoggingIn: true, DeviceSheets.Sheets: [] });
        Assert.Single(App.Device.Analytics, entry => $"{entry}".Contains("click_name=canceled_login screen_name=Welcome"));

        App.Services.TitleData["UpdateRequired"] = "999.0.0";
        App.SignIn();
        Assert.True(Main is { ModeIsWelcome: true, ActiveUpdateRequiredMessage: true, User: null });

        App.Services.TitleData["UpdateRequired"] = "0.0.0";
        // Fails a request that the login does not depend on. No TakeErrors follows, so it must
        // leave no error behind either.
        App.Services.Faults.Answer("/backend/functions", 500);
        App.SignIn();
        Assert.Equal(Mode.CharacterTypeSelection, Main.Mode);

        Main.Escape();
        Assert.True(Main is { ModeIsWelcome: true, User: null });
        // Escape has logged the user out, so the restart finds no login to continue and stays on
        // the welcome screen.
        App.Restart();
        Assert.Equal(Mode.Welcome, Main.Mode);
    }

    [Fact]
    public void Services_that_do_not_start_are_explained_cost_no_login_and_are_looked_for_again()
    {
        App.SignIn();
        var working = App.OpenServices;
        // Posts the error instead of calling back at once, so that it arrives after the call has
        // returned.
        App.OpenServices = (_, onError) => MainThread.Post(() => onError(new IOException("The port is taken.")));
        App.Restart();
        App.Keep("notice-services");
        Assert.True(Main is { ModeIsWelcome: true, IsNotLoggingIn: true });
        Assert.Contains(App.Texts, text => text.Contains("The port is taken."));
        App.ClickText("OK");
        Assert.False(Main.Notice.IsShown);
        Assert.Single(App.TakeErrors());

        App.OpenServices = working;
        Main.Login(false);
        Host.StepUntil(() => App.OpenSheet<PrivateSignInViewModel>() is not null);
        // The kept login survived the start without services: after this restart Ada is logged in
        // without signing in again.
        App.Restart();
        Assert.Equal("Ada", Main.User?.Name);
    }

    [Fact]
    public void Missing_content_is_explained()
    {
        App.Stop();
        // A second program in its own host, pointed at a folder that does not exist; the first is
        // stopped so that the two do not run side by side.
        using var host = new TestHost();
        var main = Entry.Start(Path.Combine(App.DataFolder, "nothing")).ViewModel!;
        host.StepUntil(() => main.ModeIsWelcome);
        Assert.Contains("no built content", main.Notice.Text);
    }

    [Fact]
    public void A_download_that_stalls_offers_a_retry_which_asks_no_second_time()
    {
        App = new RunningProgram(sharesDownloads: false);
        var faults = App.Services.Faults;

        // Whatever comes under the short time stalls, so that none of it can be late by itself and leave a stall behind.
        var stalled = "/catalog.";
        // Reads the variable at each request, so assigning it later changes what stalls: first the
        // catalogue, then the bundles, then nothing, as no path starts with "none".
        faults.Requested += request =>
        {
            if (request.Path.Value!.StartsWith(stalled))
                faults.Stall(request.Path);
        };
        App.BeginSignIn();

        // The icon comes before the catalogue, and must not fall to the short time.
        Main.PropertyChanged += (_, change) =>
        {
            // Takes the change of Quality as the sign that the icon is done; from then on a
            // request may last one second.
            if (change.PropertyName == nameof(Main.Quality))
                App.Model.requestTimeout = TimeSpan.FromSeconds(1);
        };
        App.FinishLogin();
        // The login is not given up during the retry question, so a successful retry can complete
        // it.
        Assert.True(Main is { ActiveBundleDownloadRetry: true, IsLoggingIn: true });

        // The catalogue gets ample time again, so that this round fails on the bundles alone.
        App.Model.requestTimeout = TimeSpan.FromSeconds(30);
        App.Model.bundleTimeout = TimeSpan.FromSeconds(1);
        stalled = "/bundles/";
        Retry();
        Assert.True(Main is { ActiveBundleDownloadRetry: true, IsLoggingIn: true });
        // A download that broke off must not leave a storage that looks ready for use.
        Assert.Null(App.Model.assetStorage);
        Assert.Equal(2, App.TakeErrors().Count);

        App.Model.bundleTimeout = TimeSpan.FromSeconds(180);
        stalled = "none";
        Retry();
        Assert.Equal((Mode.CharacterTypeSelection, Overlay.None), (Main.Mode, Main.ActiveOverlay));

        void Retry()
        {
            // The old question is cleared first. If the retry asked for confirmation again, the
            // progress dialog would not appear and the wait below would fail.
            Main.ActiveOverlay = Overlay.None;
            Main.RetryToDownloadBundlesWithConfirmation();
            Host.StepUntil(() => Main.ActiveBundleDownloadProgress);
            App.FinishLogin();
        }
    }

    [Fact]
    public void The_size_of_a_download_is_told_in_the_unit_that_suits_it()
    {
        (ulong Bytes, string Text)[] sizes =
        [
            (999, "(999.0 B)"), (1000, "(1.0 KB)"), (999_999, "(1000.0 KB)"), (1_234_567, "(1.2 MB)"),
            (1_000_000_000, "(1.0 GB)"),
        ];
        // Units go up by 1000 and are chosen before rounding: 999,999 bytes are 999.999 KB, shown
        // as 1000.0 KB and not as 1.0 MB, while 1,234,567 bytes give 1.2 MB.
        foreach (var (bytes, text) in sizes)
        {
            Main.EagerBundlePreparationInfo = new EagerBundlePreparationInfo([new("base", bytes)]);
            Assert.EndsWith(text, Main.BundleDownloadConfirmationDescription);
        }
    }

    [Fact]
    public void Each_account_has_its_own_characters_and_a_save_leaves_the_other_as_it_was()
    {
        StartAtHome();
        // Ada's whole account as text, so that the comparison further down catches a change in any
        // field that is written.
        var ada = Engine.Files.Json.Write(App.Model.persistency.AllState.Accounts.Single());

        App.SignIn("Bo");
        Assert.True(Main is { ModeIsCharacterTypeSelection: true, Characters: [], ModelEditor: null });
        // Saves while Bo has no character and no editor; this must succeed and invent no model for
        // him.
        Assert.True(Main.SaveState(skipThumbnails: true));
        Assert.Null(App.Model.persistency.AllState.Accounts[0].EditingModel);
        App.MakeCharacter("Ren", CharacterType.Male);
        App.Restart();
        Assert.Equal(["Bo", "Ada"], Main.Users.Select(user => user.Name));
        Assert.All(Main.Users, user => Assert.NotNull(user.Image));
        // Accounts are ordered by latest login, so Ada has moved from the only place to index 1,
        // behind Bo.
        Assert.Equal(ada, Engine.Files.Json.Write(App.Model.persistency.AllState.Accounts[1]));

        App.SignIn("Ada");
        Assert.True(Main is { ModeIsHome: true, Characters: [{ Name: "Hinata" }], Users: [{ Name: "Ada" }, { Name: "Bo" }] });
    }

    [Fact]
    public void A_new_privacy_policy_is_put_to_the_user_on_Home_until_they_accept_it()
    {
        StartAtHome();
        Main.User!.IsAgreePrivacyPolicy = false;
        // A success with no body counts as a failure here, or the user would be asked to accept an
        // empty policy.
        App.Services.Faults.Answer("/mobile_privacy/en.txt", 200);
        Main.ReturnToHome();
        Host.StepUntil(() => Main.ActiveRetryFetchPrivacyPolicyUpdateText);
        Assert.StartsWith("Response body was empty, URL=", App.TakeErrors().Single().Text);

        Main.UpdatePrivacyPolicyConfirmation();
        Host.StepUntil(() => Main.ActivePrivacyPolicyConfirmation);
        Assert.False(string.IsNullOrEmpty(Main.LatestPrivacyPolicyUpdateText));

        var isPosted = false;
        // Stays true once the request was seen, whatever requests follow it.
        App.Services.Faults.Requested += request => isPosted |= request.Path.Value!.EndsWith("agreement_accept");
        Main.AgreePrivacyPolicy();
        // The acceptance is sent in the background, so the test waits for the request itself.
        Host.StepUntil(() => isPosted);
        Assert.True(Main.User.IsAgreePrivacyPolicy);
    }

    [Fact]
    public void The_news_are_fetched_again_when_the_window_comes_to_the_front()
    {
        var fetches = 0;
        Main.Announcement.PropertyChanged += (_, change) => fetches += change.PropertyName == "Articles" ? 1 : 0;
        // The first fetch must be over before the fault is set, or it would be the one to fail.
        Host.StepUntil(() => fetches == 1);
        App.Services.Faults.Answer("/api/mobile/news", 500);
        // Focus has to be lost first, so that gaining it is a change; the error then proves that a
        // new request was made.
        Host.SetFocus(false);
        Host.SetFocus(true);
        Host.StepUntil(() => Main.Announcement.HasError);
        Assert.Single(App.TakeErrors());
    }
}
