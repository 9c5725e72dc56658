/*
 * Joins a world's room as a second client that runs no world. The constructor signs in and
 * connects; from then on the room's callbacks lead: OnReadyToJoin asks for the room, and OnJoined
 * spawns the member's own puppet. The class is also the client's pool, so Instantiate builds a
 * puppet out of components in code. A test sets a Puppet's properties, which the two streamed
 * components write and read, and finds the remote calls that reached it in Calls.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.LocalServices;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Network;

namespace Kelvo.Testing;

/// <summary>
/// Another member of a world's room, with an account of their own. Their client has no world: its players are puppets that
/// speak as real ones do, and say and keep whatever a test likes.
/// </summary>
internal sealed class ScriptedMember : IRoomListener, INetworkPool
{
    public const string Template = "MultiPlayModePlayer";

    private readonly string roomName;
    private readonly AnimatorController controller;

    public ScriptedMember(ServiceHost services, string name, string roomName, AnimatorController controller)
    {
        this.roomName = roomName;
        this.controller = controller;
        var token = services.SignIn(name).AccessToken;
        // The address is looked up whenever the client asks for it, but the token is fetched once,
        // above, and the same one is given each time.
        var settings = new RoomSettings(() => services.Address, ConnectionTargetRoom.AppRoomVersion, (give, _) => give(token));
        Room = new RoomClient(settings) { NickName = name, Pool = this };
        Room.AddListener(this);
        // Comes last, so that the name, the pool and the listener are in place before any callback
        // can come.
        Room.Connect();
    }

    public RoomClient Room { get; }

    /// <summary>Null until the member has joined.</summary>
    public Puppet? Own { get; private set; }

    /// <summary>
    /// Takes the first view whose player has this nickname, so extra puppets from Spawn may hide
    /// behind it. Null if no view matches; each view must have a player.
    /// </summary>
    public Puppet? PuppetOf(string name) =>
        Room.Views.FirstOrDefault(view => view.Player!.NickName == name)?.Owner.GetComponent<Puppet>();

    public Puppet Spawn() => Room.Instantiate(Template, Vector3.UnitX * 3, Quaternion.Identity).GetComponent<Puppet>()!;

    public void OnReadyToJoin()
    {
        // Own is set on joining and not cleared, so a later ready signal asks for no second join.
        if (Own is null)
            Room.JoinOrCreate(roomName, 4);
    }

    public void OnJoined() => Own = Spawn();

    /// <summary>
    /// Throws, as Own would otherwise stay null with nothing to tell why.
    /// </summary>
    public void OnJoinFailed(int code, string message) => throw new InvalidOperationException($"The join has failed: {message}");

    public void OnPlayerEntered(RoomPlayer player) { }

    public void OnPlayerLeft(RoomPlayer player) { }

    public void OnLeftRoom() { }

    public void OnDisconnected(DisconnectCause cause) { }

    /// <summary>
    /// The template id is not looked at: whatever is asked for, a puppet is built.
    /// </summary>
    public SceneObject Instantiate(string templateId, Vector3 position, Quaternion rotation)
    {
        var instance = new SceneObject("Puppet");
        instance.MoveTo(Scene.Main);
        instance.Transform.Position = position;
        instance.AddComponent(new Animator { Controller = controller, Enabled = false });
        instance.AddComponent<NetworkView>();
        instance.AddComponent<Puppet>();
        instance.AddComponent<NetworkTransform>();
        instance.AddComponent(new NetworkAnimator { Parameters = AnimatorParameters.Names });
        instance.AddComponent<Posing>();
        return instance;
    }

    public void Destroy(SceneObject instance) => instance.Destroy();

    public sealed class Puppet : NetworkComponent, IStreamed
    {
        public string? License { get; set; }

        public int Type { get; set; }

        public string? Emote { get; set; }

        public string? Costume { get; set; }

        public List<string> Calls { get; } = [];

        public Animator Animator => Owner.GetComponent<Animator>()!;

        public void WriteState(ValueWriter state)
        {
            // ReadState takes the values by their order alone, License and then Type, so change
            // both methods together.
            state.Write(License);
            state.Write(Type);
        }

        public void ReadState(ValueReader state)
        {
            License = state.ReadText();
            Type = state.ReadInt();
        }

        [RemoteCall]
        private void UseInteractionRpc(string spot) => Calls.Add($"use {spot}");

        [RemoteCall]
        private void ReleaseInteractionRpc(string spot) => Calls.Add($"release {spot}");

        /// <summary>
        /// A call with "Wave", 2, 1 and true is kept as "play Wave 2 1 True".
        /// </summary>
        [RemoteCall]
        private void PlayLayerAnimation(string clip, float seconds, int layer, bool fades) =>
            Calls.Add($"play {clip} {seconds} {layer} {fades}");

        [RemoteCall]
        private void OnCancel(float seconds, int layer) => Calls.Add($"cancel {seconds} {layer}");
    }

    /// <summary>
    /// Keeps nothing itself: it streams Emote and then Costume of the Puppet on the same object,
    /// which must therefore have one.
    /// </summary>
    private sealed class Posing : Component, IStreamed
    {
        private Puppet Puppet => Owner.GetComponent<Puppet>()!;

        public void WriteState(ValueWriter state)
        {
            state.Write(Puppet.Emote);
            state.Write(Puppet.Costume);
        }

        public void ReadState(ValueReader state)
        {
            Puppet.Emote = state.ReadText();
            Puppet.Costume = state.ReadText();
        }
    }
}
