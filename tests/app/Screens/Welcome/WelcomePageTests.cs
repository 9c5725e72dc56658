/*
 * Checks the welcome page and its list of accounts through clicks in the running program,
 * including what remains on the device and at the services after a deletion. The tests start
 * either signed out, with FinishLogin, or at Home with an account. Login faults are set before the
 * sign-in that is to meet them. The last test needs no page on show: it builds the splash view
 * itself to follow the life of its material.
 */
using Kelvo.Main;
using Kelvo.Main.View;

namespace Kelvo.Tests;

public sealed class WelcomePageTests : ScreenTest
{
    private const string NoAccounts = "There are no accounts on this device.";

    /// <summary>
    /// The two cases sit on the border: one pixel narrower than high is tall, while a square is
    /// already wide.
    /// </summary>
    [Theory]
    [InlineData(299, 300, "Tall")]
    [InlineData(300, 300, "Wide")]
    public void Exactly_one_arrangement_is_shown_and_its_Start_asks_for_the_agreement(int width, int height, string shown)
    {
        App.FinishLogin();
        Resize(width, height);

        // The name "Start" is found once only if the other arrangement is not shown.
        Assert.Equal(App.Find($"{shown}/Start"), Assert.Single(App.FindAll("Start")));
        App.Click("Start");
        Assert.Equal(Overlay.UserAgreement, Main.ActiveOverlay);
        Assert.Single(App.Device.Analytics, entry => entry.ToString().Contains("welcome_start"));
    }

    [Fact]
    public void While_a_login_runs_neither_button_does_anything()
    {
        App.Services.Faults.Stall("/backend/login");
        App.BeginSignIn();
        // The sheet closes once the name is handed over; the stalled request then keeps the login
        // running while the buttons are clicked.
        Host.StepUntil(() => App.OpenSheet<Sheets.SheetViewModel>() is null);
        App.Settle();

        App.Click("Start");
        App.ClickText("Manage accounts");

        Assert.Equal((Mode.Welcome, Overlay.None, true), (Main.Mode, Main.ActiveOverlay, Main.IsLoggingIn));
    }

    [Fact]
    public void An_account_whose_login_has_failed_late_can_be_deleted()
    {
        StartAtHome();
        // Hooked in after StartAtHome, so the first login succeeds and the next one fails at its
        // icons. The answer is set anew at each matching request, so trying again does not help.
        App.Services.Faults.Requested += request =>
        {
            if (request.Path.Value!.Contains("icon"))
                App.Services.Faults.Answer(request.Path, 500);
        };
        App.SignIn();
        Assert.Equal((Mode.Welcome, Overlay.LoginFailureMessage), (Main.Mode, Main.ActiveOverlay));
        App.TakeErrors();

        Main.Users.Single().Delete();
        Assert.Empty(Main.Users);
        Assert.Empty(App.Model.persistency.AllState.Accounts);
    }

    [Fact]
    public void The_list_of_accounts_says_that_there_are_none()
    {
        App.FinishLogin();
        App.ClickText("Manage accounts");
        App.Keep("accounts-none");

        Assert.Contains(NoAccounts, App.Texts);
    }

    [Fact]
    public void The_accounts_are_listed_latest_first_and_a_deleted_one_loses_its_row()
    {
        StartAtHome();
        App.SignIn("Bo");
        Main.SaveState(skipThumbnails: true);
        App.Click("Back");
        Assert.Equal((Mode.Welcome, null), (Main.Mode, Main.User));
        App.ClickText("Manage accounts");
        // Intersect keeps the order of App.Texts, so this compares the order on the page and not
        // that of the names given.
        Assert.Equal(["Bo", "Ada"], App.Texts.Intersect(["Ada", "Bo"]));
        Assert.DoesNotContain(NoAccounts, App.Texts);

        // Rows run latest first, so index 1 is Ada, the older account.
        App.Click(App.FindAll("Trash")[1]);
        Assert.Equal((Overlay.DeleteAccountDataConfirmation, "Ada"), (Main.ActiveOverlay, Main.UserToDelete!.Name));
        App.Click("DeleteAccountDataConfirmation/Confirm");

        Assert.Single(App.FindAll("Trash"));
        App.Click("Back");
        Assert.Equal(Mode.Welcome, Main.Mode);
        // The services drop the account some steps after the row is gone; restarting before that
        // could cut the deletion short.
        Host.StepUntil(() => App.Services.Records.Accounts.Names() is ["Bo"]);
        App.Restart();
        Assert.Equal("Bo", Assert.Single(Main.Users).Name);
        Main.Login(unloadUnusedAssetsBeforeLogin: false);
        // The sheet opens before its names have arrived, so the wait is for the names as well.
        Host.StepUntil(() => App.OpenSheet<Sheets.PrivateSignInViewModel>() is { HasKnownNames: true });
        Assert.Equal("Bo", Assert.Single(App.OpenSheet<Sheets.PrivateSignInViewModel>()!.KnownNames).Name);
    }

    [Fact]
    public void A_page_has_one_copy_of_the_sky_which_drifts_and_goes_with_it()
    {
        var shared = Main.Resources.SplashScreenMaterial;
        var page = new SplashTransform { BindingContext = Main };
        var copy = page.SplashScreenMaterial!;
        // Unbinding and binding again must keep the same copy, or the drift would start over and
        // the old copy be left behind.
        page.BindingContext = null;
        page.BindingContext = Main;
        page.Place(App.Entry.Owner);
        Host.Step();
        var before = copy.GetFloat("_Seconds");
        Host.Step(60);

        Assert.Same(copy, page.SplashScreenMaterial);
        Assert.True(copy.GetFloat("_Seconds") > before);
        page.Destroy();
        Host.Step();
        Assert.Equal((false, true, null), (copy.IsAlive, shared.IsAlive, page.SplashScreenMaterial));
        // The seconds were written to the copy alone; in the shared material they would reach
        // other users of it.
        Assert.Empty(shared.Floats);
    }
}
