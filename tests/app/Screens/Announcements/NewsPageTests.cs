namespace Kelvo.Tests;

public sealed class NewsPageTests : ScreenTest
{
    [Fact]
    public void Opening_an_article_takes_its_dot_away_and_leaving_the_list_the_badge_also_after_a_restart()
    {
        StartPastHint();
        ReceiveNews("First", "Second");
        Assert.True(IsShown("News/Badge"));
        App.Click("News");
        Assert.Contains("Tuesday, March 3, 2020", App.Texts);

        App.ClickText("Second");
        Host.StepUntil(() => App.Device.OpenedAddresses is ["https://k.test/news/en/articles/1"]);
        AssertOnlyTheFirstIsUnread();
        Assert.True(Main.Announcement.HasNewAnnouncement);
        App.Click("Back");
        Assert.False(IsShown("News/Badge"));

        App.Restart();
        ReceiveNews("First", "Second");
        Assert.False(IsShown("News/Badge"));
        App.Click("News");
        AssertOnlyTheFirstIsUnread();

        void AssertOnlyTheFirstIsUnread() =>
            Assert.True(Assert.Single(FindAll("Unread")).Owner.IsWithin(FindAll("Article")[0].Owner));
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

        ReceiveNews("First");
        Assert.Equal((false, true), (IsShown("Error"), IsShown("Article")));
    }
}
