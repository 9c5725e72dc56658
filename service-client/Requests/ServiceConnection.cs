using KelvoSDK.Networking;

namespace KelvoSDK;

/// <summary>Makes connections to a path of the services in use.</summary>
internal static class ServiceConnection
{
    /// <summary>A call may take this many seconds.</summary>
    public const int DefaultTimeout = 30;

    /// <summary>The upload or download of a model may take this many seconds.</summary>
    public const int TransferTimeout = 300;

    public static IHttpConnection To(string path, HTTPMethods method, IHttpParam? param, HttpHeader? header) =>
        ConnectionFactory.CreateHttpConnection(new ApiUrl(EnvironmentConfig.HttpHostUrl, path), method, param, header)
        ?? throw new ArgumentOutOfRangeException(nameof(method), method, "There is no such HTTP method.");
}
