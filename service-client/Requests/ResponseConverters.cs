/*
 * Turns the replies of connections into typed results and coded errors. ApiRequest.Send calls
 * Convert after a success and ConvertError after a failure, and takes the size limit of the body
 * from the converter as well. One converter parses the JSON envelope; the other wraps raw bytes in
 * an envelope of its own, so that both hand over the same type.
 */
using System.Text.Json;
using Kelvo.Engine;
using KelvoSDK.Networking;

namespace KelvoSDK;

/// <summary>Turns a reply into a result, or into an error.</summary>
public abstract class ResponseConverterBase<T>
{
    /// <summary>The most bytes that a reply of this kind may have.</summary>
    public virtual int LargestBody => HttpConnection.DefaultLargestBody;

    public abstract void Convert(
        IWebResponse response, Action<ApiResponseTemplate<T>>? onSuccess, Action<ApiErrorFormat>? onError);

    public ApiErrorFormat ConvertError(IWebResponse response)
    {
        if (response.IsNetworkError)
            return ApiErrorFormat.Of("NETWORK_ERROR", response.RawErrorMessage);

        if (!response.IsHttpError)
            return ApiErrorFormat.Unknown("Maybe the request was successful");

        try
        {
            // An envelope supplies the service's own error. An HTML page sent with status 502 does
            // not parse, and becomes HTTP_ERROR with "Status code: 502".
            return ServiceJson.Read<ApiResponseTemplate<EmptySerializer>>(response.Text).error;
        }
        catch (JsonException error)
        {
            Log.Exception(error);
            return ApiErrorFormat.Of("HTTP_ERROR", $"An HTTP error occurred. Status code: {response.StatusCode}");
        }
    }
}

/// <summary>Reads the JSON envelope.</summary>
public sealed class GenericDataResponseConverter<T> : ResponseConverterBase<T>
{
    public override void Convert(
        IWebResponse response, Action<ApiResponseTemplate<T>>? onSuccess, Action<ApiErrorFormat>? onError)
    {
        if (onSuccess is null)
            return;

        Callback.Report(
            () => Read(response.Text),
            onSuccess,
            error => onError?.Invoke(ApiErrorFormat.Of("JSON_DESERIALIZE_ERROR", error.Message)));
    }

    private static ApiResponseTemplate<T> Read(string text)
    {
        var envelope = ServiceJson.Read<ApiResponseTemplate<T>>(text);
        // A list or class that is null or missing is refused here. A struct is never null, so a
        // missing key leaves its default.
        return envelope.data is null ? throw new JsonException("The reply holds no data.") : envelope;
    }
}

/// <summary>Hands over the body as it came.</summary>
public sealed class ByteResponseConverter : ResponseConverterBase<byte[]>
{
    public override int LargestBody => ModelLoaderBase.LargestModel;

    /// <summary>
    /// Nothing is parsed, so onError is never called, and _links keeps its default, which names no
    /// next page.
    /// </summary>
    public override void Convert(
        IWebResponse response, Action<ApiResponseTemplate<byte[]>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        onSuccess?.Invoke(new ApiResponseTemplate<byte[]> { data = response.Data });
}
