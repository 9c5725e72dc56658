/*
 * Keeps the read state of news articles, each under its id. Both classes can be set only through
 * constructors or the serializer, so a changed state means a new object.
 */
using System.Text.Json.Serialization;

namespace Kelvo.Persistency.State;

/// <summary>Every news article that was ever shown on this machine.</summary>
public sealed class Announcement
{
    public Announcement(IEnumerable<Article> articles) => Articles = [.. articles];

    private Announcement()
    {
    }

    /// <summary>
    /// An object from the private constructor starts with an empty list, which passes Verify.
    /// </summary>
    [JsonInclude, JsonPropertyName("_articles")]
    public Article[] Articles { get; private set; } = [];

    public void Verify() =>
        Rule.Require(Array.TrueForAll(Articles, article => !string.IsNullOrEmpty(article.Id)), "An article has no id.");
}

/// <summary>Whether a news article has been opened.</summary>
public sealed class Article
{
    public Article(string id, bool isUnread)
    {
        Id = id;
        IsUnread = isUnread;
    }

    /// <summary>
    /// Makes an independent copy with the same id and state.
    /// </summary>
    public Article(Article other) : this(other.Id, other.IsUnread)
    {
    }

    private Article()
    {
    }

    [JsonInclude, JsonPropertyName("_id")]
    public string Id { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_isUnread")]
    public bool IsUnread { get; private set; }
}
