/*
 * Walks one program per language through its screens in a single long test, because later screens
 * need the accounts, characters and models made on the way. The local functions share App and the
 * walk, and each closes what it opened so that the next finds the expected screen. ScreenWalk
 * gathers the faults as it goes, and only the assert at the end fails, so one run names them all.
 * Moving a step can change what a later look shows.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Sheets;
using static Kelvo.Main.Overlay;

namespace Kelvo.Tests;

/// <summary>All screens, dialogs and sheets outside editor and stage, with little in them and with too much.</summary>
public sealed class ShellWalkTests : ScreenTest
{
    private const string LongName = "A name for a character that is far too long to fit on one line of a tall window";
    private const string LongJapaneseName = "どんなに縦長のウィンドウでも一行にはとても収まりきらないほど長い名前のキャラクター";

    [Theory]
    [InlineData("en")]
    [InlineData("ja")]
    public void Every_screen_and_dialog_can_be_read_and_used_in_every_window(string language)
    {
        // Must come before the walk is made, since the walk holds on to the program that it is
        // given.
        App = new(language);
        var walk = new ScreenWalk(App, language, smallestButton: 18);
        App.FinishLogin();
        // The look waits until the showcase camera is on, so that the page is judged with its
        // preview.
        Host.StepUntil(() => App.Model.welcome.welcomeShowcaseManager.PreviewCameraController?.Camera is { Enabled: true });
        walk.Look("welcome", "Screens/Welcome");
        LookAtSignIn();
        App.SignIn();
        walk.Look("character-types");

        App.MakeCharacter(language == "en" ? LongName : LongJapaneseName, CharacterType.Male);
        App.MakeCharacter();
        // Has to come before MakeModel, while the selected character still has a single model.
        LookAtMode(Mode.ModelSelection, "models-one");
        MakeModel(language == "en" ? LongName : LongJapaneseName);
        walk.Look("home-hint", "Home/Hint");
        // The hint goes with this click, so it is looked at before and the bare Home after.
        App.Click("Hint");
        walk.Look("home");
        LookAtNews();
        foreach (var mode in new[]
        {
            Mode.CharacterSelection, Mode.ModelSelection, Mode.Settings, Mode.Quality, Mode.About, Mode.Licenses,
            Mode.ShareVRMUpload, Mode.Splash,
        })
            LookAtMode(mode, $"{mode}");

        LookAtStudio();
        LookAtDialogs();
        LookAtMessages();
        // Fills the list of accounts with a short Japanese name and one of 32 wide letters. Comes
        // late, because signing in changes the user that the looks above depend on.
        foreach (var name in (string[])["さくら", new('W', 32)])
            App.SignIn(name);

        Main.ReturnToWelcome();
        LookAtMode(Mode.Accounts, "accounts");
        walk.AssertNoFaults();

        void LookAtSignIn()
        {
            OpenSignIn();
            walk.Look("sheet-sign-in");
            // Signs in at the services directly, behind the program's back, so the first look has
            // the sheet without these names and the second opening comes after they exist.
            foreach (var name in (string[])["Ada", "さくら", new('W', 32), "Grace", "Lin", "Mio"])
                App.Services.SignIn(name);

            Host.Press(Key.Escape);
            App.Settle();
            var sheet = OpenSignIn();
            sheet.Name = "Kelvo";
            sheet.Confirm();
            // The name is refused by the service, so the error appears only some steps after
            // Confirm.
            Host.StepUntil(() => sheet.HasError);
            walk.Look("sheet-sign-in-refused");
            Host.Press(Key.Escape);
            App.Settle();
        }

        PrivateSignInViewModel OpenSignIn()
        {
            Main.ActiveOverlay = None;
            Main.Login(unloadUnusedAssetsBeforeLogin: false);
            Host.StepUntil(() => App.OpenSheet<PrivateSignInViewModel>() is not null);
            App.Settle();
            return App.OpenSheet<PrivateSignInViewModel>()!;
        }

        // Leaves the mode again after the look, so calls can follow one another from the same
        // starting screen.
        void LookAtMode(Mode mode, string name)
        {
            Main.PushMode(mode);
            App.Settle();
            walk.Look(name);
            Main.PopMode();
            App.Settle();
        }

        void LookAtNews()
        {
            // Lets a running fetch end first; otherwise it could take the 500 that is meant for
            // UpdateArticles.
            Host.StepUntil(() => !App.Model.announcement.IsFetching);
            App.Services.Faults.Answer(NewsPath, 500);
            Main.Announcement.UpdateArticles();
            Host.StepUntil(() => App.Errors.Count > 0);
            App.TakeErrors();
            LookAtMode(Mode.Announcement, "news-error");
            // Every third title is long: 3, 6, 9 and 12 of the 14, so short and wrapped rows stand
            // next to each other.
            var titles = Enumerable.Range(1, 14).Select(number => number % 3 > 0 ? $"Kelvo {number}" : $"{number} {LongName}");
            ReceiveNews([.. titles]);
            LookAtMode(Mode.Announcement, "news");
            ReceiveNews();
            LookAtMode(Mode.Announcement, "news-none");
        }

        void LookAtStudio()
        {
            App.OpenStudio();
            walk.Look("studio");
            Main.Studio.StageTypes[0].Select();
            App.Settle();
            walk.Look("studio-ar");
            // The download stands still until release is called, which keeps the progress view up
            // for all the windows of the look. The hold must be in place before the entry begins.
            var release = App.HoldDownload("world-atelier");
            App.BeginEntry(RunningProgram.Atelier);
            var message = Main.Messages.Main.Studio.StudioViewModel.DownloadingWorld;
            Host.StepUntil(() => Main.Studio.DownloadingSceneMessage == message);
            Host.Step(40);
            walk.Look("studio-download", "StudioSelection/Downloading");
            release();
            Main.Studio.StageTypes[0].Select();
            Host.StepUntil(() => Main.ModeIsStage);
            App.FinishEntry();
            App.LeaveStage();
            // The error view is raised by hand through the view model, with no download behind it,
            // and so must also be taken down by hand.
            Main.Studio.WorldDownloadErrorReason = Main.Messages.Main.View.MainTransform.BundleDownloadRetry.Description;
            Main.Studio.IsShowingWorldDownloadError = true;
            App.Settle();
            walk.Look("studio-error", "StudioSelection/DownloadError");
            Main.Studio.IsShowingWorldDownloadError = false;
            Main.PopMode();
            App.Settle();
        }

        void LookAtDialogs()
        {
            // Sixty lines are more than a window holds, and 0.4 gives a partly filled bar. Both
            // are set before the loop, whose dialogs show them.
            Main.LatestPrivacyPolicyUpdateText = string.Join('\n', Enumerable.Range(1, 60).Select(line => $"Clause {line}"));
            Main.BundleDownloadProgress.Progress = 0.4f;
            // Takes the values from the enum, so a new overlay is looked at without a change here,
            // provided that its element is found under Dialogs by the same name.
            foreach (var overlay in Enum.GetValues<Overlay>().Except([None]))
            {
                Main.ActiveOverlay = overlay;
                App.Settle();
                walk.Look($"dialog-{overlay}", overlay is Drawer or Share ? $"{overlay}" : $"Dialogs/{overlay}");
                Main.ActiveOverlay = None;
                App.Settle();
            }

            using var redirect = new LoopbackRedirect();
            // The callbacks do nothing, since the sheet is only looked at and then closed with
            // Escape.
            Main.DeviceSheets.ShowSignIn(redirect, new("https://kelvo.example/oauth/authorize?state=1", _ => { }, () => { }));
            App.Settle();
            walk.Look("sheet-browser");
            Host.Press(Key.Escape);
            App.Settle();
            Main.DeviceSheets.ShowAddress(new Uri("https://kelvo.example/character_models/4711?source=window"), false);
            App.Settle();
            walk.Look("sheet-address");
            Host.Press(Key.Escape);
            App.Settle();
        }

        void LookAtMessages()
        {
            var texts = Main.Messages.Main;
            var notice = texts.Notice.SaveFailed;
            Main.Notice.Show(notice.Title, notice.Description, "/home/ada/Kelvo/files/appstate");
            App.Settle();
            walk.Look("notice");
            Main.Notice.Close();
            Main.VRMUploadingMessage.Show();
            App.Settle();
            walk.Look("upload-banner");
            Main.VRMUploadingMessage.Hide();
            Main.Toast.ShowAndForget(texts.Studio.Stage.PhotoViewModel.TextureDownloadSucceeded);
            // A toast is given a fixed number of steps in place of App.Settle, and nothing here
            // takes it down before the warning follows.
            Host.Step(20);
            walk.Look("toast");
            Main.Toast.ShowWarningAndForget(texts.MainViewModel.LoadModelFailed.Toast);
            Host.Step(20);
            walk.Look("toast-warning");
        }
    }
}
