namespace Kelvo.LocalServices;

/// <summary>The site: its pages, and the texts that the program reads from it.</summary>
internal sealed class SiteService(ServiceOptions options)
{
    public void Map(Routes routes, SiteRoutes site)
    {
        routes.Get(
            "/site.css", _ => Results.Stream(typeof(SiteService).Assembly.GetManifestResourceStream("site.css")!, "text/css"));
        routes.Get("/mobile_privacy/{language}.txt", PrivacyPolicy);
        routes.Get("/api/mobile/news", context => Results.Json(News.Index(context.Origin())));
        site.Get("/", FrontPage);
    }

    private static IResult FrontPage(Visit visit) => visit.Page(
        "Kelvo",
        Html.Of($"""
            <p>{(visit.Viewer is { } viewer
                ? visit.Say($"You are signed in as {viewer.Name}.", $"{viewer.Name}としてログインしています。")
                : visit.Say("These are the services that Kelvo's window speaks to.", "Kelvoのアプリが接続するサービスです。"))}</p>
            """),
        isNarrow: true);

    private IResult PrivacyPolicy(HttpContext context) => context.Route("language") is "en" or "ja"
        ? Results.Text(options.PrivacyPolicy.In(context.Route("language")), "text/plain; charset=utf-8")
        : throw Refusal.NotFound("language");
}
