using System.Text;

namespace KelvoSDK.Networking;

/// <summary>Keeps what is left of a finished exchange.</summary>
internal sealed class WebResponse : IWebResponse
{
    private readonly Dictionary<string, string> headers = new(StringComparer.OrdinalIgnoreCase);
    private readonly string? charSet;

    public WebResponse(HttpMethod method, Uri uri, HttpResponseMessage reply, byte[] data)
    {
        Method = method.Method;
        Uri = uri;
        Data = data;
        StatusCode = (long)reply.StatusCode;
        RawErrorMessage = IsHttpError ? $"{StatusCode} {reply.ReasonPhrase}" : null;
        charSet = reply.Content.Headers.ContentType?.CharSet?.Trim('"');
        foreach (var (name, values) in reply.Headers.NonValidated.Concat(reply.Content.Headers.NonValidated))
            headers[name] = values.ToString();
    }

    public WebResponse(HttpMethod method, Uri uri, string networkError)
    {
        Method = method.Method;
        Uri = uri;
        Data = Encoding.UTF8.GetBytes(networkError);
        RawErrorMessage = networkError;
    }

    public string? RawErrorMessage { get; }

    public long StatusCode { get; }

    public IReadOnlyDictionary<string, string> ResponseHeaders => headers;

    public string Method { get; }

    public Uri Uri { get; }

    public bool IsNetworkError => StatusCode == 0;

    public bool IsHttpError => StatusCode >= 400;

    public bool HasFailed => IsNetworkError || IsHttpError;

    public bool IsDone => true;

    public string Text => field ??= TextEncoding().GetString(Data);

    public byte[] Data { get; }

    private Encoding TextEncoding() =>
        Array.Find(Encoding.GetEncodings(), known => known.Name.Equals(charSet, StringComparison.OrdinalIgnoreCase))
            ?.GetEncoding() ?? Encoding.UTF8;
}
