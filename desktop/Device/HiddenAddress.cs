namespace Kelvo.Desktop;

/// <summary>
/// Stands in for an address that holds a secret on a browser's command line, which every user of the machine can read. It
/// leads this user's browser to the true one, once.
/// </summary>
internal static class HiddenAddress
{
    /// <summary>A browser that has to start, and asks for a profile first, takes its time.</summary>
    private static readonly TimeSpan Life = TimeSpan.FromMinutes(5);

    public static Uri For(Uri page)
    {
        var listener = new BrowserListener();
        var path = $"/{Guid.NewGuid():N}";
        var isUsed = false;
        listener.Start(target => target == path && !Interlocked.Exchange(ref isUsed, true)
            ? $"HTTP/1.1 302 Found\r\nLocation: {page.AbsoluteUri}\r\nCache-Control: no-store\r\nConnection: close\r\n"
                + "Content-Length: 0\r\n\r\n"
            : null);
        _ = Task.Delay(Life).ContinueWith(_ => listener.Dispose(), TaskScheduler.Default);
        return new Uri(listener.Origin + path);
    }
}
