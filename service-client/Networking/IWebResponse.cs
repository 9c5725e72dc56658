namespace KelvoSDK.Networking;

/// <summary>Tells how an exchange ended. After a network error the body is the error's text.</summary>
public interface IWebResponse
{
    string? RawErrorMessage { get; }

    /// <summary>Is 0 when no usable reply came.</summary>
    long StatusCode { get; }

    IReadOnlyDictionary<string, string> ResponseHeaders { get; }

    string Method { get; }

    Uri Uri { get; }

    bool IsNetworkError { get; }

    bool IsHttpError { get; }

    bool IsDone { get; }

    string Text { get; }

    byte[] Data { get; }
}
