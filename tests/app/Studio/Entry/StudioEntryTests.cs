/*
 * Drives the way from Home through the list of stages onto a stage and back, with clicks, keys,
 * drags and simulated failures of the services. A test starts the program past its hint, begins an
 * entry with BeginEntry or EnterStage, and steps the host until the state it needs has come.
 * EnterStage goes through to the finished stage, whereas BeginEntry leaves the entry open, so that
 * a test can disturb it and call FinishEntry later. Repeated visits within one test show whether
 * an earlier visit has left anything behind.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main;
using Kelvo.Studio.Player;
using static Kelvo.Testing.RunningProgram;

namespace Kelvo.Tests;

public sealed class StudioEntryTests : ScreenTest
{
    [Theory]
    [InlineData("en", 420, 760)]
    [InlineData("ja", 1100, 620)]
    public void The_cards_are_chosen_by_click_or_drag_and_only_worlds_offer_a_room(string language, int width, int height)
    {
        StartPastHint(language);
        Resize(width, height);
        App.Click("Home/Studio");
        App.Keep($"studio/entry-{language}");
        var studio = Main.Studio;
        Assert.Equal([AR, TutorialWorld, Atelier], studio.StageTypes.Select(type => type.Identifier));
        // Index 1 is the tutorial world, and since it is a world, the button for a room is shown.
        Assert.Equal((1, true), (studio.SelectedStageTypeIndex, IsShown("Multiplay")));
        // Measured while both buttons are visible, for the comparison with the single wide button
        // that AR gets.
        var (alone, together) = (App.Find("Singleplay").WorldArea, App.Find("Multiplay").WorldArea);

        Host.Click(App.FindAll("Card")[0].WorldArea.Max - new Vector2(20));
        App.Settle();
        App.Keep($"studio/entry-ar-{language}");
        Assert.Equal((true, false), (App.Texts.Contains("AR"), IsShown("Multiplay")));
        var whole = App.Find("Singleplay").WorldArea;
        // The lone button must reach from the old left edge of Singleplay to the old right edge of
        // Multiplay, so it takes over the freed space.
        AssertNear(new Vector3(alone.X, together.XMax, 0), new Vector3(whole.X, whole.XMax, 0), within: 1);

        var card = App.FindAll("Card")[0].WorldArea;
        // The chosen card has to lie in the middle: at a width of 420 its centre must be between
        // 207 and 213.
        Assert.InRange(card.Center.X, width / 2f - 3, width / 2f + 3);
        // The drag covers two card widths to the left, which leads from index 0 to index 2.
        Host.Drag(card.Center + new Vector2(card.Width, 0), card.Center - new Vector2(card.Width, 0), restFrames: 20);
        App.Settle();
        Assert.Contains(studio.StageTypes[2].Name, App.Texts);

        App.Click("StudioSelection/Back");
        Assert.Equal(Mode.Home, Main.Mode);
    }

    [Fact]
    public void The_keys_alone_choose_a_stage_and_enter_it()
    {
        StartPastHint();
        App.OpenStudio();
        // The list opens with index 1 chosen, so Left moves to index 0, which is AR, as the type
        // of the stage confirms at the end.
        foreach (var key in new[] { Key.Tab, Key.Tab, Key.Left, Key.Tab, Key.Enter })
        {
            Host.Press(key);
            App.Settle();
        }

        Host.StepUntil(() => Main.ModeIsStage);
        Assert.IsType<Kelvo.Main.Studio.Stage.ARModel>(App.CurrentStage);
    }

    [Theory]
    [InlineData(AR)]
    [InlineData(Atelier)]
    public void The_users_character_comes_onto_the_stage_moves_there_and_is_back_on_Home_afterwards(string stage)
    {
        StartPastHint();
        // The second round would show anything that the first failed to clean up or to restore.
        for (var visit = 0; visit < 2; visit++)
        {
            App.Click("Home/Studio");
            Main.Studio.StageTypes.Single(type => type.Identifier == stage).Select();
            App.Settle();
            Host.Click(App.Find("Singleplay"));
            App.FinishEntry();
            App.Keep($"studio/on-{stage}");
            // The character on Home is hidden while its copy stands on the stage.
            Assert.Equal((Mode.Stage, false), (Main.Mode, Main.IsCurrentModelActive));

            var head = App.Avatar.GetComponent<Animator>()!.GetBone(HumanBone.Head)!;
            var start = head.Transform.Position;
            App.Stage.Move(Vector3.UnitX);
            Host.Step(30);
            Assert.True(Vector3.Distance(start, head.Transform.Position) > 0.2f);

            // Escape must not end a visit; only leaving the stage does.
            Host.Press(Key.Escape);
            App.Settle();
            Assert.Equal(Mode.Stage, Main.Mode);

            App.LeaveStage();
            App.Click("StudioSelection/Back");
            // After the return the stage's character is destroyed, the one on Home is visible
            // again and the animation data has been let go.
            Assert.Equal((false, true, null), (head.IsAlive, Main.IsCurrentModelActive, App.Model.studio.AnimationData));
        }
    }

    [Fact]
    public void Each_download_that_fails_is_named_and_can_be_tried_again()
    {
        StartPastHint();
        App.Services.Faults.Answer(AddressTablePath, 503);
        App.Click("Home/Studio");
        Assert.Equal((Mode.Home, Overlay.StudioFetchFailedMessage), (Main.Mode, Main.ActiveOverlay));
        Assert.Single(App.TakeErrors());

        (string Bundle, string Reason)[] cases =
        [
            ("animations", "animation data"),
            ("photo", "common data"),
            ("world-common", "common data"),
            ("world-atelier", "the 3D photo studio."),
        ];
        // The bundles fail in turn, and each later round needs the earlier ones to load. So when
        // "photo" fails in the second round, "animations" has just been fetched successfully on
        // its second try.
        foreach (var (bundle, reason) in cases)
        {
            App.FailDownload(bundle);
            App.BeginEntry(Atelier);
            Host.StepUntil(() => !Main.Studio.IsDownloadingScene);
            App.Settle();
            Assert.Contains(App.Texts, text => text.StartsWith($"Failed to download {reason}", StringComparison.Ordinal));
            Assert.Single(App.TakeErrors());
            App.Keep("studio/entry-failed");
            App.Click("DownloadError/OK");
            Assert.False(IsShown("DownloadError"));
        }

        App.FailDownload("world-atelier");
        App.BeginEntry(Atelier);
        Host.StepUntil(() => Main.Studio.IsShowingWorldDownloadError);
        Assert.Single(App.TakeErrors());
        // Here Escape takes the place of the OK button, and the dialog must not turn up again on
        // the next visit.
        Host.Press(Key.Escape);
        Assert.Equal(Mode.Home, Main.Mode);

        App.EnterStage(Atelier);
        App.LeaveStage();
        Assert.False(IsShown("DownloadError"));
    }

    [Fact]
    public void A_running_entry_cannot_be_walked_away_from()
    {
        StartPastHint();
        var release = App.HoldDownload("animations");
        App.BeginEntry(AR);
        // Neither the button nor the key may end the entry while its download is held. The
        // progress text is still there afterwards, and the entry completes once the download is
        // released.
        App.Click("StudioSelection/Back");
        Host.Press(Key.Escape);
        App.Settle();
        App.Keep("studio/entry-downloading");
        Assert.Contains("Downloading animation data", App.Texts);

        release();
        App.FinishEntry();
        App.LeaveStage();
        Assert.Equal(Mode.StudioSelection, Main.Mode);
    }

    [Fact]
    public void A_room_is_opened_only_when_the_back_end_allows_it()
    {
        StartPastHint();
        App.OpenStudio();
        App.Services.Faults.Answer("/backend/title-data", 500);
        Check();
        Assert.StartsWith("A network error occurred.", Main.Toast.Message);
        Assert.Single(App.TakeErrors());

        // Both obstacles are set at once, and the update message comes first. Only when the
        // required version drops to 0.0.0 does the maintenance show.
        App.Services.TitleData["MaintenanceMode"] = "MultiPlay";
        App.Services.TitleData["UpdateRequired"] = "999.0.0";
        Assert.Equal(Overlay.UpdateRequiredMessage, Check());

        App.Services.TitleData["UpdateRequired"] = "0.0.0";
        Assert.Equal(Overlay.MaintenanceMessage, Check());

        // Maintenance of another feature doesn't keep a room closed.
        App.Services.TitleData["MaintenanceMode"] = "Share";
        Check();
        App.FinishEntry();
        Assert.True(App.Stage is { IsMultiplayMode: true, RoomPlayerCount: "1 / 4", ShowModelPlaceButton: false });

        // Clears the overlay first, so the value it returns can only come from this attempt. The
        // wait ends when the back end's answer has been dealt with, whether or not an entry
        // follows.
        Overlay Check()
        {
            Main.ActiveOverlay = Overlay.None;
            App.Settle();
            Host.Click(App.Find("Multiplay"));
            Host.StepUntil(() => !Main.Studio.IsCheckingBackendTitle);
            return Main.ActiveOverlay;
        }
    }

    [Theory]
    [InlineData(AR, false)]
    [InlineData(Atelier, false)]
    [InlineData(Atelier, true)]
    public void A_stage_can_be_left_at_every_step_of_its_entry_and_the_next_one_is_whole(string stage, bool multiplay)
    {
        StartPastHint();
        App.OpenStudio();
        var frames = 0;
        // The conditions go from early to late in an entry, and each round leaves the stage as
        // soon as its own one holds.
        Func<bool>[] steps =
        [
            () => Main.ModeIsStage,
            () => App.Stage.HasExportedVRM,
            () => Frames(3),
            () => Frames(10),
            () => App.CurrentStage.currentVRM is not null,
        ];
        foreach (var hasCome in steps)
        {
            // The counter is shared by all rounds, so it has to start again from zero for each.
            frames = 0;
            App.BeginEntry(stage, multiplay);
            Host.StepUntil(() => Main.ModeIsStage && hasCome());
            // The camera may be on only when loading is over, at whichever step the entry is cut
            // off.
            Assert.Equal(!App.Stage.IsBeingLoaded, App.CurrentStage.camera!.Enabled);
            App.LeaveStage();
            Assert.True(Main is { ModeIsStudioSelection: true, ActiveBackdrop: false, Studio.Stage.IsBeingLoaded: true });
        }

        App.EnterStage(stage, multiplay);
        var models = Scene.All.SelectMany(scene => scene.Roots).SelectMany(root => root.GetComponentsInTree<ModelInfo>(true));
        // Exactly one model in all scenes, and it belongs to the current avatar, so none of the
        // abandoned entries left one behind.
        Assert.Same(App.Avatar, Assert.Single(models).Owner);
        Assert.True(App.Stage is { ShowBackdrop: false, Emotions.Items: [{ Preview: not null }, ..] });

        // Counts only checks made after the export, because && skips the increment before it.
        // Frames(3) therefore holds at the fourth such check, when the counter reaches 4.
        bool Frames(int count) => App.Stage.HasExportedVRM && ++frames > count;
    }

    [Theory]
    [InlineData(AR)]
    [InlineData(Atelier)]
    public void A_stage_is_entered_in_a_window_of_no_size_and_shows_when_that_comes_back(string stage)
    {
        StartPastHint();
        App.BeginEntry(stage);
        Host.Resize(0, 0);
        Host.StepUntil(() => !App.Stage.IsBeingLoaded);
        // Drawing at a size of zero has to work too, not only the loading.
        Host.StepAndDraw();
        Host.Resize(640, 400);
        App.FinishEntry();
        Assert.Equal((640, 400), (App.Stage.CameraTargetTexture!.Width, App.Stage.CameraTargetTexture.Height));
        // More than 1000 different pixel values rule out a blank or plain picture.
        Assert.True(Host.Draw().Pixels.Distinct().Count() > 1000);
    }

    [Fact]
    public void The_tutorial_hides_the_controls_of_its_world_until_it_has_been_read_to_its_end_once()
    {
        StartPastHint();
        var tutorial = App.Stage.Tutorial;
        // The first visit stops after five pages, which must not count as read, so the second
        // begins at the welcome page again. The sixth page completes it.
        foreach (var pagesRead in new[] { 5, 6 })
        {
            App.EnterStage(TutorialWorld, skipsTutorial: false);
            Assert.Contains("Welcome to the world of Ardel", tutorial.CurrentTutorialPage!.Message);
            for (var page = 0; page < pagesRead; page++)
            {
                // Checked before each step, so the controls stay hidden up to and including the
                // last page that is read.
                Assert.Equal((true, false), (tutorial.IsVisible, App.Stage.ControllerUIIsVisible));
                tutorial.ShowNext();
            }

            App.LeaveStage();
        }

        // The restart shows that the completed reading is saved and not just remembered while the
        // program runs.
        App.Restart();
        App.EnterStage(TutorialWorld, skipsTutorial: false);
        Assert.True(App.Stage is { Tutorial.IsVisible: false, ShowModelPlaceButton: true });
    }

    [Theory]
    [InlineData(AR)]
    [InlineData(Atelier)]
    public void Visits_leave_no_texture_mesh_or_scene_object_behind(string stage)
    {
        StartPastHint();
        var ids = App.PublishSamples();
        // Created after the samples are published, so that the counting is about the visits.
        using var census = new ObjectCensus();
        App.Visit(stage, ids[0], ids[1]);
        App.Visit(stage, ids[0], ids[1]);
        // Two visits come before the baseline, so that things made once and then kept are already
        // counted when the third is compared.
        var expected = Counts();

        App.Visit(stage, ids[0], ids[1]);
        // Kind and count are compared as a pair: a kind that goes from 11 to 12 objects is
        // reported, as is a new kind.
        Assert.Empty(Counts().Except(expected));

        List<KeyValuePair<string, int>> Counts() => [.. census.Alive().CountBy(made => made.ToString())];
    }
}
