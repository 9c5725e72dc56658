using System.Text;
using Kelvo.Engine.Files;
using Kelvo.Main.Announcements;

namespace Kelvo.Tests;

/// <summary>Uses the screens of the whole program by clicks.</summary>
public abstract class ScreenTest : ProgramTest
{
    protected const string NewsPath = "/api/mobile/news";

    /// <summary>Starts on Home, and clicks away the hint that covers it.</summary>
    protected void StartPastHint(string language = "en")
    {
        StartAtHome(language);
        App.Click("Hint");
    }

    protected bool IsShown(string path) => App.TryFind(path) is not null;

    protected void Resize(int width, int height)
    {
        Host.Resize(width, height);
        App.Settle();
    }

    /// <summary>Has the program fetch news of these titles, the first of which is from 3 March 2020.</summary>
    protected void ReceiveNews(params string[] titles)
    {
        // One that is still under way from the start or a login would stand in for this one.
        Host.StepUntil(() => !App.Model.announcement.IsFetching);
        var entries = titles.Select((title, index) => new SerializableArticle
        {
            post_date = new DateTimeOffset(new DateTime(2020, 3, 3, 12, 0, 0).AddDays(-index)).ToString("O"),
            title = { en_US = title, ja_JP = title },
            url = { en_US = $"https://k.test/news/en/articles/{index}", ja_JP = $"http://k.test/news/ja/articles/{index}" },
        });
        var json = Json.Write(new SerializableArticleIndex { entries = [.. entries] });
        App.Services.Faults.Answer(NewsPath, 200, Encoding.UTF8.GetBytes(json));
        Main.Announcement.UpdateArticles();
        Host.StepUntil(() => !App.Model.announcement.IsFetching);
        Assert.Equal(titles, Main.Announcement.Articles.Select(article => article.Title));
        App.Settle();
    }

    /// <summary>Saves the selected character's clothes once more, as a further model.</summary>
    protected void MakeModel(string name)
    {
        Main.AddModelToCurrentCharacter();
        App.Settle();
        Main.SelectedCharacter!.SaveModelAsNewModel(name);
        App.Settle();
    }
}
