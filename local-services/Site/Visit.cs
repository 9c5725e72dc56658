namespace Kelvo.LocalServices;

/// <summary>One request of a browser for a page: who asks, in which language, and the ways to answer.</summary>
internal sealed class Visit(HttpContext context, Records records)
{
    private const string FormCookie = "kelvo_form";
    private const string FormField = "form_token";

    public HttpContext Context => context;

    /// <summary>"en" or "ja": the path's {language}, else the query's "locale", else what the browser prefers.</summary>
    public string Language => field ??= new[] { context.GetRouteValue("language") as string, context.Query("locale") }
        .Concat(context.Request.GetTypedHeaders().AcceptLanguage
            .OrderByDescending(wish => wish.Quality ?? 1).Select(wish => wish.Value.Value?.Split('-')[0]))
        .FirstOrDefault(language => language is "en" or "ja") ?? "en";

    /// <summary>Who the browser is signed in as, if anybody.</summary>
    public Account? Viewer => field ??= new BrowserSessions(records).AccountOf(context);

    /// <summary>Belongs into every form; a post without it is refused.</summary>
    public Html AntiForgeryField => field ??= Html.Of($"""<input type="hidden" name="{FormField}" value="{NewFormToken()}">""");

    /// <summary>Goes to a path of our own, or to the front page if it is none.</summary>
    public static IResult RedirectWithin(string? path) =>
        Results.Redirect(path is ['/', not ('/' or '\\'), ..] && !path.ContainsAnyExceptInRange('!', '~') ? path : "/");

    public string Say(string english, string japanese) => Say(new Bilingual(english, japanese));

    public string Say(Bilingual text) => text.In(Language);

    /// <summary>Sends the browser to the sign-in page, and from there to <paramref name="next"/>.</summary>
    public IResult SignInFirst(string next) =>
        Results.Redirect($"{SignInPage.Path}?locale={Language}&next={Uri.EscapeDataString(next)}");

    /// <summary>
    /// Answers with the site's frame around a heading and a body. No page runs a script, and none can be framed.
    /// </summary>
    public IResult Page(string title, Html body, int status = StatusCodes.Status200OK, bool isNarrow = false)
    {
        var headers = context.Response.Headers;
        headers.ContentSecurityPolicy =
            "default-src 'none'; style-src 'self'; img-src 'self'; base-uri 'none'; frame-ancestors 'none'";
        headers.CacheControl = "no-store";
        headers["Referrer-Policy"] = "same-origin";
        var page = Html.Of($"""
            <!doctype html>
            <html lang="{Language}">
            <head>
              <meta charset="utf-8">
              <meta name="viewport" content="width=device-width, initial-scale=1">
              <title>{title}</title>
              <link rel="stylesheet" href="/site.css">
            </head>
            <body>
              <header><span class="brand">Kelvo</span>{OtherLanguageLink()}</header>
              <main class="{(isNarrow ? "narrow" : "")}">
                <h1>{title}</h1>
                {body}
              </main>
            </body>
            </html>
            """);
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

    private Html OtherLanguageLink()
    {
        if (context.GetRouteValue("language") is not null)
            return Html.Empty;

        var other = Say("ja", "en");
        var query = QueryString.Create(context.Request.Query.Where(field => field.Key != "locale")).Add("locale", other);
        return Html.Of($"""<a href="{query}" lang="{other}">{Say("日本語", "English")}</a>""");
    }
}
