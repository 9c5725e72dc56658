namespace Kelvo.Engine.Network;

/// <summary>Hears what happens to a <see cref="RoomClient"/>, on the main thread before the frame's physics steps.</summary>
public interface IRoomListener
{
    /// <summary>A room can be joined now. This comes again after the client was put out of one.</summary>
    void OnReadyToJoin();

    /// <summary>Also comes, before <see cref="OnDisconnected"/>, when the connection fails on the way into a room.</summary>
    void OnJoinFailed(int code, string message);

    void OnJoined();

    void OnPlayerEntered(RoomPlayer player);

    void OnPlayerLeft(RoomPlayer player);

    /// <summary>The client was kicked or lost its connection. The networked objects go right after this call.</summary>
    void OnLeftRoom();

    void OnDisconnected(DisconnectCause cause);
}

public enum DisconnectCause
{
    ByThisClient,
    ConnectionLost,
}

/// <summary>The codes of <see cref="IRoomListener.OnJoinFailed"/>.</summary>
public static class JoinFailure
{
    public const int NoConnection = 1;
    public const int OtherVersionOrRegion = 2;
    public const int RoomFull = 32765;
}
