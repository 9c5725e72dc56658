using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Kelvo.Desktop;

/// <summary>
/// Answers this user's browser on a free loopback port until it is disposed. Other users of the machine find nothing there,
/// wherever the system tells them apart.
/// </summary>
internal sealed class BrowserListener : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource end = new();

    public BrowserListener()
    {
        listener.Start();
        Origin = $"http://{listener.LocalEndpoint}";
    }

    /// <summary>Its address without a last "/".</summary>
    public string Origin { get; }

    /// <param name="answer">Gets the path and query of a GET on any thread; null says that there is no such page.</param>
    public void Start(Func<string, string?> answer) => _ = Task.Run(async () =>
    {
        // Browsers open connections that they never use, so none may hold up the next.
        while (true)
            _ = Answer(await listener.AcceptTcpClientAsync(end.Token), answer);
    });

    public void Dispose()
    {
        end.Cancel();
        listener.Dispose();
    }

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

    private static bool IsStranger(Socket connection) =>
        SocketOwner.IsOurs((IPEndPoint)connection.RemoteEndPoint!, (IPEndPoint)connection.LocalEndPoint!) is false;

    private async Task Answer(TcpClient browser, Func<string, string?> answer)
    {
        using var connection = browser;

        // This comes before the first wait, and so before the next connection is accepted: even silent, strangers could take all
        // files that the window may open.
        if (IsStranger(connection.Client))
            return;

        var stream = connection.GetStream();
        var request = await ReadHead(stream, end.Token);
        var text = request.Split(' ', 3) is ["GET", var target, _] ? answer(target) : null;
        await stream.WriteAsync(
            Encoding.UTF8.GetBytes(text ?? "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"));
    }
}
