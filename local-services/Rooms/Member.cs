namespace Kelvo.LocalServices;

/// <summary>Somebody in a room, with all that a late joiner must be told of them.</summary>
/// <param name="number">Is never given twice in one room.</param>
internal sealed class Member(Room room, Peer peer, int number, string name)
{
    public Room Room => room;

    public Peer Peer => peer;

    public int Number => number;

    public string Name => name;

    /// <summary>What each of the member's objects was made from, by the id that the member gave it.</summary>
    public Dictionary<int, byte[]> Objects { get; } = [];

    /// <summary>The member's connection to the chat hub, while it is subscribed to the room's channel.</summary>
    public Peer? Listener { get; set; }
}
