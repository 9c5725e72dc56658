using System.Threading.Channels;
using Microsoft.AspNetCore.SignalR;

namespace Kelvo.LocalServices;

/// <summary>One connection to a hub, with a queue of its own so that a slow reader holds up nobody else.</summary>
internal sealed class Peer(HubCallerContext context)
{
    private readonly Channel<(string Method, object?[] Arguments)> waiting =
        Channel.CreateBounded<(string, object?[])>(RoomLimits.WaitingMessages);

    /// <summary>The account of the token that opened the connection. No message can change it.</summary>
    public string UserId { get; } = context.UserIdentifier!;

    /// <summary>Passes to the account's next connection to the same room; guarded by the directory's lock.</summary>
    public Allowance Allowance { get; set; } = new();

    /// <summary>The member that this connection is, or on the chat hub listens for; guarded by the directory's lock.</summary>
    public Member? Member { get; set; }

    public void Send(string method, params object?[] arguments)
    {
        if (!waiting.Writer.TryWrite((method, arguments)))
            context.Abort();
    }

    /// <summary>
    /// Ends the connection when a change is ill-formed or one too many. Dropping it would leave the members with different rooms.
    /// </summary>
    public bool AdmitChange(bool isWellFormed = true)
    {
        if (isWellFormed && Allowance.Changes.TryTake())
            return true;

        context.Abort();
        return false;
    }

    /// <summary>Sends what waits, in order, until <see cref="Close"/>.</summary>
    public async Task Deliver(IClientProxy client)
    {
        await foreach (var (method, arguments) in waiting.Reader.ReadAllAsync())
            await client.SendCoreAsync(method, arguments);
    }

    public void Close() => waiting.Writer.TryComplete();
}
