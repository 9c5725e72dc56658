namespace Kelvo.Studio;

/// <summary>The names of the layers by which a stage's cameras and rays choose objects.</summary>
public static class StageLayers
{
    public const string Player = "Player";
    public const string PlacedPlayer = "PlacedPlayer";

    /// <summary>The capsules of a room's members, which a tap can hit.</summary>
    public const string PlayerRaycastTarget = "PlayerRaycastTarget";

    /// <summary>Copies that pose for tiles; no stage camera draws them.</summary>
    public const string UI = "UI";

    /// <summary>Trigger volumes, which must stop neither the camera nor the ray that places a model.</summary>
    public const string IgnoreRaycast = "Ignore Raycast";

    /// <summary>
    /// Walls that are seen from one side only, so that the camera behind a player may stand behind them where there is no room
    /// before them.
    /// </summary>
    public const string Shell = "Shell";
}

/// <summary>The tags by which the things on a stage recognise one another.</summary>
public static class StageTags
{
    /// <summary>The user's own player.</summary>
    public const string Player = "Player";

    /// <summary>The player of another member of the room.</summary>
    public const string MultiPlayer = "MultiPlayer";

    public const string Vrm = "VRM";
    public const string Npc = "NPC";
    public const string PhotoCamera = "PhotoCamera";
}
