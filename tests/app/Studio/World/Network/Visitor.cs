/*
 * Acts as a scripted member of a room: it listens to a RoomClient, supplies the pool that builds
 * its objects, and has a chat on the same connection's room. After Connect, OnReadyToJoin asks for
 * the room and OnJoined spawns the visitor's puppet, which the other clients then copy through
 * their own pools. Room callbacks go to Events and chat callbacks to Heard, as short strings that
 * tests compare.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.Network;

namespace Kelvo.Tests;

/// <summary>One client that does in a room what a world does, and writes down what it hears.</summary>
public sealed class Visitor : IRoomListener, INetworkPool
{
    /// <summary>
    /// Declares the two parameters that the NetworkAnimator below streams, and a single state for
    /// the animator to be in.
    /// </summary>
    private const string Controller = """
        { "parameters": { "Forward": "float", "OnGround": "bool" }, "layers": [{ "states": [{ "name": "Idle" }] }] }
        """;

    private readonly string roomName;
    /// <summary>
    /// Set on leaving the room and cleared by Connect. It keeps a kicked visitor, who becomes ready
    /// again, from rejoining on its own.
    /// </summary>
    private bool wasPutOut;

    public Visitor(RoomSettings settings, string name, string roomName)
    {
        this.roomName = roomName;
        Room = new RoomClient(settings) { NickName = name, Pool = this };
        Room.AddListener(this);
        Chat = new KelvoMobileChatClient(Room);
        // The channel has the room's name and is joined as soon as the chat is connected.
        Chat.OnChatServerConnected += chat => chat.JoinChannel(roomName);
        Chat.OnChatServerDisconnected += () => Heard.Add("(lost)");
        Chat.OnChannelJoined += channel => Heard.Add($"(in {channel})");
        Chat.OnUserJoinReceived += (_, join) => Heard.Add($"({join.chatUserName} came)");
        Chat.OnChatMessagesReceived += (_, data) => Heard.Add($"{data.senderName}: {data.message}");
    }

    public RoomClient Room { get; }

    public KelvoMobileChatClient Chat { get; }

    public List<string> Events { get; } = [];

    public List<string> Heard { get; } = [];

    /// <summary>
    /// There is no own puppet before OnJoined has run or after the room is left, so tests use this
    /// in between.
    /// </summary>
    public Puppet Own => PuppetOf(Room.NickName)!;

    /// <summary>
    /// Has one name per object, not per member, sorted so that the order of arrival does not
    /// matter.
    /// </summary>
    public string[] Owners => [.. Room.Views.Select(view => view.Player!.NickName).Order()];

    /// <summary>
    /// Takes the first object whose player has that name, or null if there is none.
    /// </summary>
    public Puppet? PuppetOf(string name) =>
        Room.Views.FirstOrDefault(view => view.Player!.NickName == name)?.Owner.GetComponent<Puppet>();

    public void Connect()
    {
        // Resets before connecting, so that Events holds just what this attempt brings.
        wasPutOut = false;
        Events.Clear();
        Assert.True(Room.Connect());
    }

    public void OnReadyToJoin()
    {
        Events.Add("ready");
        if (!wasPutOut)
            Room.JoinOrCreate(roomName, 4);
    }

    public void OnJoinFailed(int code, string message) => Events.Add($"failed {code}");

    public void OnJoined()
    {
        Events.Add($"joined {Room.Players.Count}");
        // Spawning has to wait until the room is joined. The puppet starts at (0, 1, 0).
        Room.Instantiate("Puppet", Vector3.UnitY, Quaternion.Identity);
    }

    public void OnPlayerEntered(RoomPlayer player) => Events.Add($"+{player.NickName}");

    public void OnPlayerLeft(RoomPlayer player) => Events.Add($"-{player.NickName}");

    public void OnLeftRoom()
    {
        wasPutOut = true;
        // Counts the views inside the callback, while they still exist.
        Events.Add($"left with {Room.Views.Count} objects");
    }

    public void OnDisconnected(DisconnectCause cause) => Events.Add($"{cause}");

    public SceneObject Instantiate(string templateId, Vector3 position, Quaternion rotation)
    {
        // An unknown template is refused, so another member cannot make this client build anything
        // but a puppet.
        if (templateId != "Puppet")
            throw new InvalidOperationException($"{templateId} not registered.");

        var instance = new SceneObject(templateId);
        instance.Transform.Position = position;
        instance.Transform.Rotation = rotation;
        instance.AddComponent(new Animator { Controller = AnimatorController.Parse("Puppet", Controller) });
        instance.AddComponent<NetworkView>();
        instance.AddComponent<NetworkTransform>();
        instance.AddComponent(new NetworkAnimator { Parameters = ["Forward", "OnGround"] });
        instance.AddComponent<Puppet>();
        return instance;
    }

    public void Destroy(SceneObject instance) => instance.Destroy();

    public sealed class Puppet : NetworkComponent, IStreamed
    {
        public string? License { get; set; }

        public List<string> Calls { get; } = [];

        /// <summary>
        /// Must write exactly what ReadState reads, in the same order.
        /// </summary>
        public void WriteState(ValueWriter state) => state.Write(License);

        public void ReadState(ValueReader state) => License = state.ReadText();

        /// <summary>
        /// Bears no RemoteCall mark, unlike Sit and Play, so an entry "unmarked" would reveal that
        /// it had been called by name.
        /// </summary>
        public void Unmarked() => Calls.Add("unmarked");

        protected override void OnStarted() => Calls.Add("started");

        /// <summary>
        /// The caller passes the seat alone and info is filled in on arrival. The name comes from
        /// the view's player, not from the caller's arguments.
        /// </summary>
        [RemoteCall]
        private void Sit(string seat, CallInfo info) => Calls.Add($"{info.View!.Player!.NickName} on {seat}");

        [RemoteCall]
        private void Play(string clip, float seconds, int layer, bool fades) => Calls.Add($"{clip} {seconds} {layer} {fades}");
    }
}
