/*
 * Checks the access token on both hub paths and then runs the request in one shared HubHost, so
 * both hubs see the same RoomDirectory. Admit only returns a Connection; its ExecuteAsync calls
 * Serve, which lasts as long as the client stays. Serve counts the connection against its account
 * for that time.
 */
using System.Collections.Concurrent;
using System.Security.Claims;

namespace Kelvo.LocalServices;

/// <summary>Lets those who are signed in through to the two hubs, which are loaded when the first of them comes.</summary>
internal sealed class RoomService(Records records, IHostApplicationLifetime lifetime) : IDisposable
{
    public const string RoomsPath = "/api/rooms";
    public const string ChatPath = "/api/chat";

    private readonly Lazy<HubHost> hubs = new(() => new HubHost(lifetime));
    private readonly ConcurrentDictionary<string, int> connectionsByAccount = new();

    public void Map(Routes routes)
    {
        routes.Get(RoomsPath, Admit);
        routes.Get(ChatPath, Admit);
    }

    public void Dispose()
    {
        // Reading Value unasked would build the hubs only to dispose of them.
        if (hubs.IsValueCreated)
            hubs.Value.Dispose();
    }

    private IResult Admit(HttpContext context)
    {
        var grant = records.Secrets.Find(SecretKind.AccessToken, context.BearerToken()) ?? throw Refusal.SignInRequired();
        return grant.Scopes.HasFlag(Scopes.Multiplay)
            ? new Connection(this, grant.HolderId)
            : throw Refusal.Forbidden("The access token lacks the scope multiplay.");
    }

    private async Task Serve(HttpContext context, string accountId)
    {
        try
        {
            // The count includes this connection: the 16th passes and the 17th gets 429. The
            // finally block takes a refused one off again.
            if (CountConnections(accountId, 1) > RoomLimits.ConnectionsPerAccount)
                throw new Refusal(429, "ROOMS_TOO_MANY", "This account has too many connections.");

            // SignalR reads its UserIdentifier from this claim, and Peer.UserId comes from there.
            context.User = new ClaimsPrincipal(new ClaimsIdentity([new Claim(ClaimTypes.NameIdentifier, accountId)], "Bearer"));
            await hubs.Value.Serve(context);
        }
        finally
        {
            CountConnections(accountId, -1);
        }
    }

    /// <summary>
    /// Returns the count after the change, so an account's first connection gives 1.
    /// </summary>
    private int CountConnections(string accountId, int change) =>
        connectionsByAccount.AddOrUpdate(accountId, change, (_, count) => count + change);

    /// <summary>An answer that lasts for as long as the client stays.</summary>
    private sealed class Connection(RoomService service, string accountId) : IResult
    {
        public Task ExecuteAsync(HttpContext httpContext) => service.Serve(httpContext, accountId);
    }
}
