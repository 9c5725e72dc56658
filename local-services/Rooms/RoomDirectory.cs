namespace Kelvo.LocalServices;

/// <summary>Knows the rooms by name. A room lives in memory, from its first member's coming to its last one's going.</summary>
internal sealed class RoomDirectory
{
    private const int FullCode = 32765;
    private const int OtherKindCode = 2;

    private readonly Dictionary<string, Room> rooms = [];

    /// <summary>Guards the directory and all its rooms. Nothing waits under it: messages are only queued.</summary>
    public Lock Lock { get; } = new();

    public Room? Find(string name) => rooms.GetValueOrDefault(name);

    public void JoinOrCreate(Peer peer, string name, (string Region, string Version) kind, int capacity, string displayName)
    {
        if (Find(name) is { } existing && existing.Kind != kind)
        {
            peer.Send("Refused", OtherKindCode, "The room belongs to another version or region.");
            return;
        }

        // Who comes back after a broken line may be here before the old connection has timed out.
        if (Find(name)?.Find(peer.UserId) is { } earlier)
            Expel(earlier);

        var room = Find(name) ?? (rooms[name] = new Room(name, kind, capacity));
        if (room.IsFull)
            peer.Send("Refused", FullCode, "The room is full.");
        else
            room.Add(peer, displayName);
    }

    public void Expel(Member member)
    {
        Leave(member);
        member.Peer.Send("Removed");
    }

    public void Leave(Member member)
    {
        member.Room.Remove(member);
        if (member.Room.Members.Count == 0)
            rooms.Remove(member.Room.Name);
    }
}
