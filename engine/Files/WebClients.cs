namespace Kelvo.Engine.Files;

/// <summary>The HTTP clients of one caller. They keep no cookies, and reach this machine without the system's proxy.</summary>
public sealed class WebClients
{
    private readonly HttpClient direct;
    private readonly HttpClient proxied;

    /// <param name="timeout">Null waits for ever. Like the largest size, it doesn't cover a body that the caller streams.</param>
    public WebClients(bool followRedirects, TimeSpan? timeout = null, int largestBody = int.MaxValue)
    {
        direct = NewClient(useProxy: false);
        proxied = NewClient(useProxy: true);

        HttpClient NewClient(bool useProxy) => new(new SocketsHttpHandler
        {
            UseProxy = useProxy,
            UseCookies = false,
            AllowAutoRedirect = followRedirects,
            PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        })
        {
            Timeout = timeout ?? Timeout.InfiniteTimeSpan,
            MaxResponseContentBufferSize = largestBody,
        };
    }

    public HttpClient For(Uri address) => address.IsLoopback ? direct : proxied;
}
