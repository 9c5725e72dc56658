using KelvoSDK.Networking;
using static KelvoSDK.Endpoint;

namespace KelvoSDK.Extension.Multiplay;

/// <summary>A player asks for a licence to their model; with its id the others fetch the model without a login.</summary>
public static class HubMultiplayApi
{
    public static void PostDownloadLicenseMultiplay(
        string? characterModelId, Action<DownloadLicense>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/download_licenses/multiplay", ModelId(characterModelId)).Send(onSuccess, onError);

    public static void GetDownloadLicense(
        string? licenseId, Action<DownloadLicense>? onSuccess, Action<ApiErrorFormat>? onError) =>
        (Get($"/api/download_licenses/{licenseId}", new ApiRequestParam()) with { IsOpen = true }).Send(onSuccess, onError);

    /// <summary>Hands over the body as it came: a VRM file, or its gzip.</summary>
    public static void GetDownloadLicenseDownload(
        string? licenseId, int timeout, Action<byte[]>? onSuccess, Action<float>? onProgress,
        Action<ApiErrorFormat>? onError) =>
        (Get($"/api/download_licenses/{licenseId}/download") with { IsOpen = true, Timeout = timeout })
            .Download(onSuccess, onProgress, onError);

    public static void GetDownloadLicenseDownload(
        string? licenseId, Action<byte[]>? onSuccess, Action<float>? onProgress, Action<ApiErrorFormat>? onError) =>
        GetDownloadLicenseDownload(licenseId, ServiceConnection.TransferTimeout, onSuccess, onProgress, onError);
}
