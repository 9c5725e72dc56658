using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Network;

/// <summary>
/// The way into one room at a time, and the knowledge of who is in it. It is used on the main thread, and needs no pumping:
/// the frame hands out what has arrived.
/// </summary>
public sealed partial class RoomClient(RoomSettings settings)
{
    private const int LongestName = 64;

    private readonly LiveList<IRoomListener> listeners = new();
    private readonly List<RoomPlayer> players = [];
    private HubLink? link;
    private bool isReady;
    private bool isJoinAwaited;

    public RoomSettings Settings => settings;

    /// <summary>The name that the others see from the next join on; it is cut to 64 characters.</summary>
    public string NickName { get; set => field = value.CutTo(LongestName); } = "";

    /// <summary>Lowercase letters, or null to let the service choose.</summary>
    public string? FixedRegion { get; set; }

    /// <summary>The region of the last connection.</summary>
    public string? Region { get; private set; }

    /// <summary>This client's account, as the service told it at the last connection.</summary>
    public string? UserId { get; private set; }

    public bool InRoom => LocalPlayer is not null;

    /// <summary>Null outside a room, like <see cref="LocalPlayer"/>.</summary>
    public string? RoomName { get; private set; }

    public RoomPlayer? LocalPlayer { get; private set; }

    /// <summary>The room's members in the order of their coming, this client among them.</summary>
    public IReadOnlyList<RoomPlayer> Players => players;

    public void AddListener(IRoomListener listener) => listeners.Add(listener);

    public void RemoveListener(IRoomListener listener) => listeners.Remove(listener);

    /// <summary>Starts to connect; false when there is a connection already, or one on its way.</summary>
    public bool Connect()
    {
        if (link is not null)
            return false;

        isJoinAwaited = true;
        link = new HubLink(() => link?.Send("Connect", FixedRegion, settings.AppVersion), OnLost);
        link.On<string, string>("Connected", OnConnected);
        link.On<int, string>("Refused", OnRefused);
        link.On<int, string, string>("Entered", OnEntered);
        link.On<string, int>("Joined", OnJoined);
        link.On<int>("Left", OnLeft);
        link.On("Removed", OnRemoved);
        ListenForObjects(link);
        FrameLoop.Network.AddListener(Dispatch);
        link.Open(settings, "/api/rooms");
        return true;
    }

    /// <summary>False unless the client is ready to join. The members' user ids are always published to each other.</summary>
    /// <param name="maxPlayers">Four at most. It counts only when the room is new.</param>
    public bool JoinOrCreate(string roomName, int maxPlayers)
    {
        if (!isReady)
            return false;

        isReady = false;
        isJoinAwaited = true;
        link!.Send("JoinOrCreate", roomName, maxPlayers, NickName);
        return true;
    }

    /// <summary>Puts another member out of the room; false unless this client is the host. They may come back.</summary>
    public bool Kick(RoomPlayer player)
    {
        if (LocalPlayer is not { IsHost: true } || player.IsLocal || !players.Contains(player))
            return false;

        link!.Send("Kick", player.Number);
        return true;
    }

    /// <summary>
    /// Leaves at once, and ends all networked objects. The listeners hear only of the disconnection, in the next frame, and
    /// nothing when there was no connection.
    /// </summary>
    public void Disconnect()
    {
        if (link is null)
            return;

        CloseLink();
        ForgetRoom();
        DestroyViews(owner: null);
        FrameLoop.Network.AddListener(Report);

        void Report()
        {
            FrameLoop.Network.RemoveListener(Report);
            Tell(listener => listener.OnDisconnected(DisconnectCause.ByThisClient));
        }
    }

    private void Dispatch()
    {
        link?.Dispatch();
        StreamWhenDue();
    }

    private void OnConnected(string userId, string region)
    {
        UserId = userId;
        Region = region;
        BecomeReady();
    }

    private void OnRefused(int code, string message)
    {
        isReady = true;
        isJoinAwaited = false;
        Tell(listener => listener.OnJoinFailed(code, message));
    }

    /// <summary>Those who are there already are named in the same way, just before the own join.</summary>
    private void OnEntered(int number, string userId, string nickName)
    {
        var player = new RoomPlayer(this, number, userId, nickName);
        players.Add(player);
        if (InRoom)
            Tell(listener => listener.OnPlayerEntered(player));
    }

    private void OnJoined(string roomName, int number)
    {
        isJoinAwaited = false;
        RoomName = roomName;
        LocalPlayer = FindPlayer(number);
        Tell(listener => listener.OnJoined());
    }

    private void OnLeft(int number)
    {
        var player = FindPlayer(number);
        players.Remove(player);
        DestroyViews(player);
        Tell(listener => listener.OnPlayerLeft(player));
    }

    private void OnRemoved()
    {
        var removedOn = link;
        LoseRoom();
        if (link == removedOn)
            BecomeReady();
    }

    private void OnLost(string reason)
    {
        Log.Warning($"The connection to the room service ended: {reason}");
        CloseLink();
        if (isJoinAwaited)
        {
            ForgetRoom();
            Tell(listener => listener.OnJoinFailed(JoinFailure.NoConnection, reason));
        }
        else if (InRoom)
            LoseRoom();

        Tell(listener => listener.OnDisconnected(DisconnectCause.ConnectionLost));
    }

    private void BecomeReady()
    {
        isReady = true;
        Tell(listener => listener.OnReadyToJoin());
    }

    private void LoseRoom()
    {
        ForgetRoom();
        Tell(listener => listener.OnLeftRoom());
        DestroyViews(owner: null);
    }

    private void ForgetRoom()
    {
        RoomName = null;
        LocalPlayer = null;
        players.Clear();
    }

    private void CloseLink()
    {
        FrameLoop.Network.RemoveListener(Dispatch);
        link?.Close();
        link = null;
        isReady = false;
    }

    private RoomPlayer FindPlayer(int number)
    {
        foreach (var player in players)
        {
            if (player.Number == number)
                return player;
        }

        throw new InvalidDataException($"The room has no member {number}.");
    }

    private void Tell(Action<IRoomListener> report) => listeners.ForEach(report);
}
