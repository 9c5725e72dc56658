/*
 * Sends a random user through the program in rounds, each beginning at Home with one of the
 * openings and going on with a number of random acts, while the services fall ill and recover.
 * After each act Check fails the round if confirmed work is lost or an error is logged that
 * nothing excuses. A round ends with the services well and the user finding a way back. One
 * Random, made from the seed, drives the order of rounds, the user and the services. A failed
 * round is recorded and the program started afresh, so that the others still run, and the test
 * fails at the end with all that was gathered.
 */
using System.Net.WebSockets;
using System.Text.Json;
using Kelvo.Backend;
using Kelvo.Engine.Files;

namespace Kelvo.Tests;

/// <summary>
/// A restless user goes through the whole program while the services sometimes fail. RESTLESS_SEED and RESTLESS_ACTS give
/// another run, or a longer one.
/// </summary>
public sealed class RestlessUserTests : ProgramTest
{
    /// <summary>What is logged, without a cause, when a room's members are refused the licence for a model.</summary>
    private const string RefusedLicense = "プレイヤーキャラクターのアップロードに失敗しました";

    /// <summary>
    /// Looked for anywhere in a message or log text, and excused only if the services have failed
    /// since they were last forgotten.
    /// </summary>
    private static readonly string[] Complaints =
        ["NETWORK_ERROR", "HTTP_ERROR", "JSON_DESERIALIZE_ERROR", "ConnectionError", "ServiceUnavailable"];

    /// <summary>
    /// Beginnings of exception messages that are excused even while the services are well.
    /// </summary>
    private static readonly string[] Expected =
    [
        // A model that is edited while it is being uploaded ends the upload, and the user is told.
        "The selected model is not the one that is exported.",

        // The disk has refused a save, and the user is told.
        "No space left on device",
    ];

    /// <summary>
    /// The seed repeats the random draws but not the timing, since waits depend on the clock. A
    /// missing or unreadable setting gives the number here.
    /// </summary>
    private readonly int seed = Setting("RESTLESS_SEED", 21), acts = Setting("RESTLESS_ACTS", 12);
    private readonly List<string> faults = [];
    private Random random = null!;
    private RestlessUser user = null!;
    private RestlessServices services = null!;
    private ConfirmedWork work = null!;

    private static ITestOutputHelper Output => TestContext.Current.TestOutputHelper!;

    [Fact]
    public void Whatever_is_pressed_no_work_is_lost_and_a_way_leads_back()
    {
        random = new Random(seed);
        App = RunningProgram.AtHome();
        var links = Links(App.PublishSamples()[0], Host.Await<string>(App.Model.studio.LoadMultiplayVersionId));
        user = new RestlessUser(App, random, links);
        services = new RestlessServices(App, random);
        work = new ConfirmedWork(App);
        var openings = Openings(links);
        random.Shuffle(openings);
        foreach (var (name, open) in openings)
        {
            try
            {
                Round(name, open);
            }
            catch (Exception error)
            {
                // The count names what is kept, so this comes before the fault is added: the first
                // failure of seed 21 is 21-0.
                App.Keep($"restless/{seed}-{faults.Count}");
                faults.Add($"{error}\nThe last acts were:\n{user.TakeStory()}");
                Output.WriteLine(faults[^1]);
                // The services must be well before the program can log in again. The errors and
                // the work of the failed round are then dropped, or they would count against the
                // next one.
                services.Recover();
                App.Kill();
                App.FinishLogin();
                App.TakeErrors();
                work.Forget();
            }
        }

        // Written after a successful run as well, since it shows which corners the openings fail
        // to reach.
        Output.WriteLine(user.Missed);
        if (faults.Count > 0)
            Assert.Fail($"Seed {seed}, {acts} acts a round: {string.Join("\n\n", faults)}");
    }

    private static int Setting(string name, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(name), out var value) ? value : otherwise;

    /// <summary>
    /// The first link opens the studio with a sample model, and openings rely on its place at index
    /// 0. The others are one room link and three variations of it: a longer asset id, another
    /// number after world, and a stage named Nowhere.
    /// </summary>
    private static string[] Links(string modelId, string assetId)
    {
        var room = $"local/{new string('a', 32)}?assetId={assetId}";
        return
        [
            $"kelvo://shooting_studio/?characterModelId={modelId}&stageType={RunningProgram.AR}",
            $"kelvo://world/1/{RunningProgram.Atelier}/{room}", $"kelvo://world/1/{RunningProgram.Atelier}/{room}0",
            $"kelvo://world/2/{RunningProgram.Atelier}/{room}", $"kelvo://world/1/Nowhere/{room}",
        ];
    }

    /// <summary>Short ways from Home into every corner, without which a run of this length would miss most of them.</summary>
    private (string Name, Action Open)[] Openings(string[] links) =>
    [
        ("a new account", () => App.SignIn($"Ren {random.Next(1000)}")),
        ("a new account with a link", () =>
        {
            Main.ReturnToWelcome();
            user.Paste(links[0]);
            App.SignIn($"Mio {random.Next(1000)}");
        }),
        ("Welcome", () => Click("Home/OpenDrawer", "Drawer/Settings", "Settings/Logout", "LogoutConfirmation/Confirm")),
        ("a download", () =>
        {
            // With these files gone from the cache, the sign-in has to ask for a download. It is
            // only begun here, because it cannot end before that question is answered.
            Directory.Delete(Path.Combine(Folders.Cache, "KelvoCoreAB", "KelvoCoreEager"), recursive: true);
            App.BeginSignIn($"Kai {random.Next(1000)}");
            Host.StepUntil(() => Main.ActiveBundleDownloadConfirmation);
        }),
        ("a new privacy policy", () =>
        {
            Main.User!.IsAgreePrivacyPolicy = false;
            Main.ReturnToHome();
            Host.StepUntil(() => Main.ActivePrivacyPolicyConfirmation);
        }),
        ("eye colours", () =>
        {
            EditEyes();
            Click("EyeColorSetAddItemCellTransform", "ColorAddItemCellTransform");
        }),
        ("sliders", () =>
        {
            EditEyes();
            Click("ConfigurationOptionCellTransform");
        }),
        ("clothes", () => Click("Home/ClothingEditor")),
        ("a refused save", () =>
        {
            Click("Home/ClothingEditor");
            // Only a preset that is not yet selected makes a change that Confirm has to save.
            App.Click(App.Presets.Find(preset => !preset.Option.IsSelected).Cell);
            // Has to come after the edit and before the confirmation that the disk refuses.
            work.LookBeforeRefusal();
            App.Model.persistency.Disk = new FailingDisk(0);
            Click("Confirm");
        }),
        ("a new model", () => OpenModels("Add")),
        ("another name", () => OpenModels("Rename")),
        ("one character less", () =>
        {
            App.MakeCharacter("Second");

            // An invitation that nobody has answered is shown again.
            App.ClearHome();
            Click("Home/Characters", "CharacterSelection/Delete");
        }),
        ("sharing", () => Click("Home/Share")),
        ("a logout during an upload", () =>
        {
            // Answers are held back so that the upload is still under way when the user logs out.
            // Recovering afterwards releases them, and they arrive when the account that asked has
            // gone.
            services.SlowDown();
            Main.Share.CharacterShare.Send();
            user.Wait(seconds: 1);
            Main.ReturnToWelcome();
            services.Recover();
            App.SignIn(random.Next(2) == 0 ? "Ada" : "Ben");
        }),
        ("settings", () => Click("Home/OpenDrawer", "Drawer/Settings")),
        ("licences", () => Click("Home/OpenDrawer", "Drawer/About", "About/List/Content/Licenses")),
        ("a link", () => user.Paste(links[random.Next(links.Length)])),
        ("a link under an overlay", () =>
        {
            Click(random.Next(2) == 0 ? "Home/OpenDrawer" : "Home/Share");
            user.Paste(links[0]);
        }),
        ("AR", () => Enter(RunningProgram.AR)),
        ("town", () => Enter(RunningProgram.TutorialWorld)),
        ("room", () => Enter(RunningProgram.Atelier, multiplay: true)),
        ("a lost room", () =>
        {
            Enter(RunningProgram.Atelier, multiplay: true);
            // Breaks the room entered last, so the entry has to come first. The program may then
            // show a backdrop or leave the stage; either will do.
            services.CloseRoom();
            Host.StepUntil(() => App.Stage.ShowBackdrop || !Main.ModeIsStage);
        }),
        ("a room out of reach", () =>
        {
            // Applies to the next request for a room and so must be set before the entry.
            services.RefuseRoom();
            Enter(RunningProgram.Atelier, multiplay: true);
        }),
        ("filters", () => Enter(RunningProgram.Atelier, false, "Photo", "Filters", "Custom")),
        ("posting", () => Enter(RunningProgram.Atelier, false, "Photo", "Shutter", "Upload")),
    ];

    private void Click(params string[] paths) => Array.ForEach(paths, App.Click);

    private void OpenModels(string button)
    {
        // A click on a character's tile opens it only if it is the one in the middle.
        Click("Home/Characters");
        Main.PushMode(Kelvo.Main.Mode.ModelSelection);
        App.Settle();
        Click($"ModelSelection/{button}");
    }

    private void EditEyes()
    {
        Click("Home/ModelEditor", "Face");
        App.Click(App.CategoryCell("EyeballSet"));
    }

    private void Enter(string stage, bool multiplay = false, params string[] paths)
    {
        App.BeginEntry(stage, multiplay);
        // Returns early once all is calm or a question is open, and does not demand that the entry
        // succeeded, so a refused room passes too.
        user.Wait(seconds: 200);
        foreach (var path in paths)
        {
            Host.StepUntil(() => App.TryFind(path) is not null);

            // An invitation from an earlier round may have come late, and would take the click.
            Main.ActiveOverlay = Kelvo.Main.Overlay.None;
            App.Click(path);
        }
    }

    private void Round(string name, Action open)
    {
        GoHome();
        // What the last round left behind is judged before the services are forgotten, as late
        // answers may still have logged errors that only their failure excuses.
        Check();
        services.Forget();
        user.Tell($"--- {name}");
        open();
        Check();
        for (var act = 0; act < acts; act++)
        {
            // The services change first, so that the act meets their new state. The work is looked
            // at before the act and checked after it.
            user.Tell(services.Change());
            work.Look();
            user.Act();
            Check();
        }

        // From here on the services are well, so a way back that cannot be found is not their
        // doing.
        user.Tell(services.Recover());
        work.Look();
        // One round in three ends with a kill, two in nine with an orderly restart, and the other
        // four in nine go on as they are. A login that follows the kill is left for FindWayBack to
        // wait for.
        if (random.Next(3) == 0)
        {
            user.Tell("(the program is killed and starts again)");
            App.Kill();
        }
        else if (random.Next(3) == 0)
        {
            user.Tell("(the window is closed and opened again)");
            App.Stop();
            App.Start();
        }

        if (!user.FindWayBack())
            Assert.Fail("There is no way back to Home or Welcome");

        Check();
    }

    /// <summary>
    /// Brings any state back to a common start. Signing in may still not lead Home if the account
    /// has no character, so the mode is asked a second time before one is made.
    /// </summary>
    private void GoHome()
    {
        if (!Main.ModeIsHome)
            App.SignIn();

        if (!Main.ModeIsHome)
            App.MakeCharacter();

        Host.Resize(1100, 800);
        App.ClearHome();
        work.Forget();
    }

    private void Check()
    {
        if (work.FindLoss() is { } loss)
            Assert.Fail(loss);

        // Taking the errors empties the list, so each is judged once. All are told to the story
        // before any of them fails the round.
        var errors = App.TakeErrors();
        foreach (var error in errors)
            user.Tell($"(logged: {error.Exception?.GetType().Name} {error.Exception?.Message ?? error.Text})");

        if (errors.FirstOrDefault(error => !IsExpected(error)) is { } unexpected)
            Assert.Fail(unexpected.Exception?.ToString() ?? unexpected.Text);
    }

    private bool IsExpected(Engine.LogEntry error) =>
        (services.HaveFailed && IsFailedService(error)) || Expected.Any($"{error.Exception?.Message}".StartsWith);

    /// <summary>Whether the program has told the log that a service did not answer as it should, which is no fault.</summary>
    private static bool IsFailedService(Engine.LogEntry error)
    {
        // Follows the chain of causes, so a failed request counts even when wrapped in other
        // exceptions. The refused licence counts only where it has no cause of its own; otherwise
        // that cause is judged next.
        for (var cause = error.Exception; cause is not null; cause = cause.InnerException)
        {
            if (cause is HttpRequestException or IOException or OperationCanceledException or TimeoutException or JsonException
                or WebSocketException or BackendErrorException or { InnerException: null, Message: RefusedLicense }
                || Complaints.Any(cause.Message.Contains))
                return true;
        }

        // Reached when no cause has matched or when the entry has no exception at all, so that
        // only its text can tell.
        return Complaints.Any(error.Text.Contains);
    }
}
