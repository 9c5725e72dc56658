/*
 * Sends each request as a JSON POST and brings the typed answer back to the caller. The public
 * methods choose a path and a body; Call passes them to Send and turns what Send throws into a
 * BackendError. Connect has to come first, since it makes the shared Link that holds the address.
 * Login adds a session to that Link, and later calls carry it.
 */
using System.Net.Http.Json;
using System.Text.Json;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace Kelvo.Backend;

/// <summary>
/// Speaks to the game back-end. It may be called from any thread; each call ends in one of its two callbacks, on the main
/// thread and in a later frame.
/// </summary>
public static class BackendClient
{
    /// <summary>
    /// Redirects are not followed, so a 3xx answer counts as a refusal in Send. The largest body is
    /// 16,777,216 bytes (16 MiB).
    /// </summary>
    private static readonly WebClients Clients =
        new(followRedirects: false, timeout: TimeSpan.FromSeconds(30), largestBody: 16 << 20);

    /// <summary>
    /// With these two options, an answer that lacks a required value, or has null for a
    /// non-nullable one, throws a JsonException, which Call reports as InvalidAnswer.
    /// </summary>
    private static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web)
    {
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    private static volatile Link? link;

    public static bool IsLoggedIn => link?.Session is not null;

    /// <summary>Says where the back-end is, and forgets an earlier login.</summary>
    /// <param name="address">Gives the services' address, which is asked for at every call.</param>
    public static void Connect(Func<Uri> address, string titleId) => link = new Link(address, titleId);

    public static void Disconnect() => link = null;

    /// <summary>Logs in with the id that the sharing service gave, and makes the player if it is new.</summary>
    public static void Login(string customId, Action<BackendLogin> onSuccess, Action<BackendError> onError)
    {
        var asked = link;
        Call<LoginAnswer>("login", new { asked?.TitleId, customId }, answer =>
        {
            // The session goes to the Link that was current when Login was called, so if Connect
            // or Disconnect has replaced it since, the new state stays logged out. It is set
            // before onSuccess, so that calls made there already carry it.
            asked!.Session = answer.Session;
            onSuccess(new BackendLogin(answer.PlayerId, answer.IsNew));
        }, onError);
    }

    /// <summary>Keys that the back-end has no value for are left out of the answer.</summary>
    public static void GetTitleData(
        IEnumerable<string> keys, Action<IReadOnlyDictionary<string, string>> onSuccess, Action<BackendError> onError) =>
        Call("title-data", new { Keys = keys.ToArray() }, onSuccess, onError);

    public static void GetCatalog(string version, Action<IReadOnlyList<CatalogItem>> onSuccess, Action<BackendError> onError) =>
        Call("catalog", new { version }, onSuccess, onError);

    public static void GetInventory(Action<IReadOnlyList<InventoryItem>> onSuccess, Action<BackendError> onError) =>
        Call("inventory", new { }, onSuccess, onError);

    public static void RunCloudFunction(string name, Action onSuccess, Action<BackendError> onError) =>
        Call<JsonElement>("functions", new { name }, _ => onSuccess(), onError);

    public static void RegisterForPush(string deviceToken, Action onSuccess, Action<BackendError> onError) =>
        Call<JsonElement>("push-registrations", new { deviceToken }, _ => onSuccess(), onError);

    private static void Call<T>(string path, object body, Action<T> onSuccess, Action<BackendError> onError)
    {
        // The Link is taken now, so a later Connect does not redirect a call that is under way.
        var asked = link;
        // Failures without a case of their own, such as a lost connection or an address that was
        // never set, become ConnectionError.
        Background.Run(() => Send<T>(asked, path, body), onSuccess, failure => onError(failure switch
        {
            RefusedException refused => refused.Error,
            JsonException => new BackendError(BackendErrorCode.InvalidAnswer, failure.Message),
            _ => new BackendError(BackendErrorCode.ConnectionError, failure.Message),
        }));
    }

    private static async Task<T> Send<T>(Link? link, string path, object body)
    {
        var address = link?.Address() ?? throw new InvalidOperationException("The back-end's address has not been set.");
        // The leading slash replaces any path that the address has.
        using var request = new HttpRequestMessage(HttpMethod.Post, new Uri(address, $"/backend/{path}"));
        request.Content = JsonContent.Create(body);
        if (link.Session is { } session)
            request.Headers.Authorization = new("Bearer", session);

        using var answer = await Clients.For(address).SendAsync(request);
        var bytes = await answer.Content.ReadAsByteArrayAsync();
        // A refusal without a readable error record, such as a 502 with an HTML page, becomes
        // ServiceUnavailable with the status number in its message.
        return answer.IsSuccessStatusCode
            ? JsonSerializer.Deserialize<T>(bytes, Json) ?? throw new JsonException("The back-end's answer is empty.")
            : throw new RefusedException(ErrorIn(bytes)
                ?? new BackendError(BackendErrorCode.ServiceUnavailable, $"The back-end answered {(int)answer.StatusCode}."));
    }

    private static BackendError? ErrorIn(byte[] body)
    {
        try
        {
            // A code that does not parse as a BackendErrorCode becomes Unknown, while its message
            // and details are kept.
            return JsonSerializer.Deserialize<ErrorAnswer>(body, Json) is { } error
                ? new BackendError(
                    Enum.TryParse<BackendErrorCode>(error.Code, out var code) ? code : BackendErrorCode.Unknown,
                    error.Message, error.Details)
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private sealed record Link(Func<Uri> Address, string TitleId)
    {
        /// <summary>
        /// It is volatile because Login's callback writes it on the main thread while Send may read
        /// it on another.
        /// </summary>
        public volatile string? Session;
    }

    private sealed record LoginAnswer(string PlayerId, string Session, bool IsNew);

    /// <summary>
    /// Details may be absent because it has a default. Without Code or Message the record does not
    /// parse, and ErrorIn returns null.
    /// </summary>
    private sealed record ErrorAnswer(string Code, string Message, Dictionary<string, IReadOnlyList<string>>? Details = null);

    /// <summary>
    /// Carries the back-end's own error out of Send as an exception, so that Call can tell it from
    /// other failures by its type.
    /// </summary>
    private sealed class RefusedException(BackendError error) : Exception(error.Message)
    {
        public BackendError Error => error;
    }
}
