namespace Kelvo.LocalServices;

/// <summary>One request of a browser for a page: who asks, in which language, and the ways to answer.</summary>
internal sealed class Visit(HttpContext context, Records records)
{
    private const string FormCookie = "kelvo_form";
    private const string LanguageCookie = "kelvo_language";
    private const string FormField = "form_token";

    public HttpContext Context => context;

    /// <summary>
    /// "en" or "ja": the path's {language}, else the query's "locale", else the last page's, else what the browser prefers.
    /// </summary>
    public string Language => field ??= new[]
        {
            context.GetRouteValue("language") as string, context.Query("locale"), context.Request.Cookies[LanguageCookie],
        }
        .Concat(context.Request.GetTypedHeaders().AcceptLanguage
            .OrderByDescending(wish => wish.Quality ?? 1).Select(wish => wish.Value.Value?.Split('-')[0]))
        .FirstOrDefault(language => language is "en" or "ja") ?? "en";

    /// <summary>The page's path and query, as a link to it must have them.</summary>
    public string Address => context.Request.Path + context.Request.QueryString;

    /// <summary>Who the browser is signed in as, if anybody.</summary>
    public Account? Viewer => field ??= new BrowserSessions(records).AccountOf(context);

    /// <summary>Belongs into every form; a post without it is refused.</summary>
    public Html AntiForgeryField => field ??= Html.Of($"""<input type="hidden" name="{FormField}" value="{NewFormToken()}">""");

    /// <summary>Goes to a path of our own, or to the front page if it is none.</summary>
    public static IResult RedirectWithin(string? path) =>
        Results.Redirect(path is ['/', not ('/' or '\\'), ..] && !path.ContainsAnyExceptInRange('!', '~') ? path : "/");

    public string Say(string english, string japanese) => Say(new Bilingual(english, japanese));

    public string Say(Bilingual text) => text.In(Language);

    public string Date(DateTimeOffset time) =>
        time.ToString(Say("d MMMM yyyy", "yyyy年M月d日"), System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>Sends the browser to the sign-in page, and from there to <paramref name="next"/>.</summary>
    public static IResult SignInFirst(string next) => Results.Redirect(SignInPage.PathTo(next));

    /// <summary>This page's query with another value in one field.</summary>
    public string QueryWith(string name, string value) =>
        $"{QueryString.Create(context.Request.Query.Where(field => field.Key != name)).Add(name, value)}";

    /// <summary>
    /// Answers with the site's frame around a heading and a body. No page runs a script, and none can be framed.
    /// </summary>
    public IResult Page(string title, Html body, Layout layout = Layout.Text, int status = StatusCodes.Status200OK)
    {
        var headers = context.Response.Headers;
        headers.ContentSecurityPolicy =
            "default-src 'none'; style-src 'self'; img-src 'self'; base-uri 'none'; frame-ancestors 'none'";
        headers.CacheControl = "no-store";
        headers["Referrer-Policy"] = "same-origin";
        BrowserSessions.SetCookie(context, LanguageCookie, Language);
        var page = Frame.Around(this, title, body, layout, isFound: status == StatusCodes.Status200OK);
        return Results.Text(page.ToString(), "text/html; charset=utf-8", statusCode: status);
    }

    /// <summary>Cookies do not tell ports apart, so on loopback the browser's own word on the sender counts as well.</summary>
    public bool IsOwnForm(Form form) =>
        $"{context.Request.Headers["Sec-Fetch-Site"]}" is "" or "same-origin"
        && context.Request.Cookies[FormCookie] is { } secret
        && ServiceKey.AreEqual(form[FormField], FormToken(secret));

    private string NewFormToken()
    {
        var secret = context.Request.Cookies[FormCookie] ?? Database.NewId();
        BrowserSessions.SetCookie(context, FormCookie, secret);
        return FormToken(secret);
    }

    private string FormToken(string secret) => records.Key.Sign("form", $"{secret}\n{Viewer?.Id}");
}
