namespace Kelvo.Engine.Network;

/// <summary>A member of the room, as this client knows them.</summary>
public sealed class RoomPlayer
{
    private readonly RoomClient room;
    private bool wasReported;

    internal RoomPlayer(RoomClient room, int number, string userId, string nickName)
    {
        this.room = room;
        Number = number;
        UserId = userId;
        NickName = nickName;
    }

    /// <summary>Counts all who have ever entered the room, from 1 on.</summary>
    public int Number { get; }

    /// <summary>The member's account, as the service has it from their token.</summary>
    public string UserId { get; }

    /// <summary>What the member calls themselves; anybody may choose any.</summary>
    public string NickName { get; }

    public bool IsLocal => room.LocalPlayer == this;

    /// <summary>The host is whoever has been in the room the longest.</summary>
    public bool IsHost => room.Players is [var first, ..] && first == this;

    /// <summary>Logs the first bad message of another member only, so that they cannot fill the log.</summary>
    internal void ReportFault(Exception fault)
    {
        if (IsLocal)
            Log.Exception(fault);
        else if (!wasReported)
            Log.Warning($"A message of the room's member {UserId} was dropped: {fault.Message}");

        wasReported = true;
    }
}
