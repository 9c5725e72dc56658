/*
 * Answers the game's calls with JSON. Login exchanges a custom id for a session, and AsPlayer
 * turns that session into a player id before it reads the body and runs any other handler.
 * Handlers return plain objects and signal failure by throwing a Refusal, which Refuse shapes into
 * a JSON reply. Players and push registrations are kept in the database, while title data comes
 * from the options and the catalogue from the content folder.
 */
using System.Text.Json;

namespace Kelvo.LocalServices;

/// <summary>The game back-end: players, title data and the catalogue of presets. It takes and gives plain JSON.</summary>
internal sealed class BackendService(ServiceOptions options, Records records, string contentFolder)
{
    /// <summary>
    /// With both settings on, a body that lacks a member or has null for it fails in Read, so
    /// handlers can use members such as Keys without checking for null.
    /// </summary>
    private static JsonSerializerOptions Json => field ??= new(JsonSerializerDefaults.Web)
    {
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    public void Map(Routes routes)
    {
        routes.Map(
            "POST", "/backend/login", async context => Results.Json(Login(await Read<LoginRequest>(context)), Json), Refuse);
        routes.Map("POST", "/backend/title-data", AsPlayer<TitleDataRequest>(GetTitleData), Refuse);
        routes.Map("POST", "/backend/catalog", AsPlayer<CatalogRequest>(GetCatalog), Refuse);
        routes.Map("POST", "/backend/inventory", AsPlayer<Nothing>(GetInventory), Refuse);
        routes.Map("POST", "/backend/functions", AsPlayer<FunctionRequest>(RunFunction), Refuse);
        routes.Map("POST", "/backend/push-registrations", AsPlayer<PushRequest>(RegisterForPush), Refuse);
    }

    private static async Task<T> Read<T>(HttpContext context)
    {
        // A browser lets any web page send JSON under another type, but asks first, in vain, under this one.
        if (!context.Request.HasJsonContentType())
            throw Refusal.Malformed("The body must be application/json.");

        try
        {
            // A body that is the literal null parses without error, so it is made to fail here;
            // that exception has no path and is reported under "$".
            return await JsonSerializer.DeserializeAsync<T>(context.Request.Body, Json) ?? throw new JsonException();
        }
        catch (JsonException error)
        {
            throw Refusal.Invalid(error.Path ?? "$", "is not the JSON that this call takes");
        }
    }

    private static IResult Refuse(HttpContext context, Refusal refusal)
    {
        // A general refusal gives up its own code for one of these two: status 500 becomes
        // ServiceUnavailable, any other InvalidRequest. Details are filled only when the refusal
        // names a field.
        var general = refusal.Status == StatusCodes.Status500InternalServerError ? "ServiceUnavailable" : "InvalidRequest";
        var details = refusal.Field is { } field ? new Dictionary<string, string[]> { [field] = [refusal.Message] } : null;
        var failure = new Failure(refusal.IsGeneral ? general : refusal.Code, refusal.Message, details);
        return Results.Json(failure, Json, statusCode: refusal.Status);
    }

    /// <summary>
    /// The session is checked first, so a call without one gets 401 even if its body is malformed.
    /// The player id comes from the session and not from the request.
    /// </summary>
    private Func<HttpContext, Task<IResult>> AsPlayer<T>(Func<string, T, object> handler) => async context =>
        records.Secrets.Find(SecretKind.BackendSession, context.BearerToken()) is { } session
            ? Results.Json(handler(session.HolderId, await Read<T>(context)), Json)
            : throw new Refusal(401, "NotLoggedIn", "The session is missing or stale.");

    private LoginReply Login(LoginRequest request)
    {
        if (request.TitleId != options.TitleId)
            throw new Refusal(400, "UnknownTitle", "This back-end serves another title.");

        if (request.CustomId is "")
            throw Refusal.Invalid("customId", "is empty");

        // The new id is only a candidate. For a known custom id the insert is ignored, isNew is
        // false and the query by hash finds the earlier id, so the reply must use that result and
        // not row.id.
        var row = new { id = Database.NewId(), hash = SecretStore.Hash(request.CustomId) };
        var isNew = records.Database.Execute("INSERT OR IGNORE INTO Players (Id, CustomIdHash) VALUES (@id, @hash)", row) > 0;
        var playerId = records.Database.Find<string>("SELECT Id FROM Players WHERE CustomIdHash = @hash", row)!;
        var session = records.Secrets.Issue(SecretKind.BackendSession, new Grant { HolderId = playerId });
        return new LoginReply(playerId, session, isNew);
    }

    /// <summary>
    /// Keys that the options do not have are left out of the reply without an error.
    /// </summary>
    private Dictionary<string, string> GetTitleData(string playerId, TitleDataRequest request) =>
        options.TitleData.Where(entry => request.Keys.Contains(entry.Key)).ToDictionary();

    /// <summary>
    /// Another version and a missing product list both end in the same 404, whereas GetInventory
    /// answers a missing list with an empty inventory.
    /// </summary>
    private List<ProductCatalog.Item> GetCatalog(string playerId, CatalogRequest request) =>
        (request.Version == "Products" ? ProductCatalog.Read(contentFolder) : null)
        ?? throw new Refusal(404, "CatalogNotFound", "There is no catalogue of that version.");

    /// <summary>Nothing is sold, so every player owns the whole catalogue.</summary>
    private List<InventoryItem> GetInventory(string playerId, Nothing request) =>
        ProductCatalog.Read(contentFolder)?.ConvertAll(item => new InventoryItem(item.ItemId)) ?? [];

    private Nothing RunFunction(string playerId, FunctionRequest request)
    {
        // The requested name only chooses between fixed statements; a new function needs a case
        // here.
        var sql = request.Name switch
        {
            "SetCurrentCampaignFlag" => "UPDATE Players SET CampaignFlagAt = @Now WHERE Id = @playerId",
            "SetIgnorePushNotificationTag" => "UPDATE Players SET IgnoresPush = 1 WHERE Id = @playerId",
            _ => throw new Refusal(404, "FunctionNotFound", "There is no cloud function of that name."),
        };
        records.Database.Execute(sql, new { playerId, records.Database.Now });
        return new Nothing();
    }

    private Nothing RegisterForPush(string playerId, PushRequest request)
    {
        if (request.DeviceToken.Length is 0 or > 4096)
            throw Refusal.Invalid("deviceToken", "must have 1 to 4096 characters");

        // The delete drops the player's earlier token, so registering again replaces it instead of
        // adding a second. REPLACE makes an existing row with the same key give way.
        records.Database.Execute(
            """
            DELETE FROM PushRegistrations WHERE PlayerId = @playerId;
            REPLACE INTO PushRegistrations VALUES (@DeviceToken, @playerId)
            """,
            new { request.DeviceToken, playerId });
        return new Nothing();
    }

    private sealed record LoginRequest(string TitleId, string CustomId);

    private sealed record LoginReply(string PlayerId, string Session, bool IsNew);

    private sealed record TitleDataRequest(string[] Keys);

    private sealed record CatalogRequest(string Version);

    private sealed record InventoryItem(string ItemId);

    private sealed record FunctionRequest(string Name);

    private sealed record PushRequest(string DeviceToken);

    /// <summary>
    /// Serves as both empty request and empty reply. A call that takes it must still send a JSON
    /// object such as {}, because Read runs all the same.
    /// </summary>
    private sealed record Nothing;

    private sealed record Failure(string Code, string Message, Dictionary<string, string[]>? Details);
}
