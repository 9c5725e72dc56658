using Kelvo.Engine.Drawing;
using Kelvo.Main.Quality;
using Kelvo.Main.Studio.Popup;
using Kelvo.Main.Studio.Stage.Progress;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Main.Studio.Tutorial;

namespace Kelvo.Main.Studio.Stage;

/// <summary>
/// What the stage screen binds to. It is made once and serves every stage in turn, so all of it works without a stage too.
/// </summary>
public sealed partial class StageViewModel : ViewModel
{
    private readonly StudioModel studioModel;
    private readonly QualityModel qualityModel;

    public StageViewModel(StudioViewModel studio, StudioModel studioModel, QualityModel qualityModel) : base(studio.Resources)
    {
        Studio = studio;
        this.studioModel = studioModel;
        this.qualityModel = qualityModel;
        Emotions = new EmotionsViewModel(Main, this, studioModel);
        Models = new ModelsViewModel(this);
        Players = new PlayersViewModel(this);
        Photo = new PhotoViewModel(studioModel, this);
        KelvoHubUpload = new KelvoHubUploadViewModel(this);
        Progress = new ProgressViewModel(Main);
        Tutorial = new TutorialViewModel(Main, studioModel, Resources);
        Popup = new PopupViewModel(this);
    }

    public StudioViewModel Studio { get; }
    public MainViewModel Main => Studio.Main;
    public EmotionsViewModel Emotions { get; }
    public ModelsViewModel Models { get; }
    public PlayersViewModel Players { get; }
    public PhotoViewModel Photo { get; }
    public KelvoHubUploadViewModel KelvoHubUpload { get; }
    public ProgressViewModel Progress { get; }
    public TutorialViewModel Tutorial { get; }
    public PopupViewModel Popup { get; set => Set(ref field, value); }

    /// <summary>What the stage's camera draws into. The stage owns it.</summary>
    public RenderTexture? CameraTargetTexture { get => field.OrNull(); set; }

    /// <summary>The window's size over that of <see cref="CameraTargetTexture"/>; it is decided on entering a stage.</summary>
    public int ResolutionScaleDenominator { get; private set; } = 1;

    /// <summary>The size of the stage screen in pixels, in x and y.</summary>
    public Vector3 LastWindowSize
    {
        get;
        set
        {
            field = value;
            Photo.UpdateLastWindowSize();
            UpdateCameraTargetTexture();
            Announce(nameof(LastWindowSize), nameof(WindowAspect));
        }
    }

    public float WindowAspect => LastWindowSize.Y == 0 ? 0 : LastWindowSize.X / LastWindowSize.Y;

    public Alignment ActionsAlignment => Main.SafeAreaIsTall ? Alignment.LowerCenter : Alignment.MiddleRight;

    /// <summary>The text that goes with a shared photo.</summary>
    public string ShareText => Studio.SelectedStageType is WorldTypeViewModel { ShareHashTag: { Length: > 0 } tag }
        ? $"#KelvoPhoto {tag} "
        : "#KelvoPhoto ";

    /// <summary>The stage while it takes calls. It must not hear the release that controls send as they are hidden.</summary>
    private IStageModel? OpenStage => Visit is { IsOver: false } ? studioModel.stage : null;

    public void UpdateCameraTargetTexture()
    {
        if (OpenStage is not { } stage)
            return;

        CameraTargetTexture = stage.ChangeCameraTargetTexture(new Vector2Int(Scale(LastWindowSize.X), Scale(LastWindowSize.Y)));
        UpdateCamera();
        OnPropertyChanged(nameof(CameraTargetTexture));

        // A minimised window has no size.
        int Scale(float pixels) => Math.Max((int)MathF.Round(pixels / ResolutionScaleDenominator), 1);
    }

    public void UpdateSafeArea()
    {
        Emotions.UpdateSafeArea();
        Photo.UpdateSafeArea();
        OnPropertyChanged(nameof(ActionsAlignment));
    }

    public void FocusScreenSpace(Vector2 coord) => OpenStage?.FocusScreenSpace(coord);

    public void Jump(bool value) => OpenStage?.Jump(value);

    public void Move(Vector3 value) => OpenStage?.Move(value);

    public void SetSwipe(Vector2 delta) => OpenStage?.SetSwipe(delta);

    public void SetPinch(float pinch) => OpenStage?.SetPinch(pinch);

    public void SetPan(Vector2 delta) => OpenStage?.SetPan(delta);

    /// <summary>Has the AR stage look for the floor again.</summary>
    public void Reload() => (OpenStage as ARModel)?.ResetAR();
}
