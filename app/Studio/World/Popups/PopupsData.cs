using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.PopUp;

/// <summary>What the card of a <see cref="PopupSpot"/> says, in each language that it has been written in.</summary>
public sealed class PopupsData : DataAsset
{
    [Setting]
    public PopupData[] Entries { get; init; } = [];

    public PopupData? GetPopupData(string language) => Array.Find(Entries, entry => entry.Language == language);
}

/// <summary>The languages of cards, named by their codes.</summary>
public enum Language
{
    ja,
    en,
}

/// <summary>A card's content in one language; a row without content is left out.</summary>
public sealed class PopupData
{
    [Setting]
    public Language WrittenIn { get; init; }

    [Setting]
    public Logo Logo { get; init; } = new();

    [Setting]
    public string? Title { get; init; }

    [Setting]
    public string? Description { get; init; }

    [Setting]
    public Link[]? Links { get; init; }

    public string Language => WrittenIn.ToString();

    public bool ShowLogo => Logo.Sprite is not null;

    public bool ShowTitle => !string.IsNullOrEmpty(Title);

    public bool ShowDescription => !string.IsNullOrEmpty(Description);

    public bool ShowLink => Links is [_, ..];
}

/// <summary>The picture at the head of a card.</summary>
public sealed class Logo
{
    [Setting]
    public Sprite? Sprite { get => field.OrNull(); init; }

    [Setting]
    public float PreferredHeight { get; init; } = 21;
}

/// <summary>A button of a card, and the page that it opens.</summary>
public sealed class Link
{
    [Setting]
    public string Name { get; init; } = "";

    [Setting]
    public string Url { get; init; } = "";
}
