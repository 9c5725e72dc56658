/*
 * Ties a chat connection to the member that the same account already is in a room, so Subscribe
 * succeeds only after a join through RoomHub. Peer.Member and Member.Listener point at each other,
 * and this class changes them under the directory's lock. Room.Publish then reaches the
 * subscribers through Listener.
 */
namespace Kelvo.LocalServices;

/// <summary>Gives each room a channel of its name, which only its members can hear and speak in.</summary>
internal sealed class ChatHub(RoomDirectory rooms) : PeerHub
{
    private const string Version = "1.0";

    public void Connect(string? version)
    {
        if (Peer.AdmitChange(version == Version))
            Peer.Send("Connected", Peer.UserId);
    }

    public void Subscribe(string? channel)
    {
        if (!Peer.AdmitChange(channel is { Length: <= RoomLimits.NameLength }))
            return;

        lock (rooms.Lock)
        {
            var member = rooms.Find(channel!)?.Find(Peer.UserId);
            if (member is not null)
            {
                // Both old links go first, this connection's and the member's, so that neither
                // side keeps a stale partner.
                StopListening(Peer);
                StopListening(member.Listener);
                member.Listener = Peer;
                Peer.Member = member;
            }

            Peer.Send("Subscribed", channel, member is not null);
        }
    }

    public void Unsubscribe(string? channel)
    {
        lock (rooms.Lock)
        {
            if (!Peer.AdmitChange() || MemberOf(channel) is null)
                return;

            StopListening(Peer);
            Peer.Send("Unsubscribed", channel);
        }
    }

    public void Publish(string? channel, byte code, byte[]? payload)
    {
        lock (rooms.Lock)
        {
            // Chat over the rate is dropped without ending the connection. The allowance is the
            // room connection's, so a new chat connection brings no fresh one.
            if (payload is not null && MemberOf(channel) is { } member && member.Peer.Allowance.Chat.TryTake())
                member.Room.Publish(member, code, payload);
        }
    }

    protected override void OnGone()
    {
        lock (rooms.Lock)
            StopListening(Peer);
    }

    private static void StopListening(Peer? peer)
    {
        // Must come first, as the next line clears the way to the member.
        peer?.Member?.Listener = null;
        peer?.Member = null;
    }

    private Member? MemberOf(string? channel) => Peer.Member?.Room.Name == channel ? Peer.Member : null;
}
