using System.Text.Json.Serialization;

namespace Kelvo.LocalServices;

/// <summary>A piece of news. Windows remember by its id whether it has been read.</summary>
internal sealed record Article(string Id, DateTimeOffset Date)
{
    public (string Title, Html Body) Read(string language) => Html.ReadText($"news-{Id}", language);

    /// <summary>The program takes the id from the fourth name in this path.</summary>
    public string PathIn(string language) => $"/news/{language}/articles/{Id}";
}

/// <summary>The site's news, and their index as the program reads it.</summary>
internal static class News
{
    /// <summary>The newest first.</summary>
    public static readonly Article[] Articles =
    [
        new("welcome", new DateTimeOffset(2026, 12, 26, 3, 0, 0, TimeSpan.Zero)),
        new("your-file", new DateTimeOffset(2026, 12, 26, 2, 0, 0, TimeSpan.Zero)),
        new("six-characters", new DateTimeOffset(2026, 12, 26, 1, 0, 0, TimeSpan.Zero)),
    ];

    /// <summary>Holds both languages, whichever was asked for.</summary>
    public static NewsIndex Index(string origin) => new([.. Articles.Select(article => new Entry(
        article.Date, new Pair(article.Read("ja").Title, article.Read("en").Title),
        new Pair(origin + article.PathIn("ja"), origin + article.PathIn("en"))))]);

    public sealed record NewsIndex(List<Entry> Entries);

    public sealed record Entry([property: JsonPropertyName("post_date")] DateTimeOffset PostDate, Pair Title, Pair Url);

    public sealed record Pair(
        [property: JsonPropertyName("ja_JP")] string Japanese, [property: JsonPropertyName("en_US")] string English);
}
