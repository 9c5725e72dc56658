using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using KelvoSDK;

namespace Kelvo.Testing;

// The short way from Home onto a stage, and off it again.
internal sealed partial class RunningProgram
{
    public const string AR = "ar", TutorialWorld = "ArdelMain", Atelier = "Atelier";
    public const string AddressTablePath = $"/{AddressTable.Folder}/{AddressTable.FileName}";

    public StageViewModel Stage => Main.Studio.Stage;

    public IStageModel CurrentStage => Model.studio.stage ?? throw new InvalidOperationException("No stage is entered.");

    /// <summary>The model that the user controls. Its parent is the player.</summary>
    public SceneObject Avatar => CurrentStage.currentVRM ?? throw new InvalidOperationException("The stage has no avatar yet.");

    /// <summary>Has the next download of a bundle fail, with both its retries.</summary>
    public void FailDownload(string bundle)
    {
        for (var attempt = 0; attempt < 3; attempt++)
            Services.Faults.Answer(Uncache(bundle), 503);
    }

    /// <summary>Whether the user's own character stands on the stage, though an arrival may still be shown.</summary>
    public bool IsAvatarThere => !Stage.IsBeingLoaded && Model.studio.stage is { currentVRM: { } avatar }
        && (Stage.IsMultiplayMode || avatar.GetComponent<Kelvo.Studio.Player.ModelInfo>() is not null);

    /// <summary>Holds back the next download of a bundle until the returned action is run.</summary>
    public Action HoldDownload(string bundle)
    {
        var release = new TaskCompletionSource();
        Services.Faults.Hold(Uncache(bundle), release.Task);
        return release.SetResult;
    }

    /// <summary>Goes from Home to the list of stages, unless that is shown.</summary>
    public void OpenStudio()
    {
        if (Main.ModeIsStudioSelection)
            return;

        ClearHome();
        Main.EnterStudioSelection();
        Settle();
    }

    /// <summary>Starts an entry as the list's buttons do, and runs no frame after that.</summary>
    public void BeginEntry(string stage, bool multiplay = false)
    {
        OpenStudio();
        Main.Studio.SelectedStageType = Main.Studio.StageTypes.Single(type => type.Identifier == stage);
        Main.Studio.EnterStage(Main.Studio.SelectedStageType, multiplay, null);
    }

    /// <summary>Ends when the user's own character stands on the stage and takes input.</summary>
    /// <param name="multiplay">Opens a new room.</param>
    public void EnterStage(string stage = AR, bool multiplay = false, bool skipsTutorial = true)
    {
        Model.studio.worldCommon.isTutorialCompleted |= skipsTutorial;
        BeginEntry(stage, multiplay);
        FinishEntry();
    }

    /// <summary>Waits for the end of an entry that has begun, and throws what the user is told instead.</summary>
    public void FinishEntry()
    {
        var errorCount = Errors.Count;
        Host.StepUntil(() => IsPlaying() || Stage.ShowCriticalError || Errors.Count > errorCount);
        if (!IsPlaying())
            throw new InvalidOperationException($"No entry: {Stage.CriticalErrorMessage} {string.Join('\n', Errors)}");

        Settle();

        bool IsPlaying() => IsAvatarThere && CurrentStage.isInteractable;
    }

    /// <summary>Ends on the screen from which the stage was entered.</summary>
    public void LeaveStage()
    {
        // An open photo would hold it up.
        Stage.Photo.ReleaseTexture();
        Stage.Exit(preserveAnimationAndLogo: false, null);
        Host.StepUntil(() => Model.studio.stage is null);
        Settle();
    }

    /// <summary>A whole visit: the user's model is replaced by one of the service, and in a world another is placed.</summary>
    public void Visit(string stage, string replacingId, string placedId)
    {
        EnterStage(stage);
        Host.StepAndDraw();
        CurrentStage.ReplaceModel(replacingId);
        Host.StepUntil(() => Stage.PresentingModelIDList.Contains(replacingId));
        if (stage != AR)
        {
            SceneObject? placed = null;
            CurrentStage.onModelLoadCompleted += model => placed = model;
            CurrentStage.PlaceModel(placedId);
            Host.StepUntil(() => placed is not null);
            Settle();
            Stage.SelectModel(placed!);
        }

        Settle();
        Host.StepAndDraw();
        LeaveStage();
        Host.StepAndDraw();
    }

    /// <summary>Publishes the samples on the sharing service, and returns the ids of those that every user has hearted.</summary>
    public string[] PublishSamples()
    {
        Services.PublishSamples();
        string[]? ids = null;
        HubApi.GetHearts(10, false, models => ids = [.. models.Select(model => model.id!)], error => ids = []);
        Host.StepUntil(() => ids is not null);
        return ids!;
    }

    /// <summary>Tests share their downloads. Returns the path at which the bundle will be asked for.</summary>
    private static string Uncache(string bundle)
    {
        var file = AddressTable.FileOf(bundle);
        if (!File.Exists(Path.Combine(Content, AddressTable.Folder, file)))
            throw new ArgumentException($"The content has no bundle \"{bundle}\".");

        var cache = new DirectoryInfo(Path.Combine(Folders.Temporary, "KelvoCoreAB", "KelvoAddressable", bundle));
        if (cache.Exists)
            cache.Delete(recursive: true);

        return $"/{AddressTable.Folder}/{file}";
    }
}
