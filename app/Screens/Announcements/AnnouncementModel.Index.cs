/*
 * Turns the site's index into the articles that the list can show. GenerateArticles sends each
 * entry through GenerateArticle, which chooses a language, checks the fields and answers null for
 * an entry to leave out. UpdateArticles calls it after a download, then restores the stored states
 * by article id.
 */
using System.Globalization;

namespace Kelvo.Main.Announcements;

// Which entries of the site's list become articles.
public sealed partial class AnnouncementModel
{
    /// <summary>Counted as <see cref="Uri.Segments"/> does, where the leading slash is the first.</summary>
    private const int IdSegment = 4;

    /// <summary>The valid entries that are already published; of several with one id, the first.</summary>
    /// <exception cref="UriFormatException">An entry's address is no address at all.</exception>
    public static ArticleModel[] GenerateArticles(string languageCode, SerializableArticleIndex index) =>
    [
        .. index.entries.Select(entry => GenerateArticle(languageCode, entry)).OfType<ArticleModel>()
            .Where(article => article.postDate <= DateTime.UtcNow).DistinctBy(article => article.id),
    ];

    private static ArticleModel? GenerateArticle(string languageCode, SerializableArticle entry)
    {
        // A time with an offset is converted, so 09:00+09:00 becomes 00:00 UTC. Without one the
        // Kind stays Unspecified and the next check drops the entry, since its time could not be
        // compared with UtcNow.
        if (!DateTime.TryParse(entry.post_date, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var date))
            return Skip("日時のパースに失敗しました");

        if (date.Kind != DateTimeKind.Utc)
            return Skip("日時のタイムゾーンが指定されていません");

        // A blank English title switches title and address together to Japanese, whatever the
        // language asked for.
        var isJapanese = string.IsNullOrWhiteSpace(entry.title.en_US)
            || languageCode == Texts.All["ja"].Translation.KelvoUrlLanguageCode;
        var title = isJapanese ? entry.title.ja_JP : entry.title.en_US;
        var url = isJapanese ? entry.url.ja_JP : entry.url.en_US;
        // An entry with both blank is left out without a log line; with just one blank it is
        // logged as a fault.
        if (string.IsNullOrWhiteSpace(title) && string.IsNullOrWhiteSpace(url))
            return null;

        if (string.IsNullOrWhiteSpace(title) || string.IsNullOrWhiteSpace(url))
            return Skip($"お知らせ詳細[{languageCode}]のタイトルまたはURLがnullまたは空白です");

        // The path /a/b/c/42 has the segments "/", "a/", "b/", "c/" and "42", so the id is 42. A
        // shorter path yields null and is skipped.
        return new Uri(url).Segments.ElementAtOrDefault(IdSegment) is { Length: > 0 } id
            ? new ArticleModel(id, date, title, url)
            : Skip($"お知らせ詳細[{languageCode}]のURLが期待した形式になっていません");

        ArticleModel? Skip(string fault)
        {
            Log.Error($"{fault} {PrintSerializableArticle(entry)}");
            return null;
        }
    }

    private static string PrintSerializableArticle(SerializableArticle entry) =>
        $$"""{"post_date":"{{entry.post_date}}","title.en_US":"{{entry.title.en_US}}","title.ja_JP":"{{entry.title.ja_JP}}","""
        + $$"""
            "url.en_US":"{{entry.url.en_US}}","url.ja_JP":"{{entry.url.ja_JP}}"}
            """;
}
