using Kelvo.Backend;
using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio;
using Kelvo.Main.View;
using Kelvo.Main.Welcome;
using Kelvo.Studio.AR;
using Kelvo.Studio.World.Network;
using Kelvo.UI;
using Kelvo.Util;
using Kelvo.Welcome;
using KelvoCore.AssetStorage;
using KelvoCore.Common;

namespace Kelvo.Main;

/// <summary>
/// The program: it builds model, view model and root view, and passes on what the window reports. Nothing here waits, so the
/// first frame shows the splash screen while the login is still looking for the services.
/// </summary>
public sealed class Main : Component, IUpdate
{
    private readonly string contentFolder;
    private readonly Action<Action<ServicesConnection>, Action<Exception>> openServices;
    private readonly Exception? fault;
    private readonly Resources resources = new();
    private UICanvas canvas = null!;

    private Main(
        string contentFolder, Action<Action<ServicesConnection>, Action<Exception>>? openServices, Exception? fault)
    {
        this.contentFolder = contentFolder;
        this.fault = fault;
        this.openServices = openServices ?? OpenServices;
    }

    /// <summary>Null, like the view model and the root view, when the store could not be opened.</summary>
    public MainModel? Model { get; private set; }

    public MainViewModel? ViewModel { get; private set; }

    public MainTransform? Root { get; private set; }

    /// <summary>Starts the program on a canvas of its own.</summary>
    /// <param name="openServices">Finds the services; without it, the settings say where they are.</param>
    /// <param name="fault">Why the data folder cannot be used, which is then all that the window shows.</param>
    public static Main Start(
        string contentFolder, Action<Action<ServicesConnection>, Action<Exception>>? openServices = null,
        Exception? fault = null)
    {
        var canvas = UICanvas.Create(nameof(Main)).Owner;
        canvas.AddComponent<CanvasScaler>().Update();
        return canvas.AddComponent(new Main(contentFolder, openServices, fault));
    }

    public void Update()
    {
        if (ViewModel is not { } main)
            return;

        if (UIInput.TakeBack())
            main.Escape();

        var scale = canvas.ScaleFactor;
        var safeArea = Screen.SafeArea;
        main.SafeArea = new Rect(safeArea.Min / scale, safeArea.Size / scale);
        main.Size = Screen.Size / scale;
    }

    /// <summary>Takes a link of either kind; any other text is ignored.</summary>
    public void OnSendMessageFromNative(string message)
    {
        if (ShareUri.BuildFromUriString(message) is { } invitation)
            ViewModel?.HandleAsWorldInvite(invitation);
        else if (StudioLaunchRequest.BuildFromUriString(message) is { } request)
            ViewModel?.HandleAsStudioLaunch(request);
        else
            return;

        AnalyticsUtil.LogOpenDeepLink(message);
    }

    /// <summary>Runs the back-end's daily request, if a new day has begun since the last.</summary>
    public void DailyRequest()
    {
        var now = DateTimeOffset.UtcNow;
        if (BackendClient.IsLoggedIn && ViewModel?.NeedDailyRequest(now) == true)
            ViewModel.DailyRequest(now, _ => { });
    }

    protected override void OnCreated()
    {
        TypeErasedReferenceCounted.ErrorReporting = true;
        canvas = Owner.GetComponent<UICanvas>()!;
        Callback.Report(
            () => fault is null ? StateStore.CreateUniqueInstance() : throw fault, Build, TellOfStoreFailure);
    }

    protected override void OnFocusChanged(bool hasFocus)
    {
        if (hasFocus && Model?.services is not null)
        {
            DailyRequest();
            ViewModel?.Announcement.UpdateArticles();
        }

        ViewModel?.RotationLockOverride = RotationLockOverride.GetRotationLockOverride();
    }

    protected override void OnDestroyed()
    {
        TypeErasedReferenceCounted.ErrorReporting = false;
        ViewModel?.Dispose();
        Model?.Dispose();
    }

    private void Build(StateStore persistency)
    {
        var rig = new SceneObject(nameof(PreviewRig)).AddComponent<PreviewRig>();
        var showcase = new SceneObject("WelcomeShowcase").AddComponent<WelcomeShowcaseManager>();
        var placeholder = (Texture2D)Resources.LoadSprite("PresetPlaceholder")!.Texture!;
        Model = new MainModel(persistency)
        {
            openServices = Connect,
            studio = new StudioModel { arManager = ARManager.Create() },
            welcome = new WelcomeModel { welcomeShowcaseManager = showcase, contentFolder = contentFolder },
            backendUser = new BackendUserModel(forceEnableDummyItemsForDebug: false, placeholder),
            previewLight = rig.Light,
            previewCameraController = rig.Controller,
            scissor = rig.Scissor,
            thumbnailCamera = rig.ThumbnailCamera,
        };
        ViewModel = new MainViewModel(resources, Model);
        Root = new MainTransform { X = Fill(), Y = Fill(), BindingContext = ViewModel };
        Root.Place(Owner);
        ViewModel.Initialize();
    }

    private void Connect(Action<ServicesConnection> onOpened, Action<Exception> onError) => openServices(services =>
    {
        if (!IsAlive)
        {
            services.Dispose();
            return;
        }

        IncomingLinks.Listen(services.Address, OnSendMessageFromNative);
        onOpened(services);
    }, onError);

    private void OpenServices(Action<ServicesConnection> onOpened, Action<Exception> onError)
    {
        if (DesktopSettings.Current.Services is null && !File.Exists(Path.Combine(contentFolder, ContentFolder.CatalogFile)))
            onError(new FileNotFoundException($"There is no built content in {contentFolder}. ./run builds it."));
        else
            ServicesConnection.Open(contentFolder, onOpened, onError);
    }

    private void TellOfStoreFailure(Exception error)
    {
        Log.Exception(error);
        var notice = new NoticeViewModel(resources);
        var texts = notice.Messages.Main.Notice.StoreFailed;
        notice.Show(texts.Title, texts.Description, error.Message);
        notice.PropertyChanged += (_, change) =>
        {
            if (change.PropertyName == nameof(notice.IsShown))
                Device.Current.Quit();
        };
        new NoticeTransform { BindingContext = notice }.Place(Owner);
    }
}
