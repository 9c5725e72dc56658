namespace Kelvo.Main.Announcements;

/// <summary>The list of news as the site publishes it.</summary>
public sealed class SerializableArticleIndex
{
    public SerializableArticle[] entries = [];
}

/// <summary>One entry of the list, in all languages.</summary>
public sealed class SerializableArticle
{
    /// <summary>A date and time with its time zone.</summary>
    public string post_date = "";

    public SerializableLangageRecord title = new();
    public SerializableLangageRecord url = new();
}

/// <summary>A text in each language; either may be blank.</summary>
public sealed class SerializableLangageRecord
{
    public string ja_JP = "";
    public string en_US = "";
}
