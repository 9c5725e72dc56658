using Kelvo.Engine.Files;

namespace KelvoSDK.Networking;

/// <summary>Sends one request and reads its reply into memory, off the main thread. Every failure becomes a response.</summary>
internal sealed class HttpExchange(HttpMethod method, Uri address, Dictionary<string, string> headers, FormContent? body)
{
    private const int MostRedirects = 5;
    private const int LargeUpload = 1 << 20;

    private static readonly WebClients Clients = new(followRedirects: false);

    private volatile float downloadProgress;

    /// <summary>Stays 0 until the end when the reply names no length.</summary>
    public float DownloadProgress => downloadProgress;

    public float UploadProgress => body?.Progress ?? 1;

    /// <summary>Tokens and models travel in the clear only inside this machine.</summary>
    public static bool IsAllowed(Uri target) => target is { Scheme: "https" } or { Scheme: "http", IsLoopback: true };

    public static bool HaveSameOrigin(Uri a, Uri b) => a.Scheme == b.Scheme && a.IdnHost == b.IdnHost && a.Port == b.Port;

    public async Task<WebResponse> Run(int timeoutSeconds, int largestBody)
    {
        using var limit = new CancellationTokenSource();
        try
        {
            if (timeoutSeconds > 0)
                limit.CancelAfter(TimeSpan.FromSeconds(timeoutSeconds));

            using var reply = await SendAndFollow(limit.Token);
            var data = method == HttpMethod.Head ? [] : await ReadBody(reply.Content, largestBody, limit.Token);
            downloadProgress = 1;
            return new WebResponse(method, address, reply, data);
        }
        catch (Exception error)
        {
            return new WebResponse(method, address, limit.IsCancellationRequested ? "Timed out." : error.Message);
        }
    }

    private async Task<HttpResponseMessage> SendAndFollow(CancellationToken cancel)
    {
        var target = address;
        for (var redirects = 0; ; redirects++)
        {
            var reply = await Clients.For(target).SendAsync(RequestTo(target), HttpCompletionOption.ResponseHeadersRead, cancel);
            if ((int)reply.StatusCode is < 300 or >= 400 || reply.Headers.Location is not { } location)
                return reply;

            // A form may hold a secret, and is meant for the address that it was sent to.
            reply.Dispose();
            if (redirects == MostRedirects || (method != HttpMethod.Get && method != HttpMethod.Head))
                throw new HttpRequestException($"The {method} request was redirected, or redirected too often.");

            target = new Uri(target, location);
        }
    }

    private HttpRequestMessage RequestTo(Uri target)
    {
        if (!IsAllowed(target))
            throw new HttpRequestException($"Only https, or http on loopback, is spoken, not {target.Scheme} to {target.Host}.");

        var request = new HttpRequestMessage(method, target) { Content = body };
        foreach (var (name, value) in headers)
        {
            // The runtime's own check would put the value, which may be a token, into its message.
            if (value.Any(char.IsControl))
                throw new HttpRequestException($"The header {name} holds a control character.");

            if (!request.Headers.TryAddWithoutValidation(name, value) && body?.Headers.Remove(name) is not null)
                body.Headers.TryAddWithoutValidation(name, value);
        }

        if (!HaveSameOrigin(target, address))
            request.Headers.Remove("Authorization");

        // A stale token is then refused before a model is sent for nothing.
        if (body?.Length > LargeUpload)
            request.Headers.ExpectContinue = true;

        return request;
    }

    private async Task<byte[]> ReadBody(HttpContent content, int largestBody, CancellationToken cancel)
    {
        if (content.Headers.ContentLength is not { } length)
        {
            await content.LoadIntoBufferAsync(largestBody, cancel);
            return await content.ReadAsByteArrayAsync(cancel);
        }

        if (length > largestBody)
            throw new HttpRequestException($"The reply is larger than {largestBody} bytes.");

        var source = await content.ReadAsStreamAsync(cancel);
        var data = GC.AllocateUninitializedArray<byte>((int)length);
        for (var total = 0; total < length;)
        {
            total += await source.ReadAtLeastAsync(data.AsMemory(total), 1, throwOnEndOfStream: true, cancel);
            downloadProgress = (float)total / length;
        }

        return data;
    }
}
