using Kelvo.Engine.Hosting;
using Kelvo.Studio.Player;

namespace Kelvo.Main.Studio.Stage;

// Coming onto a stage, and leaving it.
public sealed partial class StageViewModel
{
    private Action? onExitAtNext;
    private bool isExitDue;
    private int antiAliasingOffStage;

    /// <summary>Null while there is no stage.</summary>
    public StageVisit? Visit { get; private set; }

    /// <summary>True whenever no stage can be shown: before it is ready, and from the moment when it is left.</summary>
    public bool IsBeingLoaded { get; set; } = true;

    public bool HasExportedVRM { get; set; }

    /// <summary>Makes a stage the current one. From now on it can be left, even before <see cref="Initialize"/>.</summary>
    public StageVisit Begin(IStageModel stage)
    {
        studioModel.stage = stage;
        var visit = Visit = new StageVisit();
        antiAliasingOffStage = Screen.AntiAliasing;
        ResolutionScaleDenominator = qualityModel.CurrentQuality.DenominatorAt(Screen.DisplayScale);
        stage.onExit += () =>
        {
            if (Visit == visit)
                OnExit();
        };
        return visit;
    }

    /// <summary>Listens to the current stage, and sets the screen up for it. A world's scene must have been loaded.</summary>
    public void Initialize()
    {
        if (OpenStage is not { } stage)
            return;

        Listen(stage, Visit!);
        if (stage is WorldModel { sceneController: { } controller })
            Listen(controller, Visit!);

        Mode = stage.homeMode;
        Photo.ChangeAspectParameter(stage.defaultAspectRatio);
        Photo.UpdatePostProcessParameters();
        Photo.ClearFilter();
        Screen.AntiAliasing = qualityModel.CurrentQuality.antiAliasing;
        UpdateCameraTargetTexture();
        Models.InitializeModels();
        Emotions.MigrateAnimationVersion();
        OnPropertyChanged("");
    }

    /// <summary>
    /// Leaves the stage, which a world does over several frames. It is left only once. While a photo is open, the leaving waits
    /// until the user has saved or closed it: they may have been put out of their room.
    /// </summary>
    /// <param name="preserveAnimationAndLogo">Whether another stage follows at once.</param>
    /// <param name="onExitAtNext">Runs when the stage has gone.</param>
    public void Exit(bool preserveAnimationAndLogo, Action? onExitAtNext)
    {
        if (studioModel.stage is not { } stage)
        {
            onExitAtNext?.Invoke();
            return;
        }

        this.onExitAtNext = onExitAtNext ?? this.onExitAtNext;
        if (Visit is not { IsOver: false })
        {
            CloseDialogs();
            return;
        }

        // After a logout nobody sees the photo.
        if (Photo.CapturedRT is not null && Main.ModeIsStage)
        {
            isExitDue = true;
            CloseDialogs();
            return;
        }

        EndVisit(preserveAnimationAndLogo);
        stage.Exit();
    }

    /// <summary>Goes back from a photo to the camera, or leaves the stage if that has waited for the photo.</summary>
    public void ClosePhoto()
    {
        Mode = Mode.PhotoNormal;
        Photo.ReleaseTexture();
        if (isExitDue)
            Exit(preserveAnimationAndLogo: onExitAtNext is not null, null);
    }

    private void Listen(IStageModel stage, StageVisit visit)
    {
        stage.onAssetBundleLoadError += visit.Guard<string>(Main.Toast.ShowWarningAndForget);
        stage.onPlayerStateChanged += visit.Guard<PlayerState>(state => PlayerState = state);
        stage.onExportedHostVRM += visit.Guard(() =>
        {
            HasExportedVRM = true;
            OnPropertyChanged(nameof(HasExportedVRM));
        });
        ListenToModels(stage, visit);
        stage.onCriticalError += visit.Guard<string, string>(OnCriticalError);
        stage.onInteractableChanged += visit.Guard<bool>(OnInteractableChanged);
        stage.onLoad += visit.Guard(OnLoad);
    }

    private void OnLoad()
    {
        IsBeingLoaded = false;
        UpdateCamera();
        if (InitialKelvoHubCharacterModelId is { Length: > 0 } id)
            LoadHubCharacterModel(id);

        InitialKelvoHubCharacterModelId = null;
        OnPropertyChanged(nameof(IsBeingLoaded));
        UpdateUIVisibility();
    }

    /// <summary>Drawing what the loading overlay hides would take most of each frame from the loading.</summary>
    private void UpdateCamera() => studioModel.stage!.camera?.Enabled = !IsBeingLoaded;

    private void EndVisit(bool preserveAnimationAndLogo)
    {
        Visit!.End();
        isExitDue = false;
        TargetInteraction = null;
        TargetFactorySpot = null;
        InitialKelvoHubCharacterModelId = null;
        IsBeingLoaded = true;
        UpdateCamera();
        Tutorial.Dismiss();
        Popup.Release();
        Announce(nameof(IsValidTargetInteraction), nameof(IsValidFactorySpot), nameof(IsBeingLoaded), nameof(ShowPopupPanel));
        UpdateUIVisibility();
        CloseTermsOfUse();
        Emotions.Release();
        Photo.Release();
        KelvoHubUpload.Release();
        Models.Release();
        Screen.AntiAliasing = antiAliasingOffStage;
        if (preserveAnimationAndLogo)
            return;

        studioModel.UnloadAnimations();
        studioModel.UnloadLogos();
    }

    private void OnExit()
    {
        // A world whose scene could not be loaded leaves by itself.
        if (!Visit!.IsOver)
            EndVisit(preserveAnimationAndLogo: false);

        ForgetWorld();
        Players.ResetItems();
        PlayerState = PlayerState.Normal;
        if (Main.ModeIsStage)
            Main.PopMode();

        studioModel.stage = null;
        Visit = null;
        HasExportedVRM = false;

        // After a logout there is nobody to enter the next stage.
        var next = Main.ModeIsWelcome ? null : onExitAtNext;
        onExitAtNext = null;
        next?.Invoke();
        Announce(nameof(HasExportedVRM), nameof(IsBeingLoaded));
    }
}
