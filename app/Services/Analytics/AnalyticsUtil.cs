/*
 * Turns calls from the program into analytics entries and hands them to the current device. Events
 * go through Send and ids through PostId, and an entry reaches the device only by way of Post. The
 * context is shared state: null means that reporting has not started. OnceStarted reads it to
 * decide between running a report and queueing it, and Initialize runs the queue in order of
 * arrival.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Main.Share.Receiver;

namespace Kelvo.Util;

/// <summary>
/// One method for each event that the program reports. The device hears of it later, on the main thread. Before
/// <see cref="Initialize"/>, screens and links wait; anything else is dropped with an error.
/// </summary>
public static class AnalyticsUtil
{
    private static readonly Queue<Action> Waiting = new();
    private static SynchronizationContext? context;

    /// <summary>
    /// Registered on first use of the class. When the frame loop ends, it returns to the state
    /// before Initialize, so that old reports do not run after a later start.
    /// </summary>
    static AnalyticsUtil() => FrameLoop.Ended.AddListener(() =>
    {
        Waiting.Clear();
        context = null;
    });

    /// <summary>
    /// The member names are sent as the "step" value, so renaming one changes the reported data.
    /// </summary>
    public enum LoginFailStep
    {
        Authorize,
        PrepareUser,
    }

    public static void Initialize(SynchronizationContext mainThreadContext)
    {
        // Must be set before the queue is emptied, since the reports end in Post, which drops
        // entries while the context is null.
        context = mainThreadContext;
        while (Waiting.TryDequeue(out var report))
            report();
    }

    /// <summary>
    /// A value without a name in its enum comes out as its number in digits.
    /// </summary>
    public static string GetEnumName<T>(T value) where T : struct, Enum => value.ToString();

    /// <summary>
    /// The entry is built before PostId checks the id, so null is replaced by an empty string here;
    /// once started, PostId reports either as an error and does not post it.
    /// </summary>
    public static void SetOrvaneUserId(string? id) =>
        PostId(id, "orvaneUserIdがnullまたは空文字です", new(AnalyticsKind.UserId, id ?? ""));

    public static void SetBackendId(string? id) => PostId(id, "backendIdがnullまたは空文字です", Property("backend_id", id));

    public static void SetLoginBrowserName(string? name) => Post(Property("login_browser_name", name ?? "null"));

    public static void SetCurrentMode(Mode mode) => OnceStarted(() =>
    {
        // Both calls share one OnceStarted, so a mode set early yields its view event and then its
        // screen entry, in that order.
        LogViewEvent(GetEnumName(mode));
        Post(new(AnalyticsKind.Screen, GetEnumName(mode)));
    });

    public static void LogViewEvent(string screenName, string? itemId = null) =>
        Send("view", ("screen_name", screenName), ("item_id", itemId));

    public static void LogClickEvent(string clickName, string screenName, string via, string? itemId = null) =>
        Send("click", ("click_name", clickName), ("screen_name", screenName), ("via", via), ("item_id", itemId));

    public static void LogLoginEvent() => Send("login");

    /// <summary>
    /// A missing browser name is sent as the text "null", but a missing reason stays a null value.
    /// </summary>
    public static void LogLoginFailEvent(
        MainModel.AuthorizeType authorizeType, LoginFailStep step, string? reason, string? browserName) =>
        Send("login_fail", ("auth_type", GetEnumName(authorizeType)), ("step", GetEnumName(step)), ("reason", reason),
            ("login_browser_name", browserName ?? "null"));

    public static void LogCreateCharacterEvent(CharacterType type) =>
        Send("create_character", ("character_type", GetEnumName(type)));

    public static void LogCreateModelEvent(CharacterType type) => Send("create_model", ("character_type", GetEnumName(type)));

    public static void LogChangeModelPresetEvent(ModelPresetModificationOrigin origin) =>
        Send("change_model_preset", ("origin", GetEnumName(origin)));

    /// <summary>
    /// This and the next two methods send the same event name; only the "mode" value tells single,
    /// multiplay and invite apart.
    /// </summary>
    public static void LogEnterStudioEvent(string studioName) =>
        Send("enter_studio", ("mode", "single"), ("studio_name", studioName));

    public static void LogEnterMultiplayStudioEvent(string studioName) =>
        Send("enter_studio", ("mode", "multiplay"), ("studio_name", studioName));

    /// <summary>
    /// The spread appends the three room parameters, so the event has five: mode, studio_name,
    /// cloud_region, room_id and app_version.
    /// </summary>
    public static void LogEnterInvitedStudioEvent(string studioName, string cloudRegion, string roomId, string appVersion) =>
        Send("enter_studio", [("mode", "invite"), ("studio_name", studioName), .. Room(cloudRegion, roomId, appVersion)]);

    public static void LogSendShareUriEvent(string cloudRegion, string roomId, string appVersion) =>
        Send("send_share_uri", Room(cloudRegion, roomId, appVersion));

    public static void LogJoinMultiplayRoomEvent(string studioName, string cloudRegion, string roomId, string appVersion) =>
        Send("join_multiplay_room", [("studio_name", studioName), .. Room(cloudRegion, roomId, appVersion)]);

    public static void LogShootPhotoEvent() => Send("shoot_photo");

    public static void LogSavePhotoEvent(string? usedLogoName) => Send("save_photo", ("used_logo_name", usedLogoName));

    public static void LogSharePhotoEvent(string? usedLogoName) => Send("share_photo", ("used_logo_name", usedLogoName));

    public static void LogOpenAnnouncementArticleEvent(string id) => Send("open_announcement_article", ("id", id));

    public static void LogUploadToKelvoHubEvent(
        ReceiverType type, string id, string? characterId = null, string? modelId = null) =>
        Send("upload_kelvohub", ("type", GetEnumName(type)), ("id", id), ("character_id", characterId), ("model_id", modelId));

    public static void LogOpenDeepLink(string url) => OnceStarted(() => Send("deeplink_open", ("url", url)));

    /// <summary>
    /// The request's properties are read when the report runs, which may be as late as Initialize.
    /// </summary>
    public static void LogShootingStudio(StudioLaunchRequest request) => OnceStarted(() =>
        Send("shooting_studio", ("stage_type", request.stageType), ("model_id", request.characterModelId)));

    private static (string, string?)[] Room(string cloudRegion, string roomId, string appVersion) =>
        [("cloud_region", cloudRegion), ("room_id", roomId), ("app_version", appVersion)];

    private static AnalyticsEntry Property(string name, string? value) => new(AnalyticsKind.UserProperty, name, ("value", value));

    private static void Send(string name, params (string, string?)[] parameters) =>
        Post(new(AnalyticsKind.Event, name, parameters));

    /// <summary>
    /// Before the start even an empty id goes on to Post, which then logs the missing context
    /// instead of the empty id.
    /// </summary>
    private static void PostId(string? id, string errorIfEmpty, AnalyticsEntry entry)
    {
        if (context is not null && string.IsNullOrEmpty(id))
            Log.Error(errorIfEmpty);
        else
            Post(entry);
    }

    /// <summary>
    /// For reports that can come before Initialize. The whole action is kept, so anything it reads
    /// is read when it runs.
    /// </summary>
    private static void OnceStarted(Action report)
    {
        if (context is null)
            Waiting.Enqueue(report);
        else
            report();
    }

    private static void Post(AnalyticsEntry entry)
    {
        // The device is looked up inside the posted callback, so the entry goes to whichever one
        // is current when the main thread gets to it.
        if (context is null)
            Log.Error("mainThreadContextがnullです");
        else
            context.Post(_ => Device.Current.Record(entry), null);
    }
}
