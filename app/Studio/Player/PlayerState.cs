namespace Kelvo.Studio.Player;

/// <summary>What a world's interaction spots have the player doing.</summary>
public enum PlayerState
{
    Normal,
    PhotoSpot,
    Chair,
}
