/*
 * Runs the stage model through entering, loading, finding the floor and leaving, and compares the
 * events it raises with the expected order. Enter wires the events to one list and keeps the
 * callbacks of the requested export, so that a test decides when and how the export ends.
 * Host.Step lets time pass, while Host.StandStillUntil waits for loading with the clock stopped,
 * which keeps the search for the floor from ending meanwhile. The last test goes through the whole
 * program instead, starting from a link.
 */
using Kelvo.Desktop;
using Kelvo.Engine.AR;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

/// <summary>The course of a visit, with an export that the test ends as it likes.</summary>
public sealed class ARVisitTests : ProgramTest
{
    private const string LoadError = "Failed to load player character";

    private readonly List<string> events = [];
    /// <summary>
    /// The callbacks of the latest export asked for. Another Enter with an own model replaces them,
    /// and they stay null if no visit asked for one.
    /// </summary>
    private (Action<byte[]> Succeed, Action<Exception> Fail)? export;

    public ARVisitTests() => StartAtHome();

    [Fact]
    public void A_visit_reports_its_steps_in_order_and_shows_nobody_before_the_floor_is_found()
    {
        var stage = Enter();

        // An export that outlasts the search for a floor places nothing.
        Host.Step(90);
        Assert.Empty(events);
        export!.Value.Succeed(Vrm());
        // Taking the events also empties the list, so each check sees only what came since the one
        // before. The placeholder goes first, and the own model is loaded after it.
        Assert.Equal(["lists", "exported", "new Placeholder", "loaded Placeholder", "interactable False", "load"], TakeEvents());
        Assert.Empty(stage.GetPresentingModelIDList());

        // With the clock stopped no floor is found, however long a load takes.
        Host.StandStillUntil(() => events.Count == 2);
        Assert.Equal(["new Hinata", "loaded Hinata"], TakeEvents());
        // The model has finished loading but must stay hidden until the floor is found.
        Assert.False(stage.currentVRM!.IsActive);

        // The floor is found between the 55th and the 65th frame from here, as the load itself
        // took no time on the clock.
        Host.Step(55);
        Assert.False(stage.isInteractable);
        Host.Step(10);
        Assert.Equal(["interactable True"], TakeEvents());
        Assert.True(stage.currentVRM.IsActiveInHierarchy);
        Assert.Throws<InvalidOperationException>(() => stage.PlaceModel("42"));

        // Leaving destroys the model, so the reference is kept for the check afterwards.
        var model = stage.currentVRM;
        var picture = stage.ChangeCameraTargetTexture(new(64, 64))!;
        stage.Exit();
        Assert.Equal(["exit"], TakeEvents());
        // These frames outlast a whole search for the floor, so a timer that survived the exit
        // would show up as an event.
        Host.Step(90);
        Assert.Empty(events);
        Assert.Equal((false, false, false), (model.IsAlive, picture.IsAlive, stage.camera.IsActiveAndEnabled));
        Assert.Equal(ARSessionState.Ready, App.Model.studio.arManager.SessionState);
    }

    [Theory]
    [InlineData("export fails", $"error {LoadError}|lists|new Placeholder|loaded Placeholder|interactable False|load")]
    [InlineData("no export", "lists|new Placeholder|loaded Placeholder|interactable False|load")]
    [InlineData("broken file", $"lists|exported|new Placeholder|loaded Placeholder|interactable False|load|error {LoadError}")]
    public void Without_the_own_model_the_placeholder_takes_the_stage(string trouble, string expected)
    {
        var stage = Enter(withOwnModel: trouble != "no export");
        if (trouble == "export fails")
            export!.Value.Fail(new IOException("No room"));
        else
            export?.Succeed([1, 2, 3]);

        // Waiting for the number of events with the clock stopped keeps "interactable True" out of
        // the comparison. The error comes first if the export fails, and last if its bytes turn
        // out to be unreadable, because they are read only after the placeholder stands.
        Host.StandStillUntil(() => events.Count == expected.Split('|').Length);
        Assert.Equal(expected.Split('|'), events);
        Assert.Equal(trouble == "export fails", App.TakeErrors().Any());

        Host.StepUntil(() => stage.isInteractable);
        Assert.NotNull(stage.currentVRM!.Parent!.GetComponent<PlayerAnimator>()!.Animator.Controller);
    }

    [Fact]
    public void What_arrives_for_a_visit_that_was_left_does_not_reach_the_next()
    {
        var vrm = Vrm();
        var leftWhileExporting = Enter();
        // The next Enter overwrites the field, so the first visit's callbacks are copied to be
        // called late.
        var lateExport = export!.Value;
        leftWhileExporting.Exit();
        var leftWhileLoading = Enter();
        export.Value.Succeed(vrm);
        // This visit is left in the middle of its load, the first one before its export had ended.
        // Neither result may appear in the third.
        leftWhileLoading.Exit();

        var stage = Enter(withOwnModel: false);
        events.Clear();
        lateExport.Succeed(vrm);

        // This load began after the one that was left, and takes as long.
        var witness = PlayerTemplate.AR().GetComponent<PlayerCore>()!;
        witness.PlayerAnimator.InitializeAnimationData(PlayerTest.Animations);
        witness.ReplaceByModelBytes(vrm, new InDeviceCharacterModel(App.Model.SelectedCharacter!));
        // Once the witness has its model, the abandoned load has had time to finish as well, so
        // its absence from the events means something.
        Host.StepUntil(() => witness.VRMObject is not null && stage.isInteractable);
        Assert.Equal(["interactable True"], events);
        Assert.Equal("Placeholder", NameOf(stage.currentVRM!));
    }

    [Fact]
    public void A_link_brings_a_model_of_the_service_onto_the_stage_once_its_terms_are_accepted()
    {
        var ids = App.PublishSamples();
        App.ClearHome();
        IncomingLinks.Receive($"kelvo://shooting_studio/?characterModelId={ids[1]}&stageType=ar");
        // The terms are asked for while the placeholder already stands on the stage. The linked
        // model may take its place only after both clicks below.
        Host.StepUntil(() => App.Stage.ShowTermsOfUseConfirmation && App.CurrentStage.isInteractable);
        App.Settle();
        Assert.Equal("Placeholder", NameOf(App.Avatar));
        App.Keep("ar-link-terms");

        App.Click("Agreement");
        App.Click("Use");
        Host.StepUntil(() => NameOf(App.Avatar) != "Placeholder");
        Assert.Equal([ids[1]], App.CurrentStage.GetPresentingModelIDList());

        // The picker has its lists although nothing was exported.
        App.Stage.Models.IsKelvoHubHeartedCharacterModelsSelected = true;
        Host.StepUntil(() => App.Stage.Models.ShowModels);
    }

    /// <summary>
    /// The placeholder carries no ModelInfo, which is how it is told from a loaded model.
    /// </summary>
    private static string NameOf(SceneObject model) => model.GetComponent<ModelInfo>()?.Name ?? "Placeholder";

    private byte[] Vrm() => Host.Await<byte[]>(Main.ModelEditor!.GetVrm);

    private ARModel Enter(bool withOwnModel = true)
    {
        var animations = Host.Await<AnimationData>(App.Model.studio.LoadAnimationData);
        var stage = new ARModel(App.Model.studio.arManager);
        // The handlers are attached before the stage is entered, or the first events would be
        // lost.
        stage.onExportedHostVRM += () => events.Add("exported");
        stage.onInstantiateVRM += model => events.Add($"new {NameOf(model)}");
        stage.onModelLoadCompleted += model => events.Add($"loaded {NameOf(model)}{(model.IsActive ? "" : " hidden")}");
        stage.onInteractableChanged += isInteractable => events.Add($"interactable {isInteractable}");
        stage.onModelLoadError += message => events.Add($"error {message}");
        stage.onLoad += () => events.Add("load");
        stage.onExit += () => events.Add("exit");
        // The export callback only stores its two continuations, so the export stays open until
        // the test calls one of them. Without an own model it isn't called.
        stage.Enter(
            (succeed, fail) => export = (succeed, fail), () => events.Add("lists"), App.Model.SelectedCharacter!, animations,
            withOwnModel);
        Host.Step(2);
        return stage;
    }

    private string[] TakeEvents()
    {
        string[] taken = [.. events];
        events.Clear();
        return taken;
    }
}
