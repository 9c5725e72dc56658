/*
 * Enters each address of the site into the routing table. Map is called with two tables: what goes
 * through site gets a Visit, the site's frame and, for posts, the token check, while what goes
 * straight to routes answers without them, as the stylesheet and the texts for the program do. The
 * handler objects are made once in Map and serve all requests, so whatever belongs to one request
 * must stay in its Visit.
 */
namespace Kelvo.LocalServices;

/// <summary>The site: its pages, and the texts that the program reads from it.</summary>
internal sealed class SiteService(ServiceOptions options, Records records)
{
    /// <summary>The pages that are only words. Each is the file in <c>Texts/</c> that its path ends in.</summary>
    private static readonly string[] TextPages =
    [
        "/terms", "/mobile/guidelines", "/help", "/help/model-terms", "/help/update",
        "/apps", "/apps/streaming", "/apps/video-calls", "/apps/games", "/apps/3d-tools",
    ];

    public void Map(Routes routes, SiteRoutes site)
    {
        // Pages allow styles only from their own origin, so the stylesheet is served here. It must
        // be embedded in the assembly under exactly this name.
        routes.Get(
            "/site.css", _ => Results.Stream(typeof(SiteService).Assembly.GetManifestResourceStream("site.css")!, "text/css"));
        routes.Get("/mobile_privacy/{language}.txt", PrivacyPolicy);
        routes.Get("/api/mobile/news", context => Results.Json(News.Index(context.Origin())));

        // The last part of the path names the text: "/help/model-terms" reads "model-terms". Two
        // paths with the same last part would therefore show the same text.
        foreach (var path in TextPages)
            site.Get(path, visit => TextPage(visit, Path.GetFileName(path), lead: null));

        // Stands apart from TextPages because the policy from the options goes above its text.
        site.Get("/privacy", visit => TextPage(visit, "privacy", lead: options.PrivacyPolicy));
        site.Get("/news", NewsPages.List);
        site.Get("/news/{language}/articles/{id}", NewsPages.Article);
        site.Get("/app", InvitationPage.Show);

        var lists = new ListPages(records);
        site.Get("/", lists.Front);
        site.Get("/models", lists.Published);
        site.Get("/tags/{name}", lists.Tagged);
        site.Get("/characters/{id}", lists.Character);
        site.Get("/users/{id}", lists.User);
        // The same page as above, but the language in the path comes before the reader's other
        // preferences.
        site.Get("/{language}/users/{id}", lists.User);
        site.Get("/hearts", lists.Hearted);
        site.Post("/hearts", lists.SetHeart);

        var model = new ModelPage(records);
        var edit = new EditPage(records);
        // The names in braces are what the handlers ask for: Find reads both "character" and "id".
        // Rename them in both places.
        site.Get("/characters/{character}/models/{id}", model.Show);
        site.Get("/characters/{character}/models/{id}/download", model.Download);
        site.Get("/characters/{character}/models/{id}/edit", edit.Show);
        site.Post("/characters/{character}/models/{id}/edit", edit.Save);
        site.Post("/characters/{character}/models/{id}/delete", edit.Delete);

        var photos = new PhotoPages(records);
        site.Get("/artworks", photos.List);
        site.Get("/artworks/{id}", photos.Show);
        site.Post("/artworks/{id}/delete", photos.Delete);

        var account = new AccountPage(records);
        site.Get("/settings", account.Show);
        site.Post("/settings/sign-out", account.SignOut);
    }

    private static IResult TextPage(Visit visit, string name, Bilingual? lead)
    {
        var (title, body) = Html.ReadText(name, visit.Language);
        var summary = Html.When(lead is not null, $"<p class='lead'>{lead?.In(visit.Language)}</p>");
        return visit.Page(title, Html.Of($"{summary}{body}"));
    }

    /// <summary>
    /// Goes by the path alone, not by cookie or browser, and accepts exactly "en" or "ja". It gives
    /// the same policy that leads the page at /privacy.
    /// </summary>
    private IResult PrivacyPolicy(HttpContext context) => context.Route("language") is "en" or "ja"
        ? Results.Text(options.PrivacyPolicy.In(context.Route("language")), "text/plain; charset=utf-8")
        : throw Refusal.NotFound("language");
}
