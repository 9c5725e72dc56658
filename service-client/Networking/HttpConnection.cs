using System.Collections;
using Kelvo.Engine;
using Kelvo.Engine.Scenes;

namespace KelvoSDK.Networking;

/// <summary>Watches an exchange once a frame. The watch belongs to no scene, so it outlasts a change of scenes.</summary>
internal sealed class HttpConnection(HttpExchange exchange) : IHttpConnection
{
    public const int DefaultLargestBody = 16 << 20;

    private bool isSent;

    public ResponseComplete? OnSuccess { get; set; }

    public RequestDownloadProgress? OnDownloadProgress { get; set; }

    public RequestUploadProgress? OnUploadProgress { get; set; }

    public ResponseError? OnError { get; set; }

    public int LargestBody { get; set; } = DefaultLargestBody;

    public IWebResponse Request(int timeout)
    {
        var response = Send(timeout).GetAwaiter().GetResult();
        return response.HasFailed ? throw new HttpRequestFailException(response) : response;
    }

    public void RequestAsync(int timeout) => FrameTasks.Start(Watch(Send(timeout)));

    private Task<WebResponse> Send(int timeout)
    {
        if (isSent)
            throw new InvalidOperationException("A connection is sent only once.");

        isSent = true;
        return Task.Run(() => exchange.Run(timeout, LargestBody));
    }

    private IEnumerator Watch(Task<WebResponse> sending)
    {
        // Even the fastest reply waits for a later frame, so that callers see one order of events.
        do
        {
            ReportProgress();
            yield return null;
        }
        while (!sending.IsCompleted);

        ReportProgress();
        var response = sending.Result;
        if (response.HasFailed)
            OnError?.Invoke(new HttpRequestFailException(response));
        else
            OnSuccess?.Invoke(response);
    }

    private void ReportProgress()
    {
        if (OnDownloadProgress is { } download)
            Callback.Run(exchange.DownloadProgress, download.Invoke);

        if (OnUploadProgress is { } upload)
            Callback.Run(exchange.UploadProgress, upload.Invoke);
    }
}
