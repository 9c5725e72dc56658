/*
 * Turns each popup of a world into a spot with a card below it, and gives that spot one entry of
 * texts for each Language.
 */
using Kelvo.Engine.UI;
using Kelvo.Studio.World;
using Kelvo.Studio.World.PopUp;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Makes the cards that show while one stands before a poster.</summary>
internal static class Popups
{
    public static void AddTo(WorldScene world)
    {
        foreach (var popup in world.Places.Popups)
        {
            // Made once here and not in CardOf, so that the entries of all languages share one
            // logo.
            var logo = new Logo { Sprite = new Sprite(world.Picture(popup.Logo)) { Name = popup.Id } };
            var spot = world.AddSpot(popup.Id, popup.Position, yaw: default, popup.Radius);
            spot.AddComponent(new PopupSpot
            {
                DisplayTarget = WorldScene.Add("Card", spot, popup.Card).Transform,
                PopupsData = new PopupsData
                {
                    Name = popup.Id,
                    Entries = [.. Enum.GetValues<Language>().Select(language => CardOf(popup, logo, language))],
                },
            });
        }
    }

    /// <summary>
    /// Texts are looked up by the enum member's name, so a new Language needs an entry of that name
    /// in the title, the text and each link.
    /// </summary>
    private static PopupData CardOf(Places.Popup popup, Logo logo, Language language) => new()
    {
        WrittenIn = language,
        Logo = logo,
        Title = popup.Title[$"{language}"],
        Description = popup.Text[$"{language}"],
        Links = Array.ConvertAll(
            popup.Links, link => new Link { Name = link.Name[$"{language}"], Url = $"{link.Url}?locale={language}" }),
    };
}
