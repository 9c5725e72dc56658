namespace Kelvo.Main.Announcements;

/// <summary>A news article in the language in which it is shown.</summary>
public sealed class ArticleModel(string id, DateTime postDate, string title, string url)
{
    public readonly string id = id;

    /// <summary>In UTC.</summary>
    public readonly DateTime postDate = postDate;

    public readonly string title = title;
    public readonly string url = url;

    /// <summary>True until the program has seen this id before, or the user has left the list of news.</summary>
    public bool isNew = true;

    /// <summary>True until the user opens it.</summary>
    public bool isUnread = true;
}
