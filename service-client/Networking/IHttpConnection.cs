namespace KelvoSDK.Networking;

/// <summary>These are the methods that the client speaks.</summary>
public enum HTTPMethods
{
    Get,
    Post,
    Head,
    Put,
    Delete,
}

public delegate void ResponseComplete(IWebResponse response);

public delegate void ResponseError(HttpRequestFailException error);

public delegate void RequestDownloadProgress(float progress);

public delegate void RequestUploadProgress(float progress);

/// <summary>One HTTP exchange is sent once, and ends in one of its two callbacks, on the main thread.</summary>
public interface IHttpConnection
{
    ResponseComplete? OnSuccess { get; set; }

    RequestDownloadProgress? OnDownloadProgress { get; set; }

    RequestUploadProgress? OnUploadProgress { get; set; }

    /// <summary>Hears of a status of 400 or more, and of an exchange that got no usable reply.</summary>
    ResponseError? OnError { get; set; }

    /// <summary>A reply of more bytes than this is broken off as a network error.</summary>
    int LargestBody { get; set; }

    /// <summary>Holds up the calling thread until the reply is there, and calls no callback.</summary>
    /// <exception cref="HttpRequestFailException">The exchange failed.</exception>
    IWebResponse Request(int timeout);

    /// <param name="timeout">Seconds for the whole exchange; 0 waits for ever.</param>
    void RequestAsync(int timeout);
}
