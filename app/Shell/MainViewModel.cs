using Kelvo.Engine.Hosting;
using Kelvo.Main.Announcements;
using Kelvo.Main.Quality;
using Kelvo.Main.Share;
using Kelvo.Main.Studio;
using Kelvo.Main.Tutorial;
using Kelvo.Main.Welcome;
using Kelvo.Sheets;
using Kelvo.Util;

namespace Kelvo.Main;

/// <summary>The root view model, and the binding context of the whole view tree.</summary>
public sealed partial class MainViewModel : ViewModel, IDisposable
{
    private readonly MainModel model;
    private readonly CloudServicesInitializer cloudServices = new();
    private bool isDisposed;

    public MainViewModel(Resources resources, MainModel model) : base(resources)
    {
        this.model = model;
        WhenAnalyticsReady(() => AnalyticsUtil.Initialize(MainThread.Context!));
        Share = new ShareViewModel(this, model, model.share);
        Quality = new QualityViewModel(this, model.quality);
        Studio = new StudioViewModel(this, model, model.studio);
        Welcome = new WelcomeViewModel(resources, model.welcome);
        Announcement = new AnnouncementViewModel(this, model.announcement);
        BundleDownloadProgress = new BundleDownloadProgressDialogViewModel(resources);
        HomeStudioActionButtonTutorial = new HomeStudioActionButtonTutorialViewModel(this, model.tutorial);
        Camera = new CameraViewModel(resources, model.previewCameraController, model.scissor);
        Toast = new ToastViewModel(resources);
        VRMUploadingMessage = new VRMUploadingMessageViewModel(resources);
        Notice = new NoticeViewModel(resources);
        DeviceSheets = new DeviceSheetsViewModel(resources, Toast.ShowAndForget, () => WouldLoseChanges);
        UpdateUsers();
        ReloadUserIcons();
        TellOfRecovery();
    }

    public ShareViewModel Share { get; }
    public QualityViewModel Quality { get; }
    public StudioViewModel Studio { get; }
    public WelcomeViewModel Welcome { get; }
    public AnnouncementViewModel Announcement { get; }
    public BundleDownloadProgressDialogViewModel BundleDownloadProgress { get; }
    public HomeStudioActionButtonTutorialViewModel HomeStudioActionButtonTutorial { get; }
    public CameraViewModel Camera { get; }
    public ToastViewModel Toast { get; }
    public VRMUploadingMessageViewModel VRMUploadingMessage { get; }
    public NoticeViewModel Notice { get; }
    public DeviceSheetsViewModel DeviceSheets { get; }

    /// <summary>The root view's export element, which puts itself here; null until the root view is bound.</summary>
    public VrmCreatorNode? VrmCreator { get; set; }

    /// <summary>The editor screens put their lists of presets here, so that a change of category can rewind them.</summary>
    public ScrollView? PresetsScrollRect { get; set; }

    /// <inheritdoc cref="PresetsScrollRect"/>
    public ScrollView? ClothingPresetsScrollRect { get; set; }

    public string Version => $"{AppInfo.Version} ({Resources.BuildNumber})";

    public string QualityText => model.quality.CurrentQuality.name;

    public void OnQualityChanged()
    {
        Announce(nameof(Quality), nameof(QualityText));
        foreach (var preset in Quality.Presets)
            preset.UpdateIsSelected();
    }

    /// <summary>Answers that still arrive while the program ends change no screen, and so cannot log the user out.</summary>
    public void Dispose()
    {
        SaveWhatIsLeft();
        Studio.Stage.Photo.SaveIfOpen();
        cloudServices.Dispose();
        isDisposed = true;
    }

    private void WhenAnalyticsReady(Action action) => cloudServices.AddInitializationSucceededHandler(action);
}
