namespace Kelvo.Engine.Network;

/// <summary>Hears what happens to a <see cref="ChatClient"/>, inside its <see cref="ChatClient.Service"/>.</summary>
public interface IChatListener
{
    void OnConnected();

    /// <summary>Comes once for each connection or attempt, however it ended.</summary>
    void OnDisconnected(string reason);

    void OnSubscribed(string channel, bool isGranted);

    void OnUnsubscribed(string channel);

    /// <param name="senderId">The service's word for who sent it. The code and the bytes are the sender's.</param>
    void OnMessage(string channel, string senderId, byte code, byte[] payload);
}

/// <summary>
/// A connection to the chat service, where each room has a channel of its name for its members. There is no history, and a
/// client listens to one channel at a time.
/// </summary>
public sealed class ChatClient(IChatListener listener)
{
    private HubLink? link;
    private string? heldChannel;
    private bool owesReport;

    /// <summary>The same as in the room, since both come from the token. Null until the first connection.</summary>
    public string? UserId { get; private set; }

    public bool Holds(string channel) => heldChannel == channel;

    /// <summary>Does nothing while there is a connection, or one on its way.</summary>
    public void Connect(RoomSettings settings, string version)
    {
        if (link is not null)
            return;

        owesReport = false;
        link = new HubLink(() => link?.Send("Connect", version), OnLost);
        link.On<string>("Connected", OnConnected);
        link.On<string, bool>("Subscribed", OnSubscribed);
        link.On<string>("Unsubscribed", OnUnsubscribed);
        link.On<string, string, byte, byte[]>("Published", listener.OnMessage);
        link.Open(settings, "/api/chat");
    }

    /// <summary>Hands what has arrived to the listener; to be called in every frame.</summary>
    public void Service()
    {
        link?.Dispatch();
        if (!owesReport)
            return;

        owesReport = false;
        listener.OnDisconnected("This client disconnected.");
    }

    public void Subscribe(string channel) => link?.Send("Subscribe", channel);

    public void Unsubscribe(string channel) => link?.Send("Unsubscribe", channel);

    /// <summary>Reaches all who are subscribed, the sender too; false, and nothing is sent, unless the channel is held.</summary>
    /// <param name="payload">The service ends the connection for a message of more than 4 kB.</param>
    public bool Publish(string channel, byte code, byte[] payload)
    {
        if (!Holds(channel))
            return false;

        link!.Send("Publish", channel, code, payload);
        return true;
    }

    /// <summary>The listener hears of it in the next step, unless there was no connection.</summary>
    public void Disconnect()
    {
        owesReport |= link is not null;
        CloseLink();
    }

    private void OnConnected(string userId)
    {
        UserId = userId;
        listener.OnConnected();
    }

    private void OnSubscribed(string channel, bool isGranted)
    {
        if (isGranted)
            heldChannel = channel;

        listener.OnSubscribed(channel, isGranted);
    }

    private void OnUnsubscribed(string channel)
    {
        heldChannel = null;
        listener.OnUnsubscribed(channel);
    }

    private void OnLost(string reason)
    {
        CloseLink();
        listener.OnDisconnected(reason);
    }

    private void CloseLink()
    {
        link?.Close();
        link = null;
        heldChannel = null;
    }
}
