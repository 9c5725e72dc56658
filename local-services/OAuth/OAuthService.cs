/*
 * Turns a proven account into a one-time code, and that code into tokens. The query of
 * /oauth/authorize is checked when the page is shown and again when the form is posted, as nothing
 * is kept between the two. In shared services the post goes through SignInPage and a password;
 * otherwise it takes the service key and a name. The code's stored Grant carries the scopes,
 * redirect address and challenge over to the token request, where TakeCode compares them. AsClient
 * stands before both endpoints that need the client's secret.
 */
namespace Kelvo.LocalServices;

/// <summary>
/// Signs the program in by the authorisation-code grant with PKCE (RFC 6749, 7636), and introspects (RFC 7662).
/// </summary>
internal sealed class OAuthService(ServiceOptions options, Records records)
{
    private readonly SignInPage page = new(options, records);

    public void Map(Routes routes, SiteRoutes site)
    {
        site.Get("/oauth/authorize", ShowPage);
        routes.Map("POST", "/oauth/token", AsClient(Exchange), Refuse);
        routes.Map("POST", "/oauth/introspect", AsClient(Introspect), Refuse);
        site.Get(SignInPage.Path, page.Show);
        if (options.IsShared)
        {
            site.Post("/oauth/authorize", AuthorizeByPassword);
            // The account is ignored here: Submit has begun the browser session by then, and GoOn
            // needs only the visit's own query.
            site.Post(SignInPage.Path, (visit, form) => page.Submit(visit, form, _ => SignInPage.GoOn(visit)));
        }
        else
        {
            routes.Map("POST", "/oauth/authorize", AuthorizeByKey, Refuse);
            routes.Get("/oauth/names", ListNames);
            routes.Map("DELETE", "/oauth/names/{id}", ForgetName, Refuse);
        }
    }

    /// <summary>
    /// The token request arrives apart from this one, so whatever TakeCode must compare is stored
    /// with the code. The state is not: it goes back in the redirect.
    /// </summary>
    public string IssueCode(AuthorizeRequest request, Account account) => records.Secrets.Issue(SecretKind.Code, new Grant
    {
        HolderId = account.Id,
        Scopes = request.Scopes,
        RedirectUri = request.RedirectUri,
        Challenge = request.Challenge,
    });

    /// <summary>
    /// Both tokens get the same grant, without redirect address or challenge, which only a code
    /// needs. ExpiresIn tells the life of the access token, 3600 seconds.
    /// </summary>
    public Tokens Issue(string accountId, Scopes scopes)
    {
        var grant = new Grant { HolderId = accountId, Scopes = scopes };
        return new Tokens(
            records.Secrets.Issue(SecretKind.AccessToken, grant), "Bearer", records.Secrets.Issue(SecretKind.RefreshToken, grant),
            ScopeNames.Format(scopes), (long)SecretStore.LifeOf(SecretKind.AccessToken).TotalSeconds, records.Database.Now);
    }

    private static IResult Refuse(HttpContext context, Refusal refusal)
    {
        // A general refusal carries no OAuth error code, so its status picks one: 403 gives
        // access_denied, while 404 falls through to invalid_request.
        var general = refusal.Status switch { 403 => "access_denied", 500 => "server_error", _ => "invalid_request" };
        var error = refusal.IsGeneral ? general : refusal.Code;
        return Results.Json(new Failure(error, refusal.Message), ApiRoutes.Json, statusCode: refusal.Status);
    }

    private IResult ShowPage(Visit visit)
    {
        // Called for its exception alone, so that a bad query is refused before anybody is asked
        // for a password.
        AuthorizeRequest.Read(visit.Context.Request.Query, options);
        return page.Show(visit);
    }

    private IResult AuthorizeByPassword(Visit visit, Form form)
    {
        var request = AuthorizeRequest.Read(visit.Context.Request.Query, options);
        // The callback runs only once Submit has accepted the password, so a failed attempt issues
        // no code.
        return page.Submit(visit, form, account => request.RedirectUri == AuthorizeRequest.ShowCode
            ? SignInPage.ShowCode(visit, IssueCode(request, account))
            : Results.Redirect(request.RedirectWith(IssueCode(request, account))));
    }

    private async Task<IResult> AuthorizeByKey(HttpContext context)
    {
        // The key comes first, so that a caller without it gets neither the query nor the form
        // looked at.
        DemandKey(context);
        var request = AuthorizeRequest.Read(context.Request.Query, options);
        using var form = await Form.Read(context, records.Files);
        var name = form["name"] ?? "";
        return AccountName.FaultOf(name) is { } fault
            ? Results.Text($"{fault}", statusCode: StatusCodes.Status422UnprocessableEntity)
            : Results.Redirect(request.RedirectWith(IssueCode(request, records.Accounts.Enter(name))));
    }

    private IResult ListNames(HttpContext context)
    {
        DemandKey(context);
        return Results.Json(records.Accounts.Names());
    }

    private Task<IResult> ForgetName(HttpContext context)
    {
        DemandKey(context);
        records.Accounts.Forget(context.Route("id"));
        return Task.FromResult(Results.NoContent());
    }

    /// <summary>
    /// Throws instead of returning a result, so a handler must call it before it touches the
    /// records.
    /// </summary>
    private void DemandKey(HttpContext context)
    {
        if (!ServiceKey.AreEqual(context.Request.Headers["X-Kelvo-Key"], records.Key.Text))
            throw Refusal.Forbidden("Only the owner of the data folder can sign in to these services.");
    }

    /// <summary>
    /// The handler runs only after both id and secret have matched, so Exchange and Introspect need
    /// not check the client themselves.
    /// </summary>
    private Func<HttpContext, Task<IResult>> AsClient<T>(Func<Form, T> handler) => async context =>
    {
        context.Response.Headers.CacheControl = "no-store";
        using var form = await Form.Read(context, records.Files);
        return form["client_id"] == options.ClientId && ServiceKey.AreEqual(form["client_secret"], options.ClientSecret)
            ? Results.Json(handler(form), ApiRoutes.Json)
            : throw new Refusal(401, "invalid_client", "The client's id or secret is wrong.");
    };

    private Tokens Exchange(Form form)
    {
        // Take spends what it finds, so a refresh token works once too, and the client must keep
        // the new one from the answer.
        var grant = form["grant_type"] switch
        {
            "authorization_code" => TakeCode(form),
            "refresh_token" => records.Secrets.Take(SecretKind.RefreshToken, form["refresh_token"]),
            _ => throw new Refusal(400, "unsupported_grant_type", "The grant must be authorization_code or refresh_token."),
        };
        // The scopes come from the stored grant and not from the form, so a refresh cannot widen
        // them.
        return grant is null
            ? throw new Refusal(400, "invalid_grant", "The code or token is unknown, spent or stale, or not this request's.")
            : Issue(grant.HolderId, grant.Scopes);
    }

    /// <summary>A wrong verifier spends the code too, so that nobody gets a second guess.</summary>
    private Grant? TakeCode(Form form) =>
        records.Secrets.Take(SecretKind.Code, form["code"]) is { } grant
        && grant.RedirectUri == form["redirect_uri"]
        && form["code_verifier"] is { Length: >= 43 and <= 128 } verifier
        && SecretStore.Hash(verifier) == grant.Challenge
            ? grant
            : null;

    /// <summary>
    /// Uses Find and not Take, so asking does not spend the token. A refresh token, or no token at
    /// all, counts as inactive.
    /// </summary>
    private Introspection Introspect(Form form) => new(records.Secrets.Find(SecretKind.AccessToken, form["token"]) is not null);

    private sealed record Introspection(bool Active);

    private sealed record Failure(string Error, string ErrorDescription);
}
