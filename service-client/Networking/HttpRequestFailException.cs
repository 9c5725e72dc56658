namespace KelvoSDK.Networking;

/// <summary>An exchange failed, or could not be begun.</summary>
public sealed class HttpRequestFailException : Exception
{
    public HttpRequestFailException(IWebResponse response) : base(response.Text) => Response = response;

    public HttpRequestFailException(string message) : base(message)
    {
    }

    /// <summary>Is null when nothing was sent.</summary>
    public IWebResponse? Response { get; }
}
