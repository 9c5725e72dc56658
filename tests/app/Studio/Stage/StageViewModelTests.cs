/*
 * Tests the stage's view model against a ScriptedStage, without a real world. Enter hands a stage
 * over and brings it to the loaded state; the test then raises events or sets properties and
 * compares the view model with what the stage noted. Leaving takes two steps: the view model asks
 * the stage to exit, and goes home or on to a continuation once the stage raises onExit. The same
 * view model serves one stage after another, so several tests check that nothing of the old one
 * leaks into the next.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio;
using Kelvo.Main.Studio.Player.View;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;
using KelvoSDK;

namespace Kelvo.Tests;

public sealed class StageViewModelTests : ScreenTest
{
    /// <summary>
    /// The test framework builds a new instance for each case, so each begins with a freshly
    /// started app.
    /// </summary>
    public StageViewModelTests() => StartPastHint();

    private StageViewModel Stage => App.Stage;

    /// <summary>
    /// Each case gives home mode, mode and interactability, then the expected controls, close
    /// button and exit. PhotoNormal offers the close button when home is Normal, but the exit when
    /// it is the home mode itself, as there is no other mode to go back to.
    /// </summary>
    [Fact]
    public void The_way_out_is_shown_as_the_stage_and_the_mode_have_it()
    {
        (Mode Home, Mode Mode, bool IsInteractable, bool Controls, bool CloseCamera, bool Exit)[] cases =
        [
            (Mode.Normal, Mode.Normal, true, true, false, true),
            (Mode.Normal, Mode.Normal, false, false, false, false),
            (Mode.Normal, Mode.PhotoNormal, true, true, true, false),
            (Mode.Normal, Mode.PhotoFilterCustomization, true, true, true, false),
            (Mode.Normal, Mode.PhotoPreview, true, false, false, false),
            (Mode.PhotoNormal, Mode.PhotoNormal, true, true, false, true),
        ];
        foreach (var expected in cases)
        {
            var stage = Enter(new ScriptedStage { homeMode = expected.Home, isInteractable = expected.IsInteractable });
            Assert.Equal(expected.Home, Stage.Mode);
            Stage.Mode = expected.Mode;
            Assert.Equal(
                expected,
                (expected.Home, Stage.Mode, stage.isInteractable, Stage.ControllerUIIsVisible, Stage.ShowCloseCameraButton,
                    Stage.ShowExitButton));
            // Ends this visit so that the next case can begin its own on the same view model.
            stage.RaiseExit();
        }
    }

    [Fact]
    public void The_same_mode_is_silent_the_same_overlay_is_not_and_a_photo_spot_opens_the_camera()
    {
        var stage = Enter();
        List<string?> notices = [];
        Stage.PropertyChanged += (_, change) => notices.Add(change.PropertyName);
        Stage.Mode = Mode.Normal;
        Assert.Empty(notices);

        // No dialog is open, yet the overlay is announced again, and the backdrop that depends on
        // it as well.
        Stage.CloseDialogs();
        Assert.Equal(["Overlay", "ShowBackdrop"], notices[..2]);

        stage.RaiseState(PlayerState.PhotoSpot);
        Assert.Equal(Mode.PhotoNormal, Stage.Mode);
    }

    /// <summary>
    /// Halving 1081 by 1920 gives 540 by 960, the odd pixel being cut off. Preset 0 halves at scale
    /// 1 and scale 2 halves at preset 3, while preset 1 at scale 1.5 keeps the full size.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 540, 960)]
    [InlineData(1, 1.5f, 1081, 1920)]
    [InlineData(3, 2, 540, 960)]
    public void Only_the_lowest_preset_or_a_dense_display_halves_the_picture(int preset, float scale, int width, int height)
    {
        App.Model.quality.selectedPresetIndex = preset;
        Host.Resize(400, 700, scale);
        var stage = Enter();
        // The display is back at scale 1 before the size is set, and the third case is still
        // halved: the scale that counts is the one at entry.
        Host.Resize(400, 700, displayScale: 1);

        Stage.LastWindowSize = new Vector3(1081, 1920, 0);
        Assert.Equal(new Vector2Int(width, height), stage.TargetSize);

        // An empty window must give neither a texture without pixels nor a division by zero.
        Stage.LastWindowSize = Vector3.Zero;
        Assert.Equal((new Vector2Int(1, 1), 0f), (stage.TargetSize, Stage.WindowAspect));
    }

    [Fact]
    public void A_stage_is_left_once_and_neither_hears_nor_is_heard_from_then_on()
    {
        var samples = Screen.AntiAliasing;
        var old = Enter();
        var continuations = 0;
        Stage.InitialKelvoHubCharacterModelId = "42";
        // This call alone reaches the stage. The later ones add no second exit and open no dialog,
        // but the continuation brought by the third line is still taken up.
        Stage.Exit(preserveAnimationAndLogo: false, null);
        Stage.ConfirmExit();
        Stage.Exit(preserveAnimationAndLogo: true, () => continuations++);
        Stage.Exit(preserveAnimationAndLogo: false, null);
        Stage.Move(Vector3.Zero);
        Stage.Jump(false);
        Assert.Equal(["Exit"], old.Calls);
        // Until the stage reports that it has left, the view model stays in stage mode and looks
        // as if it were loading.
        Assert.True(Stage is { IsBeingLoaded: true, Overlay: Overlay.None, Main.ModeIsStage: true });

        old.RaiseExit();
        Assert.Equal((true, 1, samples), (Main.ModeIsHome, continuations, Screen.AntiAliasing));

        var next = Enter(isLoaded: false);
        Assert.Null(App.TryFind("Stage/Exit"));
        // Everything the old stage raises from here on must miss the view model, which by now
        // belongs to the next stage and is still loading.
        old.RaiseLoad();
        old.RaiseExported();
        old.RaiseErrors();
        old.AddModel("Late");
        old.RaiseExit();
        Assert.True(Stage is { IsBeingLoaded: true, HasExportedVRM: false, ShowBackdrop: false, Players.Players: [] });
        Assert.Equal((next, null, 1), (App.CurrentStage, Stage.InitialKelvoHubCharacterModelId, continuations));

        // The flag is set by hand to show that an error ends the loading of models. The critical
        // error goes to the dialog, the failed model to the toast.
        Stage.Models.IsLoading = true;
        next.RaiseErrors();
        Assert.True(Stage is { ShowCriticalError: true, CriticalErrorMessage: "Message", Models.IsLoading: false });
        Assert.Equal("No model", Main.Toast.Message);
    }

    [Fact]
    public void A_logout_takes_the_stage_with_it()
    {
        var stage = Enter();
        // Logging out asks the stage to exit by itself. The onExit that follows must not lead from
        // the welcome screen to home.
        Main.ReturnToWelcome();
        stage.RaiseExit();
        Assert.Equal((true, "Exit", null), (Main.ModeIsWelcome, stage.Calls.Single(), App.Model.studio.stage));
    }

    [Fact]
    public void A_logout_also_ends_the_way_into_the_next_stage()
    {
        var stage = Enter();
        var isNextEntered = false;
        // The continuation is waiting for onExit when the logout comes, and must be dropped rather
        // than run afterwards.
        Stage.Exit(preserveAnimationAndLogo: true, () => isNextEntered = true);
        Main.ReturnToWelcome();
        stage.RaiseExit();
        Assert.Equal((true, false), (Main.ModeIsWelcome, isNextEntered));
    }

    [Fact]
    public void A_shared_photo_carries_the_hashtag_of_its_world()
    {
        App.OpenStudio();
        Main.Studio.SelectedStageTypeIndex = 0;
        Assert.Equal("#KelvoPhoto ", Stage.ShareText);

        Main.Studio.SelectedStageTypeIndex = 1;
        Assert.Equal("#KelvoPhoto #Ardel ", Stage.ShareText);
    }

    [Fact]
    public void A_thumbnail_that_comes_late_is_shown_unless_its_model_has_gone()
    {
        var id = App.PublishSamples()[0];
        var record = Host.Await<CharacterModelDetail>((give, _) => HubApi.GetCharacterModel(id, give, _ => { })).character_model;
        var stage = Enter();
        using var census = new ObjectCensus();
        // The first model is deleted right after it was added, the second comes from the same
        // record. Both would receive the same portrait, so finding a single one alive later proves
        // that the deleted model's was not kept.
        stage.DeleteModel(Add());
        Add();
        var entry = Assert.Single(Stage.Players.Players);
        Assert.Null(entry.ThumbnailImage);

        Host.StepUntil(() => entry.ThumbnailImage is not null);
        App.Settle();
        Assert.Same(entry.ThumbnailImage, Assert.Single(Portraits()));

        stage.RaiseExit();
        Host.Step();
        Assert.Empty(Portraits());

        SceneObject Add() => stage.AddModel("Shared", model => model.AddComponent<ModelInfo>().SetUp(record));

        IEnumerable<Texture2D> Portraits() => census.Alive().OfType<Texture2D>().Where(texture => texture.Name == "Portrait");
    }

    [Fact]
    public void A_click_on_a_models_row_switches_to_it_once_and_lets_the_other_be_deleted()
    {
        var stage = Enter();
        stage.SelectModel(stage.AddModel("A"));
        stage.AddModel("B");
        // The list is built here from the row type and bound to the view model, so the test needs
        // no stage screen around it.
        var list = ListRows.Of<PlayerTransform>(Bind<PlayersViewModel>(players => players.Players));
        list.Name = "List";
        list.Y = Fixed(42);
        list.BindingContext = Stage.Players;
        list.Place(App.Entry.Owner);
        App.Settle();

        App.Click(App.FindAll("List/Player")[1]);
        // The second click finds B already selected and must add no further call.
        App.Click(App.FindAll("List/Player")[1]);
        Assert.Equal(["Select A", "Select B"], stage.Calls);
        Assert.Equal([false, true], Stage.Players.Players.Select(player => player.IsSelected));

        // One delete button for two rows: the selected model can't be deleted, so the button
        // belongs to A.
        App.Click(Assert.Single(App.FindAll("List/Delete")));
        Assert.Equal(("B", "1 / 10"), (Stage.Players.Players.Single().VrmObject.Name, Stage.SinglePlayerCount));

        // Starts with one model and adds nine. There must be room before each of them, and none
        // once ten are reached.
        for (var count = 1; count < 10; count++)
        {
            Assert.True(Stage.CanPlacement);
            stage.AddModel("More");
        }

        Assert.True(Stage is { CanPlacement: false, IsMaxSinglePlayer: true });
        stage.RaiseExit();
        Assert.Empty(Stage.Players.Players);
    }

    [Theory]
    [InlineData("en", 420, 760)]
    [InlineData("ja", 1100, 620)]
    public void The_tips_come_with_the_export_and_are_turned_by_a_drag_anywhere(string language, int width, int height)
    {
        // The language is chosen at the start, so the app started by the constructor has to go
        // first.
        App.Dispose();
        StartPastHint(language);
        Resize(width, height);
        var stage = Enter(isLoaded: false);
        var tips = Stage.Progress.Tips;
        Assert.DoesNotContain(tips[0].Title, App.Texts);

        stage.RaiseExported();
        App.Settle();
        // The title must lie wholly on one side of the line at 60 percent of the height and the
        // body on the other.
        var edge = height * 0.6f;
        Assert.True(App.FindText(tips[0].Title).WorldArea.Min.Y > edge && App.FindText(tips[0].Body).WorldArea.Max.Y < edge);

        // Two drags to the left turn from the first tip to the third, which is then the one marked
        // in colour.
        for (var page = 0; page < 2; page++)
        {
            Host.Drag(new Vector2(width * 0.9f, 150), new Vector2(width * 0.2f, 150), restFrames: 20);
            App.Settle();
        }

        App.Keep($"studio/loading-{language}");
        Assert.Equal([false, false, true, false], tips.Select(tip => tip.Color == OrvaneBlue));
        Assert.InRange(App.FindText(tips[2].Body).WorldArea.Min.X, 0, 30);

        stage.RaiseLoad();
        Assert.DoesNotContain(tips[2].Title, App.Texts);
    }

    /// <summary>
    /// Brings a stage in by the order the view model needs: begin, initialize, show the mode, and
    /// load last, since an event raised before anyone listens is lost. With isLoaded false the
    /// stage stays in loading for the test to go on from.
    /// </summary>
    private ScriptedStage Enter(ScriptedStage? stage = null, bool isLoaded = true)
    {
        stage ??= new ScriptedStage();
        Stage.Begin(stage);
        Stage.Initialize();
        Main.PushMode(Kelvo.Main.Mode.Stage);
        if (isLoaded)
            stage.RaiseLoad();

        App.Settle();
        return stage;
    }
}
