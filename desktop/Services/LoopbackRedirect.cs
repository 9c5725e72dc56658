using System.Net;
using System.Net.Sockets;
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

    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource end = new();

    public LoopbackRedirect()
    {
        listener.Start();
        RedirectUri = $"http://{listener.LocalEndpoint}{RedirectPath}";
    }

    /// <summary>Goes into the client's redirect setting before the browser opens.</summary>
    public string RedirectUri { get; }

    /// <summary>Delivers the first request with our path and the right state, on the main thread, and then closes.</summary>
    /// <param name="authorizeUrl">The address that the browser opens, which holds the state.</param>
    /// <param name="onRedirect">Gets <see cref="RedirectUri"/> with its query. Never called after disposal.</param>
    public void Expect(string authorizeUrl, Action<string> onRedirect)
    {
        var state = StateIn(new Uri(authorizeUrl).Query)
            ?? throw new ArgumentException("The address of the sign-in page has no state.", nameof(authorizeUrl));
        _ = Task.Run(async () =>
        {
            // Browsers open connections that they never use, so none may hold up the next.
            while (true)
                _ = Answer(await listener.AcceptTcpClientAsync(end.Token), state, onRedirect);
        });
    }

    public void Dispose()
    {
        end.Cancel();
        listener.Dispose();
    }

    private static string? StateIn(string query) => HttpUtility.ParseQueryString(query)["state"];

    /// <summary>Reads all of the request's head, since closing a connection with unread bytes would cut off the answer.</summary>
    private static async Task<string> ReadHead(Stream stream, CancellationToken cancel)
    {
        var head = new byte[64 * 1024];
        var length = 0;
        while (head.AsSpan(0, length).IndexOf("\r\n\r\n"u8) < 0)
        {
            var count = length < head.Length ? await stream.ReadAsync(head.AsMemory(length), cancel) : 0;
            if (count == 0)
                return "";

            length += count;
        }

        return Encoding.ASCII.GetString(head, 0, length);
    }

    private async Task Answer(TcpClient browser, string state, Action<string> onRedirect)
    {
        using var connection = browser;
        var stream = connection.GetStream();
        if ((await ReadHead(stream, end.Token)).Split(' ', 3) is not ["GET", var target, _]
            || target.Split('?', 2) is not [RedirectPath, var query]
            || StateIn(query) != state)
        {
            await stream.WriteAsync("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"u8.ToArray());
            return;
        }

        MainThread.Post(() =>
        {
            if (end.IsCancellationRequested)
                return;

            Dispose();
            onRedirect($"{RedirectUri}?{query}");
        });
        await stream.WriteAsync(Encoding.UTF8.GetBytes(
            "HTTP/1.1 200 OK\r\nContent-Type: text/html; charset=utf-8\r\nCache-Control: no-store\r\nConnection: close\r\n"
            + $"Content-Length: {Encoding.UTF8.GetByteCount(Page)}\r\n\r\n{Page}"));
    }
}
