using KelvoSDK.OAuth;

namespace KelvoSDK;

/// <summary>Sends a call that needs no login: it carries no token, and is never repeated.</summary>
public abstract class UnauthorizedApiRequestBase<T>(string requestPath, ResponseConverterBase<T> converter)
    : ApiRequest<T>(requestPath, converter)
{
    public override void SendRequest(Action<T, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Send(ServiceConnection.To(RequestPath, Methods, Params, new ApiHeader(Headers)), onSuccess, onError);
}

/// <summary>Asks, as anybody, for a record or a list.</summary>
public sealed class UnauthorizedGenericDataRequest<T>(string requestPath)
    : UnauthorizedApiRequestBase<T>(requestPath, new GenericDataResponseConverter<T>());

/// <summary>Asks, as anybody, for a file.</summary>
public sealed class UnauthorizedByteRequest(string requestPath)
    : UnauthorizedApiRequestBase<byte[]>(requestPath, new ByteResponseConverter());
