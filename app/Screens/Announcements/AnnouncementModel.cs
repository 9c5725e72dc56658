using Kelvo.Engine.Files;

namespace Kelvo.Main.Announcements;

/// <summary>Fetches the news, and remembers which articles the user has seen and opened.</summary>
/// <param name="siteUrl">Asked at each fetch, since the services may come back on another port.</param>
public sealed partial class AnnouncementModel(StateStore persistency, Func<string> siteUrl)
{
    private const string IndexPath = "/api/mobile/news?locale=";

    public ArticleModel[] articles = [];

    /// <summary>Bounds the wait for an answer, during which no other fetch can begin.</summary>
    public TimeSpan timeout = TimeSpan.FromSeconds(30);

    /// <summary>Whether a fetch runs, during which no other begins.</summary>
    public bool IsFetching { get; private set; }

    /// <summary>While a fetch runs, a further call does nothing and calls neither callback. A failure empties the list.</summary>
    public void UpdateArticles(string languageCode, Action onSucceeded, Action<Exception> onFailed)
    {
        if (IsFetching)
            return;

        IsFetching = true;
        FetchArticleIndex(languageCode, index =>
        {
            var fetched = GenerateArticles(languageCode, index);
            Callback.Run(() => RestoreArticleStates(fetched, persistency.AllState.Announcement.Articles));
            Finish(KeepShown(fetched));
            onSucceeded();
        }, error =>
        {
            Finish([]);
            onFailed(error);
        });
    }

    /// <summary>What <paramref name="onResult"/> throws reaches <paramref name="onFailed"/>.</summary>
    public void FetchArticleIndex(string languageCode, Action<SerializableArticleIndex> onResult, Action<Exception> onFailed)
    {
        Try(() =>
        {
            var address = new Uri(siteUrl().TrimEnd('/') + IndexPath + Uri.EscapeDataString(languageCode));
            new WebGet(address) { Timeout = timeout }.Send(result => Try(() => onResult(ReadIndex(result))));
        });

        void Try(Action step) => Callback.Report(step, () => { }, onFailed);
    }

    public void ClearNewArticleFlags() => Array.ForEach(articles, article => article.isNew = false);

    /// <summary>The states to save: those stored, also of articles that have left the list, then those not seen before.</summary>
    public Stored.Article[] GetArticleStates() =>
        MergeAllState(persistency.AllState.Announcement.Articles, StoreArticleStates(articles));

    private static SerializableArticleIndex ReadIndex(WebResult result)
    {
        if (result.Outcome != WebOutcome.Success)
            throw new IOException($"{result.Status} {result.Error}, URL={result.Uri}");

        if (result.Body.Length == 0)
            throw new InvalidDataException($"The download text is missing, URL={result.Uri}");

        try
        {
            return Json.Read<SerializableArticleIndex>(result.Text);
        }
        catch (System.Text.Json.JsonException error)
        {
            throw new InvalidDataException("JSONのデシリアライズに失敗しました", error);
        }
    }

    private static void RestoreArticleStates(ArticleModel[] articleList, Stored.Article[] states)
    {
        var known = states.ToDictionary(state => state.Id);
        foreach (var article in articleList.Where(article => known.ContainsKey(article.id)))
        {
            article.isNew = false;
            article.isUnread = known[article.id].IsUnread;
        }
    }

    private static Stored.Article[] StoreArticleStates(ArticleModel[] articleList) =>
        [.. articleList.Select(article => new Stored.Article(article.id, article.isUnread))];

    private static Stored.Article[] MergeAllState(Stored.Article[] older, Stored.Article[] newer)
    {
        var merged = new OrderedDictionary<string, Stored.Article>();
        foreach (var state in older.Concat(newer))
            merged[state.Id] = new Stored.Article(state);

        return [.. merged.Values];
    }

    /// <summary>A list that has not changed keeps its articles, and so its rows: the user may be pressing one.</summary>
    private ArticleModel[] KeepShown(ArticleModel[] fetched)
    {
        if (!articles.Select(Content).SequenceEqual(fetched.Select(Content)))
            return fetched;

        foreach (var (shown, known) in articles.Zip(fetched))
            shown.isNew &= known.isNew;

        return articles;

        static (string, DateTime, string, string) Content(ArticleModel article) =>
            (article.id, article.postDate, article.title, article.url);
    }

    private void Finish(ArticleModel[] fetched)
    {
        articles = fetched;
        IsFetching = false;
    }
}
