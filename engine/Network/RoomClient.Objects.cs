using System.Diagnostics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Network;

// The networked objects. What another member says of theirs is checked here, and dropped if it is bad.
public sealed partial class RoomClient
{
    /// <summary>The service passes on no more objects of one member.</summary>
    private const int MostOwnObjects = 4;

    private static readonly long StreamTicks = Stopwatch.Frequency / 10;

    private readonly List<NetworkView> views = [];
    private readonly ValueWriter writer = new();
    private readonly ValueReader reader = new();
    private int lastViewId;
    private long streamDue;

    public INetworkPool? Pool { get; set; }

    /// <summary>The views of all networked objects, whoever owns them.</summary>
    public IReadOnlyList<NetworkView> Views => views;

    /// <summary>Makes an object that is this client's, and has each other member, now or later, make a copy of it.</summary>
    public SceneObject Instantiate(string templateId, Vector3 position, Quaternion rotation)
    {
        var owner = LocalPlayer ?? throw new InvalidOperationException("Networked objects can be made only in a room.");
        if (views.Count(view => view.IsMine) >= MostOwnObjects)
            throw new InvalidOperationException($"A member can have {MostOwnObjects} networked objects at most.");

        writer.Write(templateId);
        writer.WritePose(position, rotation);
        var payload = writer.Finish();
        var view = Make(owner, ++lastViewId, templateId, position, rotation);
        link!.Send("Create", view.Id, payload);
        return view.Owner;
    }

    /// <summary>Without the room, as when the connection has just ended, a call still runs on this client.</summary>
    internal void Call(NetworkView view, string method, ReadOnlySpan<object> arguments, bool isBuffered)
    {
        var payload = RemoteCalls.Write(method, arguments);
        if (view.Player == LocalPlayer && views.Contains(view))
            link!.Send("Call", view.Id, payload, isBuffered);
        else
            RemoteCalls.Run(view, new ValueReader().Open(payload));
    }

    internal void OnViewDestroyed(NetworkView view)
    {
        if (views.Remove(view) && view.Player == LocalPlayer)
            link!.Send("Destroy", view.Id);
    }

    private void ListenForObjects(HubLink hub)
    {
        hub.On<int, int, byte[]>("Created", OnCreated);
        hub.On<int, int>("Destroyed", (number, id) => DestroyView(FindView(number, id)));
        hub.On<int, int, byte[]>("Streamed", (number, id, payload) =>
            Deliver(FindView(number, id), payload, static (view, values) => view.ReadState(values)));
        hub.On<int, int, byte[]>("Called", (number, id, payload) => Deliver(FindView(number, id), payload, RemoteCalls.Run));
    }

    private void OnCreated(int number, int id, byte[] payload)
    {
        var owner = FindPlayer(number);
        try
        {
            var templateId = reader.Open(payload).ReadText() ?? throw new InvalidDataException("The object has no template.");
            var (position, rotation) = reader.ReadPose();

            // A late joiner gets states and calls in the same frame, and the components must be set up for them.
            foreach (var component in Make(owner, id, templateId, position, rotation).Owner.GetComponentsInTree<Component>())
                component.StartOnce();
        }
        catch (Exception fault)
        {
            owner.ReportFault(fault);
        }
    }

    private NetworkView Make(RoomPlayer owner, int id, string templateId, Vector3 position, Quaternion rotation)
    {
        var pool = Pool ?? throw new InvalidOperationException("The room client has no pool.");
        var instance = pool.Instantiate(templateId, position, rotation);
        if (instance.GetComponent<NetworkView>() is not { } view)
        {
            pool.Destroy(instance);
            throw new InvalidOperationException($"The template {templateId} has no network view.");
        }

        view.Bind(this, owner, id);
        views.Add(view);
        return view;
    }

    private void Deliver(NetworkView? view, byte[] payload, Action<NetworkView, ValueReader> read)
    {
        if (view is null)
            return;

        try
        {
            read(view, reader.Open(payload));
        }
        catch (Exception fault)
        {
            view.Player!.ReportFault(fault);
        }
    }

    /// <summary>Goes by the system's clock, as the service's limits do: a host may run its frames at any pace.</summary>
    private void StreamWhenDue()
    {
        var now = Stopwatch.GetTimestamp();
        if (!InRoom || now < streamDue)
            return;

        streamDue = now - streamDue < StreamTicks ? streamDue + StreamTicks : now + StreamTicks;
        foreach (var view in views)
        {
            if (!view.IsMine)
                continue;

            Callback.Run((view, writer), static stream => stream.view.WriteState(stream.writer));
            link!.Send("Stream", view.Id, writer.Finish());
        }
    }

    private NetworkView? FindView(int number, int id)
    {
        foreach (var view in views)
        {
            if (view.Id == id && view.Player!.Number == number)
                return view;
        }

        return null;
    }

    /// <param name="owner">Null for everybody's.</param>
    private void DestroyViews(RoomPlayer? owner)
    {
        foreach (var view in views.FindAll(view => owner is null || view.Player == owner))
            DestroyView(view);
    }

    private void DestroyView(NetworkView? view)
    {
        if (view is not null && views.Remove(view))
            Callback.Run(view.Owner, Pool!.Destroy);
    }
}
