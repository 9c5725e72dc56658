using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvo.LocalServices;

/// <summary>
/// Enters the routes of the sharing service's API. It checks version, token and scope before a handler runs, and puts what the
/// handler returns, or refuses, into the envelope.
/// </summary>
internal sealed class ApiRoutes(Routes routes, Records records)
{
    /// <summary>Absent values are left out, since the client rejects a whole reply for one null in the wrong place.</summary>
    public static JsonSerializerOptions Json => field ??= new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    public void Get<T>(string pattern, Func<ApiCall, T> handler) => Read(pattern, Scopes.Default, handler);

    /// <summary>Needs no token. One that is sent must be good all the same, so that the client learns to refresh it.</summary>
    public void GetOpen<T>(string pattern, Func<ApiCall, T> handler) => Read(pattern, Scopes.None, handler);

    /// <param name="files">The form's fields that are files, each with its greatest size.</param>
    public void Send<T>(
        string method, string pattern, Scopes scope, Func<ApiCall, Form, T> handler, params (string, int)[] files) =>
        routes.Map(method, pattern, async context =>
        {
            // Twice the files' limit, so that one which is somewhat too large is still read to its end and gets its answer.
            if (files.Length > 0 && $"{context.Request.ContentType}".StartsWith("multipart/", StringComparison.OrdinalIgnoreCase))
                context.AllowBody(2L * files.Sum(file => file.Item2));

            var call = Admit(context, scope);
            using var form = await Form.Read(context, records.Files, files);
            if (form.FileLength == 0)
                return Answer(handler(call, form));

            return Answer(await records.HeavyWork.Run($"uploads of {call.Account.Id}", Store, context.RequestAborted));

            // It is this upload's turn by now, so several at once cannot each take the account's last megabytes.
            T Store()
            {
                records.StorageLimit.Check(call.Account, form.FileLength);
                return handler(call, form);
            }
        }, Refuse);

    private static IResult Answer(object? result) => result switch
    {
        IResult bare => bare,
        ListReply list => Results.Json(new Envelope(list.Items, null, new Links(list.Next)), Json),
        _ => Results.Json(new Envelope(result, null, new Links(null)), Json),
    };

    private static IResult Refuse(HttpContext context, Refusal refusal)
    {
        if (refusal.Status == StatusCodes.Status401Unauthorized)
            context.Response.Headers.WWWAuthenticate = "Bearer";

        var error = new Failure(refusal.Code, refusal.Message, refusal.Field is { } field ? new() { ["field"] = field } : null);
        return Results.Json(new Envelope(null, error, new Links(null)), Json, statusCode: refusal.Status);
    }

    private void Read<T>(string pattern, Scopes scope, Func<ApiCall, T> handler) =>
        routes.Map("GET", pattern, context => Task.FromResult(Answer(handler(Admit(context, scope)))), Refuse);

    private ApiCall Admit(HttpContext context, Scopes scope)
    {
        context.Response.Headers.CacheControl = "no-store";
        if (context.Request.Headers["X-Api-Version"] != "3")
            throw Refusal.Malformed("The header X-Api-Version must be 3.");

        var token = context.BearerToken();
        if (token is null && scope == Scopes.None)
            return new ApiCall(context, records, null);

        var grant = records.Secrets.Find(SecretKind.AccessToken, token) ?? throw Refusal.SignInRequired();
        return grant.Scopes.HasFlag(scope)
            ? new ApiCall(context, records, records.Accounts.Find(grant.HolderId))
            : throw Refusal.Forbidden($"The access token lacks the scope {ScopeNames.Format(scope)}.");
    }

    private sealed record Envelope(object? Data, Failure? Error, [property: JsonPropertyName("_links")] Links Links)
    {
        public string Rand { get; } = Database.NewId();
    }

    private sealed record Failure(string Code, string Message, Dictionary<string, string>? Details);

    private sealed record Links(LinkReply? Next);
}
