using Kelvo.Engine.Network;
using KelvoSDK;
using KelvoSDK.OAuth;

namespace Kelvo.Studio.World.Network;

/// <summary>Joins the engine's room client to this program's services and sign-in.</summary>
public static class WorldRooms
{
    public static RoomSettings Settings { get; } = new(
        () => new Uri(EnvironmentConfig.HttpHostUrl),
        ConnectionTargetRoom.AppRoomVersion,
        Authentication.Instance.RequestAccessToken);
}
