/*
 * Hands popup data to the stage's popup through a spot made for the purpose, and checks which
 * entry is chosen for the user's language and which rows and buttons the card shows. Enter calls
 * the spot event directly and steps a frame, so nobody has to walk up to a poster.
 */
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Popup.View;
using Kelvo.Studio.World;
using Kelvo.Studio.World.PopUp;

namespace Kelvo.Tests;

public sealed class PopupTests : ProgramTest
{
    [Theory]
    [InlineData("ja", "en ja ja", "1")]
    [InlineData("ja", "en", "0")]
    [InlineData("en", "ja ja", "0")]
    [InlineData("en", "", null)]
    public void A_card_is_in_the_users_language_or_else_in_one_that_it_has(string language, string written, string? expected)
    {
        App = new RunningProgram(language);
        var popup = Main.Studio.Stage.Popup;
        // A card with a link is shown first, so that a title or button left over from it would be
        // noticed.
        Enter(new PopupData { Title = "The spot before", Links = [new()] });

        // Each title is the entry's index and so tells which was chosen: for "ja", "en ja ja"
        // gives 1, the first match, while "en" alone falls back to 0.
        Enter([.. written.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select((code, index) => new PopupData { WrittenIn = Enum.Parse<Language>(code), Title = $"{index}" })]);

        Assert.Equal((expected is not null, expected), (popup.ShouldShow, popup.PopupData?.Title));
        Assert.Empty(popup.Buttons);
    }

    [Fact]
    public void A_card_has_only_the_rows_that_have_content_and_each_button_opens_its_own_link()
    {
        var card = new PopupTransform { BindingContext = Main };
        card.Place(App.Entry.Owner);
        Link[] links = [.. "abc".Select(name => new Link { Name = $"{name}", Url = $"https://example.org/{name}" })];

        Enter(new PopupData { Title = "Title", Description = "Words" });
        Assert.Equal(["Title", "Description"], Rows());

        Enter(new PopupData { Logo = new() { Sprite = Sprite.Arc }, Title = "", Links = links });
        Assert.Equal(["Logo", "Buttons"], Rows());
        Assert.Equal(21, App.Find("Content/Logo").Size.Y, 0.5f);

        // The panel is switched off first so that it cannot move the card from the position set
        // next, where the click must find the button.
        card.Body!.Owner.GetComponent<PopupPanel>()!.Enabled = false;
        card.Body.AnchoredPosition = Vector2.Zero;
        App.ClickText("b");
        Assert.Equal(["https://example.org/b"], App.Device.OpenedAddresses);

        // Rows without content stay in the tree but are inactive, so only active children count,
        // in their order on the card.
        IEnumerable<string> Rows() =>
            card.Body!.Owner.FindDescendant("Content")!.Children.Where(row => row.IsActive).Select(row => row.Name);
    }

    private void Enter(params PopupData[] entries)
    {
        var spot = new SceneObject("Poster").AddComponent(new PopupSpot { PopupsData = new PopupsData { Entries = entries } });
        Main.Studio.Stage.Popup.OnEnterPopupSpotEvent(spot);
        Host.Step();
    }
}
