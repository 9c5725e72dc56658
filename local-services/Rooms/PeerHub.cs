/*
 * Keeps the Peer in Context.Items, since SignalR makes a new hub object for each call, and
 * delivers its queue from connect to disconnect.
 */
using Microsoft.AspNetCore.SignalR;

namespace Kelvo.LocalServices;

/// <summary>A hub that keeps a <see cref="LocalServices.Peer"/> for each connection.</summary>
internal abstract class PeerHub : Hub
{
    protected Peer Peer => (Peer)Context.Items[typeof(Peer)]!;

    public override Task OnConnectedAsync()
    {
        Context.Items[typeof(Peer)] = new Peer(Context);
        // Not awaited, because it ends only after Close completes the queue.
        _ = Peer.Deliver(Clients.Caller);
        return Task.CompletedTask;
    }

    public override Task OnDisconnectedAsync(Exception? exception)
    {
        OnGone();
        Peer.Close();
        return Task.CompletedTask;
    }

    protected abstract void OnGone();
}
