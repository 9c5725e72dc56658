using System.Text;
using System.Web;
using Kelvo.Engine.Hosting;

namespace Kelvo.Desktop;

/// <summary>
/// Waits on a free loopback port for the browser to come back from the sign-in page of shared services (RFC 8252). One is made
/// for each sign-in; disposing it cancels.
/// </summary>
public sealed class LoopbackRedirect : IDisposable
{
    private const string RedirectPath = "/signed-in";

    private const string Page = """
        <!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Kelvo</title>
        <body style="font: 18px/1.6 system-ui, sans-serif; text-align: center; margin: 30vh 1em 0; color: #333">
        <p lang="en">You can close this page and go back to Kelvo.<p lang="ja">このページを閉じて、Kelvoに戻ってください。
        """;

    private readonly BrowserListener listener = new();
    private bool hasEnded;

    /// <summary>Goes into the client's redirect setting before the browser opens.</summary>
    public string RedirectUri => listener.Origin + RedirectPath;

    /// <summary>Delivers the first request with our path and the right state, on the main thread, and then closes.</summary>
    /// <param name="authorizeUrl">The address that the browser opens, which holds the state.</param>
    /// <param name="onRedirect">Gets <see cref="RedirectUri"/> with its query. Never called after disposal.</param>
    public void Expect(string authorizeUrl, Action<string> onRedirect)
    {
        var state = StateIn(new Uri(authorizeUrl).Query)
            ?? throw new ArgumentException("The address of the sign-in page has no state.", nameof(authorizeUrl));
        listener.Start(target =>
        {
            if (target.Split('?', 2) is not [RedirectPath, var query] || StateIn(query) != state)
                return null;

            MainThread.Post(() => Deliver(query, onRedirect));
            return "HTTP/1.1 200 OK\r\nContent-Type: text/html; charset=utf-8\r\nCache-Control: no-store\r\nConnection: close\r\n"
                + $"Content-Length: {Encoding.UTF8.GetByteCount(Page)}\r\n\r\n{Page}";
        });
    }

    public void Dispose()
    {
        hasEnded = true;
        listener.Dispose();
    }

    private static string? StateIn(string query) => HttpUtility.ParseQueryString(query)["state"];

    private void Deliver(string query, Action<string> onRedirect)
    {
        if (hasEnded)
            return;

        var address = $"{RedirectUri}?{query}";
        Dispose();
        onRedirect(address);
    }
}
