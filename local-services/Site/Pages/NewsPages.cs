/*
 * Shows the fixed list News.Articles as links, and one article by its id, in the language of the
 * visit. Headlines gives the list without a page around it, so that the front page can include it.
 */
namespace Kelvo.LocalServices;

/// <summary>Shows the list of the news, and each article.</summary>
internal static class NewsPages
{
    public static IResult List(Visit visit) => visit.Page(visit.Say("News", "お知らせ"), Headlines(visit));

    public static IResult Article(Visit visit)
    {
        // Find gives null for an unknown id, which becomes the "not found" page.
        var article = Array.Find(News.Articles, article => article.Id == visit.Context.Route("id"))
            ?? throw Refusal.NotFound("article");
        var (title, body) = article.Read(visit.Language);
        return visit.Page(title, Html.Of($"<p class='byline'><span>{visit.Date(article.Date)}</span></p>{body}"));
    }

    public static Html Headlines(Visit visit) => Html.Of($"""
        <ul class="rows">{News.Articles.Select(article => Html.Of($"""
            <li><a href="{article.PathIn(visit.Language)}">
              <strong>{article.Read(visit.Language).Title}</strong><span>{visit.Date(article.Date)}</span>
            </a></li>
            """))}</ul>
        """);
}
