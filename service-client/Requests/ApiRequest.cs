/*
 * Holds what a call needs, and wires a connection so that its answer reaches the caller's
 * callbacks. Subclasses implement the SendRequest that takes links; the other overloads adapt
 * their arguments and end there. The subclass makes a connection and passes it to Send, which
 * gives the reply to the ResponseConverter, or a 401 to onUnauthorized if there is one. Set the
 * properties before sending, because they are read at that moment.
 */
using KelvoSDK.Networking;

namespace KelvoSDK;

/// <summary>
/// Describes one call of the API. It is sent once, must not change meanwhile, and ends in exactly one callback.
/// </summary>
public abstract class ApiRequest<T>(string requestPath, ResponseConverterBase<T> converter)
{
    public string RequestPath { get; set; } = requestPath;

    public HTTPMethods Methods { get; set; }

    public IReadOnlyDictionary<string, string>? Headers { get; set; }

    public IHttpParam? Params { get; set; }

    /// <summary>The whole exchange may take this many seconds.</summary>
    public int Timeout { get; set; } = ServiceConnection.DefaultTimeout;

    public Action<float>? OnDownloadProgress { get; set; }

    public Action<float>? OnUploadProgress { get; set; }

    public ResponseConverterBase<T> ResponseConverter { get; set; } = converter;

    public abstract void SendRequest(Action<T, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError);

    public void SendRequest(Action<T>? onSuccess, Action<ApiErrorFormat>? onError) =>
        SendRequest(Endpoint.OmitApiLinksFormat(onSuccess), onError);

    public void SendRequest(Action<T>? onSuccess, Action<float>? onProgress, Action<ApiErrorFormat>? onError) =>
        SendRequest(Endpoint.OmitApiLinksFormat(onSuccess), onProgress, onError);

    public void SendRequest(Action<T, ApiLinksFormat>? onSuccess, Action<float>? onProgress, Action<ApiErrorFormat>? onError)
    {
        // A null onProgress keeps the handler set through the property; a given one replaces it
        // for later sends too.
        OnDownloadProgress = onProgress ?? OnDownloadProgress;
        SendRequest(onSuccess, onError);
    }

    /// <param name="onUnauthorized">Takes the place of <paramref name="onError"/> for the status 401.</param>
    private protected void Send(
        IHttpConnection connection, Action<T, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError,
        Action? onUnauthorized = null)
    {
        connection.LargestBody = ResponseConverter.LargestBody;
        connection.OnDownloadProgress = OnDownloadProgress is { } download ? download.Invoke : null;
        connection.OnUploadProgress = OnUploadProgress is { } upload ? upload.Invoke : null;
        // Convert gets a callback even if the caller gave none, so a malformed JSON reply still
        // reaches onError.
        connection.OnSuccess = response =>
            ResponseConverter.Convert(response, envelope => onSuccess?.Invoke(envelope.data, envelope._links), onError);
        connection.OnError = error =>
        {
            // A call without login passes no onUnauthorized, and neither does a resend, so a 401
            // is an ordinary error there and cannot start another refresh.
            if (error.Response!.StatusCode == 401 && onUnauthorized is not null)
                onUnauthorized();
            else
                onError?.Invoke(ResponseConverter.ConvertError(error.Response));
        };
        connection.RequestAsync(Timeout);
    }
}
