using System.Buffers;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Files;

/// <summary>One HTTP GET, into memory or straight into a file. It reports once, on the main thread, in a later frame.</summary>
public sealed class WebGet(Uri uri)
{
    private static readonly WebClients Clients = new(followRedirects: true);

    public Dictionary<string, string> Headers { get; } = [];

    /// <summary>Covers the whole transfer, body included; null waits for ever.</summary>
    public TimeSpan? Timeout { get; init; }

    /// <summary>An answer of more bytes than this is broken off as a network error.</summary>
    public long LargestBody { get; init; } = 1 << 28;

    /// <exception cref="ArgumentException">The address is neither http nor https.</exception>
    public void Send(Action<WebResult> onComplete) => Start(null, onComplete);

    /// <summary>Like <see cref="Send"/>. The file gets whatever body comes, also that of an error or a broken transfer.</summary>
    public void SendToFile(string path, Action<WebResult> onComplete) => Start(path, onComplete);

    private void Start(string? path, Action<WebResult> onComplete)
    {
        if (uri is not { IsAbsoluteUri: true, Scheme: "http" or "https" })
            throw new ArgumentException($"Only http and https addresses can be fetched, not {uri}.");

        var request = new HttpRequestMessage(HttpMethod.Get, uri);
        foreach (var (name, value) in Headers)
            request.Headers.Add(name, value);

        Background.Run(() => Transfer(request, path), onComplete, error => onComplete(error switch
        {
            OperationCanceledException => new WebResult(uri, WebOutcome.NetworkError, 0, "Timed out.", []),
            HttpRequestException => new WebResult(uri, WebOutcome.NetworkError, 0, error.Message, []),
            _ => new WebResult(uri, path is null ? WebOutcome.NetworkError : WebOutcome.FileError, 0, error.Message, []),
        }));
    }

    private async Task<WebResult> Transfer(HttpRequestMessage request, string? path)
    {
        using var limit = new CancellationTokenSource(Timeout ?? System.Threading.Timeout.InfiniteTimeSpan);
        using var response = await Clients.For(uri).SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token);
        using Stream target = path is null
            ? new MemoryStream()
            : new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read, 0);
        await Copy(response.Content, target, limit.Token);

        var status = (int)response.StatusCode;
        var body = (target as MemoryStream)?.ToArray() ?? [];
        return response.IsSuccessStatusCode
            ? new WebResult(uri, WebOutcome.Success, status, "", body)
            : new WebResult(uri, WebOutcome.HttpError, status, $"{status} {response.ReasonPhrase}", body);
    }

    private async Task Copy(HttpContent content, Stream target, CancellationToken cancel)
    {
        var source = await content.ReadAsStreamAsync(cancel);
        using var buffer = MemoryPool<byte>.Shared.Rent(1 << 17);
        long total = 0;
        while (await Receive(source, buffer.Memory, cancel) is > 0 and var count)
        {
            total += count;
            if (total > LargestBody)
                throw new HttpRequestException($"The answer is larger than {LargestBody} bytes.");

            target.Write(buffer.Memory.Span[..count]);
        }
    }

    /// <summary>Tells a broken connection from a failing disk: the runtime reports both as input and output errors.</summary>
    private static async ValueTask<int> Receive(Stream source, Memory<byte> buffer, CancellationToken cancel)
    {
        try
        {
            return await source.ReadAsync(buffer, cancel);
        }
        catch (IOException error)
        {
            throw new HttpRequestException(error.Message, error);
        }
    }
}
