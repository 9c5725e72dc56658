using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Studio.World.Network;

/// <summary>The room that an invitation leads to, and whether this program can join it.</summary>
/// <param name="appAssetId">This program's own version of the worlds' content.</param>
public sealed class ConnectionTargetRoom(
    string regionCode, string roomId, string roomVersion, string? assetId, string? appAssetId)
{
    /// <summary>
    /// The version of what the players of a room say to each other, in digits. Raise it when the networked player's streamed
    /// components, their order or its remote calls change.
    /// </summary>
    public const string AppRoomVersion = "1";

    public string RegionCode { get; } = regionCode;
    public string RoomId { get; } = roomId;
    public string RoomVersion { get; } = roomVersion;
    public string? AssetId { get; } = assetId;

    public bool IsCompatibleVersionRoom => RoomVersion == AppRoomVersion;

    public bool IsCompatibleAssetRoom => AssetId == appAssetId;

    [return: NotNullIfNotNull(nameof(shareUri))]
    public static ConnectionTargetRoom? BuildFromUriString(ShareUri? shareUri, string? appAssetId) => shareUri is null
        ? null
        : new(shareUri.RegionCode, shareUri.RoomId, shareUri.RoomVersion, shareUri.MultiplayAssetBundleVersionId, appAssetId);
}
