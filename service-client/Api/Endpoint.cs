using System.Globalization;
using KelvoSDK.Networking;

namespace KelvoSDK;

/// <summary>Describes a call in one expression. The holes of its path are ids, which are escaped or refused.</summary>
internal sealed record Endpoint(HTTPMethods Method, FormattableString Path, IHttpParam? Form)
{
    private static readonly Dictionary<string, string> AcceptGzip = new() { ["Accept-Encoding"] = "gzip" };

    /// <summary>An open call needs no login.</summary>
    public bool IsOpen { get; init; }

    public int Timeout { get; init; } = ServiceConnection.DefaultTimeout;

    public Action<float>? OnUploadProgress { get; init; }

    public static Endpoint Get(FormattableString path, IHttpParam? form = null) => new(HTTPMethods.Get, path, form);

    public static Endpoint Post(FormattableString path, IHttpParam? form = null) => new(HTTPMethods.Post, path, form);

    public static Endpoint Put(FormattableString path, IHttpParam form) => new(HTTPMethods.Put, path, form);

    public static Endpoint Delete(FormattableString path) => new(HTTPMethods.Delete, path, new ApiRequestParam());

    /// <summary>Asks for one page of a list. Lists differ in what they call their cursor; an empty one is left out.</summary>
    public static ApiRequestParam Page(string cursorKey, string? cursor, int count) => new ApiRequestParam()
        .AddParam(cursorKey, cursor is "" ? null : cursor)
        .AddParam("count", count.ToString(CultureInfo.InvariantCulture));

    public static ApiRequestParam ModelId(string? id) => new ApiRequestParam().AddParam("character_model_id", id);

    public static Action<T, ApiLinksFormat> OmitApiLinksFormat<T>(Action<T>? onSuccess) => (data, _) => onSuccess?.Invoke(data);

    public void Send<T>(Action<T>? onSuccess, Action<ApiErrorFormat>? onError) => Send(OmitApiLinksFormat(onSuccess), onError);

    public void Send<T>(Action<T, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Prepare<T>(path => IsOpen ? new UnauthorizedGenericDataRequest<T>(path) : new GenericDataRequest<T>(path), onError)
            ?.SendRequest(onSuccess, onError);

    /// <summary>Fetches a file, which may come as gzip and is then handed over as such.</summary>
    public void Download(Action<byte[]>? onSuccess, Action<float>? onProgress, Action<ApiErrorFormat>? onError)
    {
        var request = Prepare<byte[]>(path => IsOpen ? new UnauthorizedByteRequest(path) : new ByteRequest(path), onError);
        request?.Headers = AcceptGzip;
        request?.SendRequest(onSuccess, onProgress, onError);
    }

    private ApiRequest<T>? Prepare<T>(Func<string, ApiRequest<T>> create, Action<ApiErrorFormat>? onError)
    {
        if (ApiPath.Escape(Path) is not { } path)
        {
            onError?.Invoke(ApiErrorFormat.Unknown(ApiPath.Complaint(Path)));
            return null;
        }

        var request = create(path);
        request.Methods = Method;
        request.Params = Form;
        request.Timeout = Timeout;
        request.OnUploadProgress = OnUploadProgress;
        return request;
    }
}
