/*
 * Wraps one ArticleModel for its row. It keeps no copy of the state, so the getters show what the
 * model holds at that moment.
 */
using Kelvo.Util;

namespace Kelvo.Main.Announcements;

/// <summary>One row of the list of news.</summary>
public sealed class ArticleViewModel(MainViewModel main, ArticleModel article) : ViewModel(main.Resources)
{
    public MainViewModel Main { get; } = main;

    internal ArticleModel Article => article;

    public string Id => article.id;

    public string Title => article.title;

    /// <summary>In local time.</summary>
    public DateTime PostDate => article.postDate.ToLocalTime();

    public bool IsNew => article.isNew;

    public bool IsUnread => article.isUnread;

    public void OpenArticle()
    {
        if (string.IsNullOrEmpty(article.url))
        {
            Log.Error("URLがnullまたは空文字です");
            return;
        }

        // The flag is written into the shared model before the save, so that the saved states
        // count the article as opened.
        Set(ref article.isUnread, false, nameof(IsUnread));
        Main.SaveState(true);
        WebBrowser.OpenWithLoginSession(article.url);
        AnalyticsUtil.LogOpenAnnouncementArticleEvent(Id);
    }
}
