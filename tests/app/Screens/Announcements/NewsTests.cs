/*
 * Tests AnnouncementModel against a local web service whose answers the tests set through
 * services.Faults. Publish sets the list that the service returns, and Fetch also runs an update
 * and waits for its end. The read marks are kept in the store, so the restart test needs a new
 * model on the new Store.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Kelvo.Engine.Files;
using Kelvo.LocalServices;
using Kelvo.Main.Announcements;

namespace Kelvo.Tests;

public sealed class NewsTests : StoreTest
{
    private const string IndexPath = "/api/mobile/news";
    private const string Past = "2020-01-02T09:00:00+09:00";

    private readonly ServiceHost services = ServiceHost.Start(Folders.Temporary);
    private AnnouncementModel news;

    /// <summary>
    /// The model needs Store, which the base constructor creates, so it can't be made in a field
    /// initializer.
    /// </summary>
    public NewsTests() => news = NewModel();

    public override void Dispose()
    {
        services.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// English falls back to Japanese, as for b with its blank title, but Japanese does not fall
    /// back to English, so d is missing there. The second a, the future date, the dates without a
    /// zone or meaning, and the entries without an id or a title are dropped.
    /// </summary>
    [Theory]
    [InlineData("en", "a:en, b:ja, c/:en, d:en")]
    [InlineData("ja", "a:ja, b:ja, c/:ja")]
    public void The_list_holds_each_valid_published_entry_once_in_the_best_language(string language, string expected)
    {
        SerializableArticle[] entries =
        [
            Entry("a"), Entry("b", english: " "), Entry("c/more"), Entry("a", english: "again"), Entry(""),
            Entry("future", DateTime.UtcNow.AddHours(1).ToString("O")), Entry("zoneless", "2020-01-02T09:00:00"),
            Entry("undated", "soon"), Entry("d"), Entry("untitled", english: ""),
        ];
        entries[^2].title.ja_JP = "";
        entries[^2].url.ja_JP = "";
        entries[^1].title.ja_JP = "";

        var articles = AnnouncementModel.GenerateArticles(language, new SerializableArticleIndex { entries = entries });

        Assert.Equal(expected, string.Join(", ", articles.Select(article => $"{article.id}:{article.title}")));
        // The title here is the language code, so this shows that title and address come from the
        // same language, also after the fallback for b.
        Assert.All(articles, article => Assert.Contains($"/{article.title}/", article.url));
        // 09:00 at +09:00 is midnight in UTC on the same day.
        Assert.Equal(new DateTime(2020, 1, 2), articles[0].postDate);
        // The count is the same for both languages, though Japanese also drops d: a missing
        // translation is not an error.
        Assert.Equal(4, Host.Errors.Count);
    }

    [Fact]
    public void After_a_restart_known_articles_are_not_new_and_opened_ones_stay_read()
    {
        Fetch("gone", "opened", "seen");
        news.articles[1].isUnread = false;
        Store.SaveState(Stored.All.Create([], new Stored.Announcement(news.GetArticleStates())));
        Restart();
        news = NewModel();

        Fetch("fresh", "seen", "opened");

        // Fresh is new and unread, seen is known but unread, and opened is known and read.
        Assert.Equal([(true, true), (false, true), (false, false)], news.articles.Select(one => (one.isNew, one.isUnread)));
        // States of articles that the service no longer lists are kept in their old place, and new
        // ones are added at the end.
        Assert.Equal(["gone", "opened", "seen", "fresh"], news.GetArticleStates().Select(state => state.Id));
    }

    /// <summary>
    /// The last row has a valid date but an address that is no URI. It fails the whole fetch, while
    /// an entry with a bad date is merely left out.
    /// </summary>
    [Theory]
    [InlineData(500, "", "500 ")]
    [InlineData(200, "", "text is missing")]
    [InlineData(200, "<html>", "JSONのデシリアライズに失敗しました")]
    [InlineData(200, """{"entries":[{"post_date":"2020-01-01T00:00Z","title":{"en_US":"t"},"url":{"en_US":"no"}}]}""", "URI")]
    public void A_failed_fetch_empties_the_list_and_the_next_one_works(int status, string body, string message)
    {
        // Fills the list first, so that finding it empty later is the effect of the failure.
        Fetch("a");
        services.Faults.Answer(IndexPath, status, Encoding.UTF8.GetBytes(body));
        Exception? failure = null;

        news.UpdateArticles("en", () => { }, error => failure = error);
        Host.StepUntil(() => failure is not null);

        Assert.Contains(message, failure!.Message);
        Assert.Empty(news.articles);
        Fetch("a");
        Assert.Single(news.articles);
    }

    [Fact]
    public void An_answer_that_never_comes_holds_up_the_next_fetch_for_a_while_only()
    {
        // Connections are accepted by the system but never answered, so the timeout alone can end
        // the request. Port 0 lets the system choose a free one.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var site = $"http://{silent.LocalEndpoint}";
        news = new AnnouncementModel(Store, () => site) { timeout = TimeSpan.FromSeconds(0.2) };
        Assert.Throws<IOException>(() => Host.Await((done, fail) => news.UpdateArticles("en", done, fail)));

        // The model asks for its address through the lambda, so the same model now reaches the
        // working service.
        site = $"{services.Address}";
        news.timeout = TimeSpan.FromSeconds(30);
        Fetch("a");
        Assert.Single(news.articles);
    }

    [Fact]
    public void Two_updates_in_a_row_send_one_request()
    {
        // The handler may run on a thread of the service, hence the concurrent queue.
        var queries = new ConcurrentQueue<string?>();
        services.Faults.Requested += request => queries.Enqueue(request.QueryString.Value);
        Publish(["a"]);

        Host.Await((done, fail) =>
        {
            news.UpdateArticles("ja", done, fail);
            // The second call is made while the first is under way. It must neither send a request
            // nor call its own callback.
            news.UpdateArticles("ja", () => Assert.Fail(), fail);
        });

        Assert.Equal(["?locale=ja"], queries);
    }

    /// <summary>
    /// The defaults make a valid entry, so each test states just what is unusual. The id is read
    /// back from the last part of the address.
    /// </summary>
    private static SerializableArticle Entry(string id, string date = Past, string english = "en") => new()
    {
        post_date = date,
        title = { en_US = english, ja_JP = "ja" },
        url = { en_US = $"https://kelvo.test/en/mobile/news/{id}", ja_JP = $"https://kelvo.test/ja/mobile/news/{id}" },
    };

    private AnnouncementModel NewModel() => new(Store, () => $"{services.Address}");

    private void Publish(string[] ids) => services.Faults.Answer(IndexPath, 200, Encoding.UTF8.GetBytes(
        Json.Write(new SerializableArticleIndex { entries = [.. ids.Select(id => Entry(id))] })));

    private void Fetch(params string[] ids)
    {
        Publish(ids);
        Host.Await((done, fail) => news.UpdateArticles("en", done, fail));
    }
}
