using System.Text.Json.Serialization;

namespace Kelvo.LocalServices;

/// <summary>A piece of news. Windows remember by its id whether it has been read.</summary>
internal sealed record Article(string Id, DateTimeOffset Date, Bilingual Title)
{
    /// <summary>The program takes the id from the fourth name in this path.</summary>
    public string PathIn(string language) => $"/news/{language}/articles/{Id}";
}

/// <summary>The site's news, and their index as the program reads it.</summary>
internal static class News
{
    /// <summary>The newest first.</summary>
    public static readonly Article[] Articles = [];

    /// <summary>Holds both languages, whichever was asked for.</summary>
    public static NewsIndex Index(string origin) => new([.. Articles.Select(article => new Entry(
        article.Date, new Pair(article.Title.Japanese, article.Title.English),
        new Pair(origin + article.PathIn("ja"), origin + article.PathIn("en"))))]);

    public sealed record NewsIndex(List<Entry> Entries);

    public sealed record Entry([property: JsonPropertyName("post_date")] DateTimeOffset PostDate, Pair Title, Pair Url);

    public sealed record Pair(
        [property: JsonPropertyName("ja_JP")] string Japanese, [property: JsonPropertyName("en_US")] string English);
}
