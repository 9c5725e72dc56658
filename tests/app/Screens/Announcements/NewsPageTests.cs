/*
 * Tests the news page in the running app: read marks, the badge, clicks during an update and the
 * message after a failed fetch. The tests publish a list, act through App or Host and look at the
 * shown elements as well as at Main.Announcement.
 */
namespace Kelvo.Tests;

public sealed class NewsPageTests : ScreenTest
{
    [Fact]
    public void Opening_an_article_takes_its_dot_away_and_leaving_the_list_the_badge_also_after_a_restart()
    {
        App.SignIn();
        App.MakeCharacter();
        App.Click("Hint");
        Host.StepUntil(() => IsShown("News/Badge"));
        App.Click("News");
        var articles = Main.Announcement.Articles;

        App.ClickText(articles[0].Title);
        Host.StepUntil(() => App.Device.OpenedAddresses is [var address] && address.Contains(articles[0].Id));
        AssertOnlyTheFirstIsRead();
        // Opening one article clears its own dot; the badge goes when Back leaves the list.
        Assert.True(Main.Announcement.HasNewAnnouncement);
        App.Click("Back");
        Assert.False(IsShown("News/Badge"));

        App.Restart();
        // An empty list would show no badge either, so the check has to wait for the articles.
        Host.StepUntil(() => !Main.Announcement.Articles.IsEmpty);
        Assert.False(IsShown("News/Badge"));
        App.Click("News");
        AssertOnlyTheFirstIsRead();

        void AssertOnlyTheFirstIsRead()
        {
            Assert.Equal(articles.Length - 1, App.FindAll("Unread").Count);
            Assert.DoesNotContain(App.FindAll("Unread"), dot => dot.Owner.IsWithin(App.FindAll("Article")[0].Owner));
        }
    }

    [Fact]
    public void A_click_opens_its_article_though_the_same_list_is_fetched_again_under_the_pressed_pointer()
    {
        StartPastHint();
        ReceiveNews("First", "Second");
        App.Click("News");
        // The place is kept, because press and release must hit the same point while the list is
        // updated in between.
        var row = App.FindAll("Article")[1].WorldArea.Center;
        Host.MouseDown(row);
        ReceiveNews("First", "Second");
        Host.MouseUp(row);
        Assert.Single(App.Device.OpenedAddresses);

        // A list that differs does replace the rows, so the update above was not simply ignored.
        ReceiveNews("New", "First", "Second");
        Assert.Equal(3, App.FindAll("Article").Count);
    }

    [Fact]
    public void A_failed_fetch_is_told_in_place_of_the_list_until_one_succeeds()
    {
        StartPastHint("ja");
        ReceiveNews("First");
        App.Click("News");
        Assert.Contains("2020年3月3日", App.Texts);

        App.Services.Faults.Answer(NewsPath, 500);
        Main.Announcement.UpdateArticles();
        Host.StepUntil(() => App.Texts.Contains("お知らせの取得に失敗しました。"));
        Assert.False(IsShown("Article"));
        Assert.Single(App.TakeErrors());

        // One good answer must bring the rows back and remove the message.
        ReceiveNews("First");
        Assert.Equal((false, true), (IsShown("Error"), IsShown("Article")));
    }
}
