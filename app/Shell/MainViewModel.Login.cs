using Kelvo.Engine.Files;
using Kelvo.PushNotification;
using Kelvo.Util;
using static Kelvo.Main.MainModel;

namespace Kelvo.Main;

// A login, from finding the services to the first screen. Every failure ends on the welcome screen, where one can try again.
public sealed partial class MainViewModel
{
    /// <summary>True from the start, since the automatic login follows at once.</summary>
    public bool IsLoggingIn
    {
        get;
        private set
        {
            Set(ref field, value);
            OnPropertyChanged(nameof(IsNotLoggingIn));
        }
    } = true;

    public bool IsNotLoggingIn => !IsLoggingIn;

    /// <summary>Starts the automatic login with the stored token.</summary>
    public void Initialize() => Connect(
        () => model.AuthorizeWithExistAccount(
            OnAuthorizeSucceeded, OnUpdateRequired, OnAuthorizeFailed, OnAuthorizeFailedWithErrorDialogAndLogout),
        OnConnectionFailed);

    /// <summary>Asks the user to sign in, unless a login is running.</summary>
    /// <param name="unloadUnusedAssetsBeforeLogin">Whether to free first what the last account has left behind.</param>
    public void Login(bool unloadUnusedAssetsBeforeLogin)
    {
        if (IsLoggingIn)
            return;

        IsLoggingIn = true;
        WhenAnalyticsReady(() => AnalyticsUtil.SetLoginBrowserName(GetLoginBrowserName()));
        if (unloadUnusedAssetsBeforeLogin)
            UnusedAssets.Unload(Authorize);
        else
            Authorize();

        void Authorize() => Connect(
            () => model.AuthorizeWithoutExistAccount(
                OnAuthorizeSucceeded, OnUpdateRequired, OnAuthorizeFailedWithErrorDialog,
                OnAuthorizeFailedWithErrorDialogAndLogout),
            OnConnectionFailed);
    }

    public static string? GetLoginBrowserName() => AndroidPlugin.GetLoginBrowserName();

    public bool NeedDailyRequest(DateTimeOffset now) => model.backendUser.NeedDailyRequest(now);

    public void DailyRequest(DateTimeOffset now, Action<Exception?> onResponse) =>
        model.backendUser.DailyRequest(now, onResponse);

    public void LoadCatalogAndInventory(Action onSucceeded, Action<Exception> onError) =>
        model.LoadCatalogAndInventory(onSucceeded, onError);

    private void Connect(Action onConnected, Action<Exception> onError) => model.Connect(() =>
    {
        Announcement.UpdateArticles();
        onConnected();
    }, onError);

    private void Logout()
    {
        if (model.SelectedUser is null)
            return;

        SaveWhatIsLeft();
        model.Logout();
        VRMUploadingMessage.Hide();
        OnPropertyChanged(nameof(User));
    }

    private void OnAuthorizeSucceeded(AuthorizeType type)
    {
        var user = model.SelectedUser!;
        WhenAnalyticsReady(() =>
        {
            PushNotificationRegister.RegisterPushNotification();
            AnalyticsUtil.SetOrvaneUserId(user.orvaneUserId);
            AnalyticsUtil.SetBackendId(user.backendId);
            AnalyticsUtil.LogLoginEvent();
        });
        UpdateUsers();

        // Both are the last account's, whose character must not stand on Home while this one's loads.
        ModelEditor = null;
        DestroyThumbnails();
        Characters = [.. model.CreateCharactersFromCurrentPresets(this)];
        OnSelectedCharacterChanged();
        EnsureThumbnails(forceReload: false);
        OnCharactersChanged();
        OnPropertyChanged(nameof(User));
        OnQualityChanged();
        model.backendUser.EnableDummyItemsByAccount = SpecialAccounts.CheckAppleDemoAccount(user.id);
        CreateAssetStorageAndCheckBundles();
    }

    private void StartDailyRequest() => DailyRequest(DateTimeOffset.UtcNow, _ =>
        LoadCatalogAndInventory(ShowFirstScreen, error => EndLogin(Overlay.LoginFailureMessage, error)));

    /// <summary>The login lasts until the model is there, so that no second one can start from the welcome screen.</summary>
    private void ShowFirstScreen()
    {
        if (StudioLaunchRequest is null && !HasPermanentCharacter)
            ShowOverWelcome(Mode.CharacterTypeSelection);
        else if (Characters.IsEmpty)
            CreateTemporaryCharacter(ShowHome, OnFailed);
        else
            LoadSelectedCharacterModel(ShowHome, OnFailed);

        void ShowHome()
        {
            IsLoggingIn = false;
            ReturnToHome();
        }

        void OnFailed(Exception error)
        {
            TellOfLoadFailure(error);
            ShowOverWelcome(Mode.CharacterSelection);
        }
    }

    /// <summary>Puts the welcome screen below without entering it, which would log out.</summary>
    private void ShowOverWelcome(Mode screen)
    {
        IsLoggingIn = false;
        mode = Mode.Welcome;
        PushMode(screen);
    }

    private void OnConnectionFailed(Exception error)
    {
        TellOfConnectionFailure(error);
        EndLogin(null, null);
    }

    private void TellOfConnectionFailure(Exception error)
    {
        Log.Exception(error);
        var texts = Messages.Main.Notice.ServicesFailed;
        Notice.Show(texts.Title, texts.Description, error.Message);
    }

    private void OnUpdateRequired(AuthorizeType type) => EndLogin(Overlay.UpdateRequiredMessage, null);

    private void OnAuthorizeFailed(AuthorizeType type, string? reason, Exception? error)
    {
        EndLogin(null, error);
        ReportLoginFailure(type, AnalyticsUtil.LoginFailStep.Authorize, reason);
    }

    /// <summary>Nobody is logged in yet, so the screen can stay.</summary>
    private void OnAuthorizeFailedWithErrorDialog(AuthorizeType type, string? reason, Exception? error)
    {
        if (error is not null)
            Log.Exception(error);

        ActiveOverlay = Overlay.LoginFailureMessage;
        IsLoggingIn = false;
        ReportLoginFailure(type, AnalyticsUtil.LoginFailStep.Authorize, reason);
        var screen = $"{mode}";
        if (reason == KelvoSDK.AuthorizeFailReasons.CanceledLogin)
        {
            WhenAnalyticsReady(() =>
                AnalyticsUtil.LogClickEvent("canceled_login", screen, nameof(OnAuthorizeFailedWithErrorDialog), null));
        }
    }

    private void OnAuthorizeFailedWithErrorDialogAndLogout(AuthorizeType type, Exception? error)
    {
        EndLogin(Overlay.LoginFailureMessage, error);
        ReportLoginFailure(type, AnalyticsUtil.LoginFailStep.PrepareUser, null);
    }

    private void EndLogin(Overlay? message, Exception? error)
    {
        if (error is not null)
            Log.Exception(error);

        if (message is { } overlay)
            ActiveOverlay = overlay;

        // A login that has come as far as the account has put another user model in its place.
        UpdateUsers();
        IsLoggingIn = false;
        ReturnToWelcome();
    }

    private void ReportLoginFailure(AuthorizeType type, AnalyticsUtil.LoginFailStep step, string? reason) =>
        WhenAnalyticsReady(() => AnalyticsUtil.LogLoginFailEvent(type, step, reason, GetLoginBrowserName()));
}
