/*
 * Keeps a room's chat connected, queues outgoing messages and hands on incoming ones. The owner
 * calls Connect and then Update regularly, which services the chat client and starts any reconnect
 * that is due. A lost connection passes through OnDisconnected to ReconnectOrReport, which
 * connects again while the player is in the room and otherwise raises OnChatServerDisconnected.
 * OnConnected joins no channel itself; that is left to the caller of JoinChannel.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Network;

namespace Kelvo.Studio.World.Network;

/// <summary>
/// The chat of a world's room. For as long as the player is in the room, it mends a lost connection without a word. All its
/// events are raised inside <see cref="Update"/>.
/// </summary>
public sealed class KelvoMobileChatClient : IChatListener
{
    public const string ChatApiVersion = "1.0";

    /// <summary>In UTF-16 units; more is cut off.</summary>
    public const int LongestMessage = TextRecordFormat.LongestText;

    private const double SecondsBetweenAttempts = 1;

    private readonly RoomClient room;
    private readonly ChatClient chatClient;
    private readonly Queue<string?> unsent = [];
    /// <summary>
    /// Set as soon as a channel is asked for, before the subscription is granted.
    /// </summary>
    private string? channelName;
    /// <summary>
    /// True from the start of a reconnect until a channel is subscribed again; meanwhile further
    /// failures are spaced out and the join is not announced anew.
    /// </summary>
    private bool isReconnecting;
    private double? nextAttempt;

    public KelvoMobileChatClient(RoomClient room)
    {
        this.room = room;
        chatClient = new ChatClient(this);
    }

    public event Action<KelvoMobileChatClient>? OnChatServerConnected;

    public event Action? OnChatServerDisconnected;

    public event Action<string>? OnChannelJoined;

    public event Action<string, ChatMessageData>? OnChatMessagesReceived;

    public event Action<string, UserJoinData>? OnUserJoinReceived;

    public string? CurrentChatUserId => chatClient.UserId;

    public void Connect()
    {
        nextAttempt = null;
        chatClient.Connect(room.Settings, ChatApiVersion);
    }

    /// <summary>
    /// Leave the room first: a disconnection reported while InRoom still holds makes
    /// ReconnectOrReport connect again.
    /// </summary>
    public void Disconnect()
    {
        isReconnecting = false;
        nextAttempt = null;
        if (channelName is not null)
            chatClient.Unsubscribe(channelName);

        chatClient.Disconnect();
    }

    public void JoinChannel(string channel)
    {
        if (chatClient.Holds(channel))
            return;

        channelName = channel;
        chatClient.Subscribe(channel);
    }

    public void Update()
    {
        chatClient.Service();
        // With no attempt planned, nextAttempt is null and the comparison is false.
        if (Time.RealNow >= nextAttempt)
            ReconnectOrReport();
    }

    /// <summary>The sender gets the message back like everybody else. Without a channel it waits until one is joined.</summary>
    public void SendMessage(string? message)
    {
        // Receivers reject a record with a text above 500 units, so a text of 501 is cut before it
        // is queued.
        unsent.Enqueue(message?.CutTo(LongestMessage));
        SendWaiting();
    }

    void IChatListener.OnConnected()
    {
        D.L("OnConnected", "OnConnected");
        OnChatServerConnected?.Invoke(this);
    }

    void IChatListener.OnDisconnected(string reason)
    {
        D.L(reason, "OnDisconnected");
        // The first loss is retried at once, and only a failed retry waits: lost at 100.0 and
        // failed again at 100.4, it is next tried at 101.4.
        if (isReconnecting && room.InRoom)
            nextAttempt = Time.RealNow + SecondsBetweenAttempts;
        else
            ReconnectOrReport();
    }

    void IChatListener.OnSubscribed(string channel, bool isGranted)
    {
        if (isReconnecting)
        {
            isReconnecting = false;
            SendWaiting();
            return;
        }

        D.L($"Channel [{channel}] subscribed. result: {isGranted}", "OnSubscribed");
        if (!isGranted)
            return;

        chatClient.Publish(channel, UserJoinData.TypeCode, UserJoinData.Serialize(new UserJoinData(channel, room.NickName)));
        OnChannelJoined?.Invoke(channel);
        SendWaiting();
    }

    void IChatListener.OnUnsubscribed(string channel) => D.L($"Channel [{channel}] unsubscribed", "OnUnsubscribed");

    void IChatListener.OnMessage(string channel, string senderId, byte code, byte[] payload)
    {
        switch (Read(senderId, code, payload))
        {
            case ChatMessageData message:
                // The name known to the room wins over the one in the message, which serves only
                // once the sender has left.
                var senderName = NameInRoom(senderId) ?? message.senderName;
                OnChatMessagesReceived?.Invoke(channel, new ChatMessageData(senderId, senderName, message.message));
                break;
            case UserJoinData join:
                OnUserJoinReceived?.Invoke(channel, new UserJoinData(join.channel, NameInRoom(senderId) ?? join.chatUserName));
                break;
        }
    }

    /// <summary>
    /// Returns null for an unknown code, silently, and for a malformed or misattributed record,
    /// with a warning; OnMessage then matches no case and raises nothing.
    /// </summary>
    private static object? Read(string senderId, byte code, byte[] payload)
    {
        try
        {
            return code switch
            {
                UserJoinData.TypeCode => UserJoinData.Deserialize(payload),
                ChatMessageData.TypeCode => ChatMessageData.Deserialize(payload) is var data && data.senderUserId == senderId
                    ? data
                    : throw new InvalidDataException("It names another sender."),
                _ => null,
            };
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"A chat message of {senderId} was dropped. {error.Message}");
            return null;
        }
    }

    /// <summary>What a message says of its sender's name is the sender's word. Null if they have left.</summary>
    private string? NameInRoom(string userId) => room.Players.FirstOrDefault(player => player.UserId == userId)?.NickName;

    /// <summary>
    /// A message leaves the queue only after Publish accepts it, so a refusal keeps it at the head,
    /// in order, until the next SendMessage or subscription tries again.
    /// </summary>
    private void SendWaiting()
    {
        while (channelName is not null && unsent.TryPeek(out var message))
        {
            var data = new ChatMessageData(CurrentChatUserId, room.NickName, message);
            if (!chatClient.Publish(channelName, ChatMessageData.TypeCode, ChatMessageData.Serialize(data)))
                return;

            unsent.Dequeue();
        }
    }

    private void ReconnectOrReport()
    {
        nextAttempt = null;
        // Set before Connect, so that callbacks of the new attempt already count as part of a
        // reconnect.
        isReconnecting = room.InRoom;
        if (isReconnecting)
            Connect();
        else
            OnChatServerDisconnected?.Invoke();
    }
}
