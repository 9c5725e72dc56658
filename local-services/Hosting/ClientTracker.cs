using System.Diagnostics;

namespace Kelvo.LocalServices;

/// <summary>
/// Counts the program's windows. Each keeps one request open, which the system ends even when the window crashes.
/// </summary>
public sealed class ClientTracker
{
    private static readonly TimeSpan WaitForFirst = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan WaitForAnother = TimeSpan.FromSeconds(1);

    private readonly Lock counting = new();
    private readonly Stopwatch alone = Stopwatch.StartNew();
    private readonly string instance = Guid.NewGuid().ToString("N");
    private TimeSpan patience = WaitForFirst;
    private int count;
    private bool isClosed;

    /// <summary>New at every start, so that a stale address is not mistaken for that of whoever has the port now.</summary>
    internal string Path => $"/windows/{instance}";

    /// <summary>
    /// Completes a moment after the last window has gone, or when none has ever come; from then on none is let in.
    /// </summary>
    public async Task AllGone()
    {
        while (!TryClose())
            await Task.Delay(250);
    }

    internal void Map(IEndpointRouteBuilder routes, ServiceKey key) =>
        routes.MapGet(Path, context => Connect(context, key));

    private async Task Connect(HttpContext context, ServiceKey key)
    {
        if (!TryEnter())
        {
            context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
            return;
        }

        try
        {
            context.Response.Headers["X-Kelvo-Services"] = instance;

            // With the port in it, nobody who listens on another can pass our proof off as theirs.
            if (context.Request.Headers["X-Kelvo-Challenge"] is [{ } challenge])
                context.Response.Headers["X-Kelvo-Proof"] = key.Sign("window", $"{challenge}\n{context.Connection.LocalPort}");

            await context.Response.Body.FlushAsync();
            await context.UntilAborted();
        }
        finally
        {
            Leave();
        }
    }

    private bool TryEnter()
    {
        lock (counting)
        {
            if (!isClosed)
                count++;

            return !isClosed;
        }
    }

    private void Leave()
    {
        lock (counting)
        {
            count--;
            patience = WaitForAnother;
            alone.Restart();
        }
    }

    private bool TryClose()
    {
        lock (counting)
            return isClosed |= count == 0 && alone.Elapsed > patience;
    }
}
