using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Scenes;
using Kelvo.Util;

namespace Kelvo.Studio.World;

/// <summary>A place beside an item on display, where the stage shows a card with a link to it.</summary>
public sealed class FactorySpot : Spot
{
    [Setting]
    public FactoryUserData UserData { get; set; } = new();

    /// <summary>The point at which the card is shown.</summary>
    [Setting, Required]
    public SceneTransform? DisplayTarget { get => field.OrNull(); set; }

    /// <summary>Whether the local player stands in the spot.</summary>
    public bool IsValid { get; private set; }

    protected override Vector3 DisplayPosition => (DisplayTarget ?? Transform).Position;

    public void OpenItemUrl() => WebBrowser.OpenLink(UserData.Url);

    protected override void OnPlayerEnter(SceneObject player)
    {
        IsValid = true;
        SceneController?.OnEnterFactory(this);
    }

    protected override void OnPlayerExit(SceneObject player)
    {
        IsValid = false;
        SceneController?.OnExitFactory(this);
    }
}

/// <summary>What the card of a <see cref="FactorySpot"/> shows, and where it leads.</summary>
public sealed class FactoryUserData
{
    [Setting]
    public string Url { get; init; } = "";

    [Setting]
    public string Name { get; init; } = "";

    [Setting]
    public Sprite? Icon { get => field.OrNull(); init; }
}
