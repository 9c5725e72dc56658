namespace Kelvo.Studio.World.PopUp;

/// <summary>Keeps the card of information at its spot.</summary>
public sealed class PopupPanel : SpotFollower
{
    public PopupSpot? popupSpot;

    protected override Spot? Followed => popupSpot;
}
