namespace Kelvo.LocalServices;

/// <summary>How a page's body is set. The style sheet knows these by their names.</summary>
internal enum Layout
{
    /// <summary>A sheet as wide as is good to read.</summary>
    Text,

    /// <summary>A small sheet for one question or message.</summary>
    Narrow,

    /// <summary>Cards and pictures, straight on the page's ground.</summary>
    Wide,
}

/// <summary>What stands around every page: the head, the bar at the top and the links at the foot.</summary>
internal static class Frame
{
    /// <param name="isFound">Whether the page is one to come back to after signing in.</param>
    public static Html Around(Visit visit, string title, Html body, Layout layout, bool isFound) => Html.Of($"""
        <!doctype html>
        <html lang="{visit.Language}">
        <head>
          <meta charset="utf-8">
          <meta name="viewport" content="width=device-width, initial-scale=1">
          <title>{title} · Kelvo Hub</title>
          <link rel="stylesheet" href="/site.css">
          <link rel="icon" href="{PictureService.IconPath(AccountName.OfficialId, "sq50")}">
        </head>
        <body>
          <header>
            <a class="brand" href="/">Kelvo <span>Hub</span></a>
            <nav>
              {Link(visit, "/models", "Models", "モデル")}
              {Link(visit, "/artworks", "Photos", "写真")}
              {Link(visit, "/hearts", "Hearts", "ハート")}
              {Link(visit, "/news", "News", "お知らせ")}
              {Link(visit, "/help", "Help", "ヘルプ")}
            </nav>
            {OtherLanguage(visit)}
            {AccountLink(visit, isFound)}
          </header>
          <main class="{$"{layout}".ToLowerInvariant()}">
            <h1>{title}</h1>
            {body}
          </main>
          <footer>
            {Link(visit, "/terms", "Terms of Service", "利用規約")}
            {Link(visit, "/privacy", "Privacy Policy", "プライバシーポリシー")}
            {Link(visit, "/mobile/guidelines", "Guidelines", "ガイドライン")}
            {Link(visit, "/apps", "Using your character", "キャラクターを使う")}
          </footer>
        </body>
        </html>
        """);

    private static Html Link(Visit visit, string path, string english, string japanese)
    {
        var current = visit.Context.Request.Path.StartsWithSegments(path) ? "page" : "false";
        return Html.Of($"""<a href="{path}" aria-current="{current}">{visit.Say(english, japanese)}</a>""");
    }

    private static Html OtherLanguage(Visit visit)
    {
        var other = visit.Say("ja", "en");
        var address = visit.Context.GetRouteValue("language") is "en" or "ja"
            ? $"{visit.Context.Request.Path}".Replace($"/{visit.Language}/", $"/{other}/")
            : visit.QueryWith("locale", other);
        return Html.Of($"""<a href="{address}" lang="{other}">{visit.Say("日本語", "English")}</a>""");
    }

    private static Html AccountLink(Visit visit, bool isFound)
    {
        if (visit.Context.Request.Path.StartsWithSegments("/oauth"))
            return Html.Empty;

        return visit.Viewer is { } viewer
            ? Pieces.Person(viewer, "/settings")
            : Html.Of($"""<a href="{SignInPage.PathTo(isFound ? visit.Address : "/")}">{visit.Say("Sign in", "ログイン")}</a>""");
    }
}
