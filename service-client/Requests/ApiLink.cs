using KelvoSDK.Networking;

namespace KelvoSDK;

/// <summary>Names a page of a list by its path and query.</summary>
public struct ApiLink
{
    public string? href;

    /// <summary>
    /// Fetches the page. A link that leads away from the services is refused, since the token would go with it.
    /// </summary>
    public readonly void RequestLink<T>(Action<T, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError)
    {
        if (href is null)
        {
            onError?.Invoke(ApiErrorFormat.Unknown("href is null"));
            return;
        }

        var services = new Uri(EnvironmentConfig.HttpHostUrl);
        if (Uri.TryCreate(services, href, out var page) && HttpExchange.HaveSameOrigin(page, services))
            new GenericDataRequest<T>(page.PathAndQuery).SendRequest(onSuccess, onError);
        else
            onError?.Invoke(ApiErrorFormat.Unknown("href leads away from the service"));
    }
}
