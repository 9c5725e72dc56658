/*
 * Keeps one row view model for each article and tells the bound views when the rows, the badge or
 * the error change. UpdateArticles starts the fetch in the model, whose success callback reads the
 * result from announcement.articles.
 */
using System.Collections.Immutable;

namespace Kelvo.Main.Announcements;

/// <summary>The list of news, and the badge on Home that tells of new articles.</summary>
public sealed class AnnouncementViewModel(MainViewModel main, AnnouncementModel announcement) : ViewModel(main.Resources)
{
    public ImmutableArray<ArticleViewModel> Articles
    {
        get;
        private set
        {
            Set(ref field, value);
            OnPropertyChanged(nameof(HasNewAnnouncement));
        }
    } = [];

    public bool HasNewAnnouncement => Articles.Any(article => article.IsNew);

    /// <summary>Whether the last fetch failed.</summary>
    public bool HasError { get; private set => Set(ref field, value); }

    public void UpdateArticles() => announcement.UpdateArticles(Messages.Translation.KelvoUrlLanguageCode, () =>
    {
        // The model keeps its ArticleModel objects when the content has not changed, and they
        // compare by reference. The rows then stay too, and only the badge is announced, as its
        // flags may have changed.
        HasError = false;
        if (announcement.articles.SequenceEqual(Articles.Select(row => row.Article)))
            OnPropertyChanged(nameof(HasNewAnnouncement));
        else
            Articles = [.. announcement.articles.Select(article => new ArticleViewModel(main, article))];
    }, error =>
    {
        Articles = [];
        HasError = true;
        Log.Exception(error);
    });

    public void ClearNewArticleFlags()
    {
        announcement.ClearNewArticleFlags();
        OnPropertyChanged(nameof(HasNewAnnouncement));
    }
}
