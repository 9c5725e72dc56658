using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Network;

/// <summary>A component whose state goes from the owner's copy of an object to all others, ten times a second.</summary>
public interface IStreamed
{
    void WriteState(ValueWriter state);

    /// <summary>Reads all that <see cref="WriteState"/> wrote, in its order.</summary>
    void ReadState(ValueReader state);
}

/// <summary>
/// Makes its object one that every member of the room has a copy of. It streams the object's <see cref="IStreamed"/>
/// components in their order. When the owner's copy is destroyed, all are.
/// </summary>
public sealed class NetworkView : Component
{
    private List<IStreamed> streamed = [];

    /// <summary>Null, like the player, until the pool has returned the object, which is before it starts.</summary>
    public RoomClient? Room { get; private set; }

    /// <summary>The member who made the object. They own and control it for all its life.</summary>
    public RoomPlayer? Player { get; private set; }

    public bool IsMine { get; private set; }

    internal int Id { get; private set; }

    /// <summary>
    /// Runs a <see cref="RemoteCallAttribute"/> method of this object on every client, this one included, when the service has
    /// passed it on. Only the owner can call.
    /// </summary>
    public void Call(string method, params ReadOnlySpan<object> arguments) => Send(method, arguments, isBuffered: false);

    /// <summary>Like <see cref="Call"/>, and those who join while the object lasts get the call too, in order.</summary>
    public void CallBuffered(string method, params ReadOnlySpan<object> arguments) => Send(method, arguments, isBuffered: true);

    protected override void OnDestroyed() => Room?.OnViewDestroyed(this);

    internal void Bind(RoomClient room, RoomPlayer player, int id)
    {
        Room = room;
        Player = player;
        IsMine = player.IsLocal;
        Id = id;
        streamed = Owner.GetComponents<IStreamed>();
    }

    internal void WriteState(ValueWriter state)
    {
        foreach (var component in streamed)
            component.WriteState(state);
    }

    internal void ReadState(ValueReader state)
    {
        foreach (var component in streamed)
            component.ReadState(state);
    }

    private void Send(string method, ReadOnlySpan<object> arguments, bool isBuffered)
    {
        if (!IsMine)
            throw new InvalidOperationException($"Only the owner of {Owner} can call {method} through it.");

        Room!.Call(this, method, arguments, isBuffered);
    }
}
